import { accountController } from './account/account.controller';
import { Controller } from './framework/method';
import { helpItemsController } from './shell/help-items';
import { notificationController } from './shell/notification.controller';

/** Every controller by its address. */
export const controllers: Record<string, Controller> = {
  Account: accountController,
  'Core/HelpItems': helpItemsController,
  'Core/Notification': notificationController,
};
