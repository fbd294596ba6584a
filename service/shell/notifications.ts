import { kind, Store, Stored } from '../framework/store';

/** A message of the church's staff or of the system to one or more users. */
export interface Notification extends Stored {
  Title: string;
  /** HTML. */
  Body: string;
  /** A screen path to open instead of the message, or empty. */
  Url: string;
  IsSystem: boolean;
  /** Local time, "YYYY-MM-DDTHH:mm:ss". */
  SentOn: string;
  Attachments: { AttachmentId: number; FileName: string; Path: string; Size: number }[];
}

export enum UserNotificationStatus {
  UnRead = 0,
  Read = 1,
  Deleted = 2,
}

/** One user's copy of a notification. */
export interface UserNotification extends Stored {
  NotificationId: number;
  UserId: number;
  Status: UserNotificationStatus;
}

export const notifications = kind<Notification>('notification');
export const userNotifications = kind<UserNotification>('userNotification');

export function notificationsOf(store: Store, userId: number): Readonly<UserNotification>[] {
  return store.all(userNotifications).filter((one) => one.UserId === userId && one.Status !== UserNotificationStatus.Deleted);
}

export function unreadCount(store: Store, userId: number): number {
  return notificationsOf(store, userId).filter((one) => one.Status === UserNotificationStatus.UnRead).length;
}

export function notify(store: Store, userIds: number[], message: Omit<Notification, 'Id'>): Notification {
  const notification = store.add(notifications, message);
  for (const userId of userIds) {
    store.add(userNotifications, { NotificationId: notification.Id, UserId: userId, Status: UserNotificationStatus.UnRead });
  }
  return notification;
}
