import { Controllers } from '../framework/method';
import { accountController } from './account.controller';

export const accountControllers: Controllers = {
  Account: accountController,
};
