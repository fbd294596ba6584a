import { Constants } from '@app/core/constants/constants';
import { anyone, Controller, may } from '../framework/method';
import { downloadFile, uploadFile, uploadPicture } from '../shared/attachments';

const { Constructs, Permissions } = Constants.Security;

export const formController: Controller = {
  // Visitors fill in public forms, too.
  UploadFieldFile: uploadFile(anyone),
  UploadFile: uploadPicture(may(Constructs.Forms, Permissions.Add, Permissions.Edit)),
  GetFile: downloadFile(may(Constructs.Forms, Permissions.Read, Permissions.groupLeaderView)),
};
