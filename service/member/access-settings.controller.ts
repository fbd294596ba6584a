import { administrator, Controller } from '../framework/method';
import { uploadPicture } from '../shared/attachments';

export const memberAccessSettingsController: Controller = {
  UploadFile: uploadPicture(administrator),
};
