import type { FrequencyType } from '@app/core/enums/enums';

export enum NotificationSettingType {
  System = 1,
  Birthday = 2,
  FollowUp = 3,
  NewMember = 4,
  FormSubmission = 5,
  MemberRegistration = 6,
  SmsReplies = 7,
  WaitingList = 8,
  Anniversary = 9,
}

/** Whether, and when, a user gets one kind of notification. */
export interface NotificationSettingDto {
  IsEnabled: boolean;
  /** Of a monthly report; otherwise 0. */
  DayOfMonth: number;
  /** Of a weekly report; 0 is Sunday. */
  DayOfWeek: number;
  NotificationType: NotificationSettingType;
  RecurringType: FrequencyType;
  /** 0 for what isn't about one church service. */
  ServiceId: number;
}

export interface NotificationChurchServiceVm {
  Id: number;
  Name: string;
  /** The heading that it is listed under. */
  ParentName: string;
  AllowBirthDayNotifications: boolean;
  AllowNewMemberNotifications: boolean;
  AllowWaitingListNotifications: boolean;
  AllowAnniversaryNotifications: boolean;
}

export interface UserNotificationSettingsVm {
  /** One entry for each type; without one for member registration, that isn't offered. */
  Model: NotificationSettingDto[];
  AllowSmsReplies: boolean;
  IsWaitingListEnabled: boolean;
  AvailableChurchServices: NotificationChurchServiceVm[];
}
