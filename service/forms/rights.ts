import { Constants } from '@app/core/constants/constants';
import { Access, mayDo } from '../account/access';
import { Call } from '../framework/call';
import { may } from '../framework/method';
import { Submission } from './records';

const { Constructs, Permissions } = Constants.Security;

/** Reading forms is the one right by which they are also built and changed. */
export const managesForms = may(Constructs.Forms, Permissions.Read);
export const seesForms = may(Constructs.Forms, Permissions.Read, Permissions.groupLeaderView);

export function mayReadAnswers(access: Access | undefined): boolean {
  return !!access && mayDo(access.role, Constructs.Forms, Permissions.Read);
}

/** A group leader sees the submissions that are linked with their own people. */
export function seesSubmission(call: Call): (submission: Readonly<Submission>) => boolean {
  const [seesAll, seesOwn] = [managesForms(call), seesForms(call)];
  return ({ ChurchServiceId, MemberId }) =>
    ChurchServiceId === call.churchService.Id && (seesAll || (seesOwn && !!call.findPerson(MemberId)));
}
