import { Controllers } from '../framework/method';
import { answering } from './answering.controller';
import { assigning } from './assigning.controller';
import { volunteerEmailController } from './email.controller';
import { scheduleVolunteerController } from './occurrence.controller';
import { volunteerRoleController } from './role.controller';

export const volunteerControllers: Controllers = {
  'Meetings/Volunteer': { ...assigning, ...answering },
  'Meetings/ScheduleVolunteer': scheduleVolunteerController,
  'Meetings/VolunteerRole': volunteerRoleController,
  'Meetings/VolunteerEmail': volunteerEmailController,
};
