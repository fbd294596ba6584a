import { Controllers } from '../framework/method';
import { eventController, memberEventController, scheduleController } from './schedule.controller';

export const eventControllers: Controllers = {
  'Meetings/Event': eventController,
  'Meetings/Schedule': scheduleController,
  'Member/Event': memberEventController,
};
