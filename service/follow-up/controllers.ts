import { Controllers } from '../framework/method';
import { followUpController } from './follow-up.controller';

export const followUpControllers: Controllers = {
  'Core/FollowUp': followUpController,
};
