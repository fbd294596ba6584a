import { Controllers } from '../framework/method';
import { appSettingsController } from './app-settings.controller';
import { adminPages, importPage } from './drawn-pages';
import { ministryMethods } from './ministry-methods';
import { notificationSettingsController } from './notification-settings.controller';
import { settingsController } from './settings.controller';
import { toolsMethods } from './tools';

export const adminControllers: Controllers = {
  Account: { ...ministryMethods, ...toolsMethods },
  Admin: adminPages,
  AppSettings: appSettingsController,
  'Core/Import': importPage,
  'Core/NotificationSetting': notificationSettingsController,
  'Core/Settings': settingsController,
};
