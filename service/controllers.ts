import { accountController } from './account/account.controller';
import { appSettingsController } from './admin/app-settings.controller';
import { eventController, memberEventController, scheduleController } from './events/schedule.controller';
import { followUpController } from './follow-up/follow-up.controller';
import { formController } from './forms/form.controller';
import { Controller } from './framework/method';
import { memberAccessSettingsController } from './member/access-settings.controller';
import { memberAccountsController } from './member/accounts.controller';
import { profileController } from './member/profile.controller';
import { dashboardBuilderController } from './pages/dashboard-builder.controller';
import { addressController } from './people/address.controller';
import { contactController } from './people/contact.controller';
import { groupController } from './people/group.controller';
import { manageMemberFieldsController } from './people/manage-member-fields.controller';
import { memberController } from './people/member.controller';
import { auditLogsController } from './people/revisions';
import { reportController } from './people/saved-searches';
import { transferPeopleController } from './people/transfer-people.controller';
import { dashboardController } from './shell/dashboard.controller';
import { helpItemsController } from './shell/help-items';
import { notificationController } from './shell/notification.controller';
import { searchController } from './shell/search.controller';

/** Every controller by its address. */
export const controllers: Record<string, Controller> = {
  Account: accountController,
  AppSettings: appSettingsController,
  'Core/Address': addressController,
  'Core/AuditLogs': auditLogsController,
  'Core/Contact': contactController,
  'Core/Dashboard': dashboardController,
  'Core/DashboardBuilder': dashboardBuilderController,
  'Core/FollowUp': followUpController,
  'Core/Form': formController,
  'Core/Group': groupController,
  'Core/HelpItems': helpItemsController,
  'Core/ManageMemberFields': manageMemberFieldsController,
  'Core/Member': memberController,
  'Core/Notification': notificationController,
  'Core/MemberAccessSettings': memberAccessSettingsController,
  'Core/Report': reportController,
  'Core/Search': searchController,
  'Core/TransferPeople': transferPeopleController,
  'Meetings/Event': eventController,
  'Meetings/Schedule': scheduleController,
  'Member/Accounts': memberAccountsController,
  'Member/Event': memberEventController,
  'Member/Profile': profileController,
};
