import { Controllers } from '../framework/method';
import { doorController } from './door.controller';
import { eventReportsController } from './event-reports.controller';
import { personMeetingsController, personSchedulesController } from './person-attendance.controller';
import { reportController } from './report.controller';
import { selfCheckInController } from './self-check-in.controller';

export const attendanceControllers: Controllers = {
  'Core/Member': personMeetingsController,
  'Meetings/Schedule': { ...doorController, ...personSchedulesController },
  'Meetings/Report': reportController,
  'Meetings/EventReports': eventReportsController,
  'Member/Event': selfCheckInController,
};
