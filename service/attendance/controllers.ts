import { Controllers } from '../framework/method';
import { doorController } from './door.controller';
import { selfCheckInController } from './self-check-in.controller';

export const attendanceControllers: Controllers = {
  'Meetings/Schedule': { ...doorController },
  'Member/Event': selfCheckInController,
};
