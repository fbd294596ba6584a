import { Controllers } from '../framework/method';
import { appSettingsController } from './app-settings.controller';

export const adminControllers: Controllers = {
  AppSettings: appSettingsController,
};
