import { Constants } from '@app/core/constants/constants';
import { accountWithSsn } from '../account/ssn-account';
import { Controller, may, post, signedIn } from '../framework/method';
import { downloadFile, uploadFile, uploadPictureForPrint } from '../shared/attachments';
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
  UploadFile: uploadFile(signedIn),
  UploadTempQrBackgroundImage: uploadPictureForPrint(may(Constructs.Members, Permissions.Export)),
};
