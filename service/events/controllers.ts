import { Controllers } from '../framework/method';
import { calendarController, publicCalendarController } from './calendar.controller';
import { eventEditing, memberOccurrenceStoring, occurrenceEditing } from './editor.controller';
import { eventReading } from './reading.controller';
import { memberEventController, scheduleController } from './schedule.controller';

export const eventControllers: Controllers = {
  'Core/Calendar': calendarController,
  'Public/Calendar': publicCalendarController,
  'Meetings/Event': { ...eventReading, ...eventEditing },
  'Meetings/Schedule': { ...scheduleController, ...occurrenceEditing },
  'Member/Event': { ...memberEventController, ...memberOccurrenceStoring },
};
