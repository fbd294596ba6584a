import type { KeyValue } from '@app/core/data/key-value';
import type { Attachment } from '@app/shared/attachments/attachment';
import type { GridDataSource } from '@app/shared/table/table-records';

export enum UserNotificationStatus {
  UnRead = 0,
  Read = 1,
  Deleted = 2,
}

export enum UserNotificationUpdateType {
  MarkAll = 1,
  MarkAsRead = 2,
  MarkAsUnread = 3,
}

/** The user's own copy of a notification. */
export interface UserNotificationVm {
  /** Of this copy. */
  Id: number;
  /** Of the notification itself: links and push messages name it. */
  NotificationId: number;
  Title: string;
  /** HTML. */
  Body: string;
  /** A page to open instead of the notification, or empty. */
  Url: string;
  IsSystem: boolean;
  RecipientStatus: UserNotificationStatus;
  Date: string;
  Time: string;
  Attachments: { FileName: string; Path: string; Size: number }[];
}

export interface UserNotificationsPage extends GridDataSource<UserNotificationVm> {
  NotificationsNotReadCount: number;
}

export interface UserNotificationUpdateDto {
  /** 0 with `MarkAll`. */
  Id: number;
  Type: UserNotificationUpdateType;
}

export const NOTIFICATION_SUBJECT_LENGTH = 64;

/** The people of a list who can be notified: `Key` is the id of their account. */
export interface NotificationDialogDataDto {
  UserList: KeyValue<number, string>[];
}

export interface NotificationFormDto {
  Subject: string;
  /** Plain text. */
  Body: string;
  AttachedFilesPaths: Attachment[];
  IsScheduled: boolean;
  /** "YYYY-MM-DDTHH:mm" in local time; it counts only when `IsScheduled`. */
  SendDate: string;
  sendTime: Date | null;
  UsersIds: number[];
}

export interface NotificationReportItem {
  Id: number;
  Subject: string;
  /** Plain text. */
  Body: string;
  Date: string;
  RecipientCount: number;
  StatusString: string;
  CanBeDeleted: boolean;
}

export interface NotificationContent {
  Subject: string;
  /** HTML. */
  Body: string;
  Attachments: Attachment[];
}
