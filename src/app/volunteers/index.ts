export { ScheduleVolunteerService } from './records/schedule-volunteer.service';
