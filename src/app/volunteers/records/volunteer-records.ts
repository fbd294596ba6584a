import type { KeyValue } from '@app/core/data/key-value';
import type { VolunteerStatus } from '@app/core/enums/enums';

// An event has roles. Each stored occurrence has its own copy of every role, and a volunteer is one person in such a copy.

export const MOST_NEEDED = 100;
export const MOST_REMINDER_DAYS = 30;

export interface EventVolunteerRoleDto {
  /** 0 until the role is stored. */
  Id: number;
  Name: string;
  /** How many are needed at each occurrence; 0 and null both mean that no number is set. */
  Count: number | null;
  /** 0 for none. */
  LeaderId: number;
  Order: number;
}

export interface EventVolunteerRolesDto {
  Roles?: EventVolunteerRoleDto[];
  /** Who may lead a role. */
  Members: KeyValue<number, string>[];
}

export type SetupRow = EventVolunteerRoleDto & { IsUpdated: boolean };

export interface SetupRoleDto {
  EventId: number;
  Roles: SetupRow[];
  DeletedRoles: number[];
}

export interface ScheduleVolunteersDto {
  ScheduleVolunteerRolesInfo: ScheduleVolunteerRolesInfo;
  IsGroupLeaderAllowToAccess: boolean;
}

export interface ScheduleVolunteerRolesInfo {
  ScheduleId: number;
  ScheduleDate: string;
  EventName: string;
  HasNext: boolean;
  HasPrevious: boolean;
  Roles?: ScheduleEventVolunteerRoleDto[];
}

export interface ScheduleEventVolunteerRoleDto {
  Id: number;
  Name: string;
  Count: number;
  Volunteers?: VolunteerDto[];
}

export interface VolunteerDto {
  Id: number;
  /** 0 for somebody whom the user may not look after. */
  MemberId: number;
  MemberName: string;
  Photopath: string | null;
  Status: VolunteerStatus;
  /** The person has another role at the same time. */
  IsConflicted: boolean;
}

export interface AssignVolunteerDto {
  MembersIds: number[];
  ScheduleEventVolunteerRoleId: number;
}

export type VolunteerCandidateDto = Pick<VolunteerDto, 'MemberId' | 'MemberName' | 'IsConflicted'>;

export interface VolunteerStatusDto {
  VolunteerId: number;
  Status: VolunteerStatus;
}

export interface ScheduleRoleCountDto {
  ScheduleEventVolunteerRoleId: number;
  Count: number;
}

export interface VolunteersSheetFilterDto {
  Start: string | null;
  End: string | null;
  EventId: number;
}

export interface VolunteersSheetScheduleDto {
  /** 0 for an occurrence that isn't stored. */
  ScheduleId: number;
  ScheduleDate: string;
  Roles: { Id: number; Name: string; Count: number; Volunteers?: Pick<VolunteerDto, 'Id' | 'MemberName'>[] }[];
}

export interface ReminderSettingDto {
  ScheduleEventVolunteerRoleId: number;
  /** Empty while the role has no reminder; only the first counts. */
  Templates: ReminderTemplateDto[] | null;
  ApplyOnAllRoles: boolean;
  /** Only those who haven't answered are reminded. */
  OnlyNotRSVPed: boolean;
}

export interface ReminderTemplateDto {
  Id: number;
  Subject: string;
  Body: string;
  ReminderDays: number;
  SendEmail: boolean;
  SendPushNotification: boolean;
}

/** `Value` is what the list shows, `Description` what goes into the text. */
export interface TemplateField {
  Key: string;
  Value: string;
  Description: string;
  groupingName: string;
}

export interface EmailDto {
  subject: string;
  body: string;
}

export interface EventInstanceDto {
  /** 0 or less for an occurrence that isn't stored. */
  ScheduleId: number;
  Date: string;
}

export interface EventInstancesDto {
  Instances: EventInstanceDto[] | null;
  HasNext: boolean;
}

export interface EmailScheduleVolunteersInitDto {
  EmailVolunteerEventInstances: EventInstancesDto;
  EventVolunteerRoles: { Id: number; Name: string }[] | null;
  Fields: TemplateField[];
  Subject: string;
  Body: string;
}

export interface EmailScheduleVolunteersDto {
  onlyCurrentSchedule: boolean;
  EventId: number;
  ScheduleIds: number[];
  EventRoleIds: number[];
  Subject: string;
  Body: string;
  Attachments: never[];
}

export interface EmailVolunteersDto {
  SendToAll: boolean;
  /** Empty with `SendToAll`. */
  VolunteerIds: number[];
  Subject: string;
  Body: string;
  ScheduleId: number;
  Attachments: never[];
}

/** One occurrence with the roles that a person has in it. */
export interface MemberVolunteerScheduleDto {
  Name: string;
  Date: string;
  Volunteers: MemberVolunteerRoleDto[] | null;
}

export interface MemberVolunteerRoleDto {
  /** What the person's answer names. */
  VolunteerId: number;
  RoleName: string;
  NeededVolunteersCount: number;
  AssignedVolunteersCount: number;
  IsConflicted: boolean;
  Status: VolunteerStatus;
}

export interface VolunteerRequestsDto {
  MemberName: string;
  ScheduleMemberVolunteers?: MemberVolunteerScheduleDto[];
}
