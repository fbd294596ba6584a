import { VolunteerStatus } from '@app/core/enums/enums';
import type { ReminderTemplateDto } from '@app/volunteers/records/volunteer-records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

interface OfEvent extends Stored {
  ChurchServiceId: number;
  EventId: number;
}

export interface EventRole extends OfEvent {
  Name: string;
  /** How many are needed at each occurrence; 0 when no number is set. */
  Count: number;
  LeaderId: number | null;
  Order: number;
}

export interface Reminder extends Omit<ReminderTemplateDto, 'Id'> {
  ApplyOnAllRoles: boolean;
  OnlyNotRSVPed: boolean;
}

/** An event's role at one stored occurrence. It is made when somebody first looks at that occurrence. */
export interface ScheduleRole extends OfEvent {
  ScheduleId: number;
  RoleId: number;
  /** Null while it follows the event's role. */
  Count: number | null;
  Reminder: Reminder | null;
}

export interface Volunteer extends OfEvent {
  ScheduleId: number;
  ScheduleRoleId: number;
  MemberId: number;
  Status: VolunteerStatus;
  /** Names the assignment in the person's own answers. Whoever knows it may answer, so only that person is told it. */
  AnswerNumber: number;
  /** Names the assignment in the link of its reminder. */
  LinkKey: string;
  IsReminded: boolean;
  /** The start that the reminder named; those of former versions didn't note it. */
  RemindedOf?: string;
}

/** What one mail asked of one person; the two keys are the parts of its link. */
export interface MailedRequest extends OfEvent {
  MailKey: string;
  PersonKey: string;
  MemberId: number;
  VolunteerIds: number[];
}

export const eventRoles = kind<EventRole>('volunteerRole');
personFields(eventRoles, { LeaderId: 'clear' });

export const scheduleRoles = kind<ScheduleRole>('scheduleVolunteerRole');

export const volunteers = kind<Volunteer>('volunteer');
personFields(
  volunteers,
  { MemberId: 'remove' },
  { onePer: ({ ScheduleRoleId }) => ScheduleRoleId, isAnswered: ({ Status }) => Status !== VolunteerStatus.Pending },
);

export const mailedRequests = kind<MailedRequest>('volunteerRequest');
personFields(mailedRequests, { MemberId: 'remove' });
