import { Controllers } from '../framework/method';
import { memberPaymentSettingController } from './member-payment-setting.controller';

export const givingControllers: Controllers = {
  MemberPaymentSetting: memberPaymentSettingController,
};
