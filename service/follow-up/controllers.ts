import { Controllers } from '../framework/method';
import { actionMethods } from './actions';
import { followUpController } from './follow-up.controller';
import { listMethods } from './list';
import { reportMethods } from './report';
import { statisticsMethods } from './statistics';

export const followUpControllers: Controllers = {
  'Core/FollowUp': { ...followUpController, ...listMethods, ...actionMethods },
  'Core/Report': { ...reportMethods, ...statisticsMethods },
};
