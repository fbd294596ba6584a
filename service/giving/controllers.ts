import { Controllers } from '../framework/method';
import { givingController } from './giving.controller';
import { givingListMethods } from './lists.controller';
import { memberPaymentSettingController } from './member-payment-setting.controller';

export const givingControllers: Controllers = {
  Giving: givingController,
  'Core/Contribution': givingListMethods,
  MemberPaymentSetting: memberPaymentSettingController,
};
