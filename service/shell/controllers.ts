import { Controllers } from '../framework/method';
import { dashboardController } from './dashboard.controller';
import { helpItemsController } from './help-items';
import { notificationController } from './notification.controller';
import { searchController } from './search.controller';

export const shellControllers: Controllers = {
  'Core/Dashboard': dashboardController,
  'Core/HelpItems': helpItemsController,
  'Core/Notification': notificationController,
  'Core/Search': searchController,
};
