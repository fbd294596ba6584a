import { Constants } from '@app/core/constants/constants';
import { Access, mayDo } from '../account/access';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { may } from '../framework/method';
import { Text } from '../framework/text';
import { people, Person } from '../people/records';
import { isInScope } from '../people/scope';
import { FollowUp, followUps } from './records';

const { Constructs, Permissions } = Constants.Security;

const NOT_FOUND: Text = { en: 'This follow-up was not found.', ar: 'لم يتم العثور على هذا الافتقاد.' };

export const mayReadAll = may(Constructs.FollowUp, Permissions.Read);
export const mayReadSome = may(Constructs.FollowUp, Permissions.Read, Permissions.readMine, Permissions.readCreatedByMe);

/** What the caller sees of a church service's follow-ups. The list, the reports and the calendar all start here, so they agree. */
export function visibleFollowUps(call: Call, access = call.access!): Readonly<FollowUp>[] {
  return call.store.all(followUps).filter(visibilityTest(call, access));
}

export function visibleFollowUp(call: Call, id = call.id): Readonly<FollowUp> {
  const followUp = call.record(followUps, id, NOT_FOUND);
  if (!visibilityTest(call, call.access!)(followUp)) throw new Refusal(NOT_FOUND);
  return followUp;
}

export function personOf({ store }: Call, { MemberId }: Readonly<FollowUp>): Readonly<Person> {
  return store.get(people, MemberId)!;
}

/** Both days count; an end that is missing is open. */
export function liesBetween(followUp: Readonly<FollowUp>, from: string | null, to: string | null): boolean {
  const day = followUp.Date.slice(0, 10);
  return (!from || day >= from) && (!to || day <= to);
}

/** A group leader's rights end at their own people, whoever made them responsible for somebody else. */
export function visibilityTest(
  { store, user }: Pick<Call, 'store' | 'user'>,
  access: Access,
): (followUp: Readonly<FollowUp>) => boolean {
  const [all, mine, created] = [Permissions.Read, Permissions.readMine, Permissions.readCreatedByMe].map((permission) =>
    mayDo(access.role, Constructs.FollowUp, permission),
  );
  return ({ ChurchServiceId, MemberId, FollowerId, CreatedById }) => {
    if (ChurchServiceId !== access.churchService.Id) return false;
    if (!all && !(mine && FollowerId === user.MemberId) && !(created && CreatedById === user.MemberId)) return false;
    const person = store.get(people, MemberId);
    return !!person && !person.IsDeleted && isInScope(person, access);
  };
}
