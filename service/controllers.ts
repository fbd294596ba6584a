import { accountController } from './account/account.controller';
import { appSettingsController } from './admin/app-settings.controller';
import { memberEventController, scheduleController } from './events/schedule.controller';
import { followUpController } from './follow-up/follow-up.controller';
import { formController } from './forms/form.controller';
import { Controller } from './framework/method';
import { dashboardBuilderController } from './pages/dashboard-builder.controller';
import { addressController } from './people/address.controller';
import { dashboardController } from './shell/dashboard.controller';
import { helpItemsController } from './shell/help-items';
import { notificationController } from './shell/notification.controller';
import { searchController } from './shell/search.controller';

/** Every controller by its address. */
export const controllers: Record<string, Controller> = {
  Account: accountController,
  AppSettings: appSettingsController,
  'Core/Address': addressController,
  'Core/Dashboard': dashboardController,
  'Core/DashboardBuilder': dashboardBuilderController,
  'Core/FollowUp': followUpController,
  'Core/Form': formController,
  'Core/HelpItems': helpItemsController,
  'Core/Notification': notificationController,
  'Core/Search': searchController,
  'Meetings/Schedule': scheduleController,
  'Member/Event': memberEventController,
};
