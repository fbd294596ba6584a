import { Controllers } from '../framework/method';
import { eventEditing, memberOccurrenceStoring, occurrenceEditing } from './editor.controller';
import { memberEventController, scheduleController } from './schedule.controller';

export const eventControllers: Controllers = {
  'Meetings/Event': eventEditing,
  'Meetings/Schedule': { ...scheduleController, ...occurrenceEditing },
  'Member/Event': { ...memberEventController, ...memberOccurrenceStoring },
};
