import { Constants } from '@app/core/constants/constants';
import { accountWithSsn } from '../account/ssn-account';
import { NotSignedIn } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, may, post, signedIn } from '../framework/method';
import { downloadFile, keepUpload, postFile, uploadPictureForPrint } from '../shared/attachments';
import { filtered } from './filter';
import { lookupMethods } from './lookup-methods';
import { mergeMethods } from './merge';
import { noteMethods } from './notes';
import { peopleList } from './people-list';
import { personMethods } from './person-methods';
import { currentPeople } from './scope';
import { inNameOrder } from './search';

const { Constructs, Permissions } = Constants.Security;

export const memberController: Controller = {
  ...personMethods,
  ...lookupMethods,
  ...noteMethods,
  ...mergeMethods,

  ListMembers: peopleList((call, request) =>
    inNameOrder(filtered(call, currentPeople(call.store, call.access!), request), call.churchService),
  ),

  CreateUpdateAccountUsingSsn: post(may(Constructs.Account, Permissions.Add), accountWithSsn),

  GetFile: downloadFile(signedIn),
  UploadFile: postFile('file', anyone, uploadForPerson),
  UploadTempQrBackgroundImage: uploadPictureForPrint(may(Constructs.Members, Permissions.Export)),
};

/** While registration is open, new families hand in what the church's own form asks for, such as a signed consent. */
function uploadForPerson(call: Call): number {
  const { IsNewAllowed, IsCustom } = call.churchService.Registration;
  if (!signedIn(call) && !(IsNewAllowed && IsCustom)) throw new NotSignedIn(false);
  return keepUpload(call);
}
