import { Controllers } from '../framework/method';
import { accountController } from './account.controller';
import { roleController } from './role.controller';

export const accountControllers: Controllers = {
  Account: accountController,
  'Core/Role': roleController,
};
