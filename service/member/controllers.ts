import { Controllers } from '../framework/method';
import { memberAccessSettingsController } from './access-settings.controller';
import { memberAccountsController } from './accounts.controller';
import { directoryController, directorySettingsController } from './directory.controller';
import { memberGivingController } from './giving.controller';
import { memberGroupsController } from './groups.controller';
import { homeMethods } from './home.controller';
import { profileController } from './profile.controller';
import { requestListMethods } from './request-list';
import { requestMethods } from './requests';

export const memberControllers: Controllers = {
  'Core/MemberAccessSettings': { ...memberAccessSettingsController, ...requestMethods, ...requestListMethods },
  'Member/Accounts': memberAccountsController,
  'Member/Giving': memberGivingController,
  'Member/Groups': memberGroupsController,
  'Member/Home': homeMethods,
  'Member/Profile': profileController,
  'MemberDirectory/Profiles': directoryController,
  'MemberDirectory/Profiles/DirectorySettings': directorySettingsController,
};
