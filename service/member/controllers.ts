import { Controllers } from '../framework/method';
import { memberAccessSettingsController } from './access-settings.controller';
import { memberAccountsController } from './accounts.controller';
import { homeMethods } from './home.controller';
import { profileController } from './profile.controller';
import { requestMethods } from './requests';

export const memberControllers: Controllers = {
  'Core/MemberAccessSettings': { ...memberAccessSettingsController, ...requestMethods },
  'Member/Accounts': memberAccountsController,
  'Member/Home': homeMethods,
  'Member/Profile': profileController,
};
