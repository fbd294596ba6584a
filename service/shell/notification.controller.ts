import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import {
  notifications,
  notificationsOf,
  unreadCount,
  UserNotification,
  userNotifications,
  UserNotificationStatus,
} from './notifications';

const { UnRead, Read, Deleted } = UserNotificationStatus;

enum UpdateType {
  MarkAll = 1,
  MarkAsRead = 2,
  MarkAsUnread = 3,
}

const NOT_FOUND: Text = { en: 'This notification was not found.', ar: 'لم يتم العثور على هذا الإشعار.' };

export const notificationController: Controller = {
  GetUserNotifications: post(signedIn, (call) => {
    const newestFirst = notificationsOf(call.store, call.user.Id).toReversed();
    const answer = page(newestFirst, call.read(is.listRequest));
    return {
      ...answer,
      Data: answer.Data.map((one) => shown(call, one)),
      NotificationsNotReadCount: unreadCount(call.store, call.user.Id),
    };
  }),

  UpdateUserNotifications: post(signedIn, (call) => {
    const { Id, Type } = call.read(is.record({ Id: is.id, Type: is.oneOf(UpdateType) }));
    if (Type !== UpdateType.MarkAll) return setStatus(call, own(call, Id), Type === UpdateType.MarkAsRead ? Read : UnRead);
    for (const one of notificationsOf(call.store, call.user.Id)) if (one.Status === UnRead) setStatus(call, one, Read);
  }),

  DeleteUserNotification: post(signedIn, (call) => setStatus(call, own(call, call.id), Deleted)),

  DeleteUserNotifications: get(signedIn, (call) => {
    for (const one of notificationsOf(call.store, call.user.Id)) setStatus(call, one, Deleted);
  }),
};

function shown({ store }: Call, { Id, NotificationId, Status }: Readonly<UserNotification>) {
  const { SentOn, Id: _, ...message } = store.get(notifications, NotificationId)!;
  return { Id, NotificationId, RecipientStatus: Status, Date: SentOn.slice(0, 10), Time: SentOn, ...message };
}

function own({ store, user }: Call, id: number): Readonly<UserNotification> {
  const found = notificationsOf(store, user.Id).find((one) => one.Id === id);
  if (!found) throw new Refusal(NOT_FOUND);
  return found;
}

function setStatus({ store }: Call, one: Readonly<UserNotification>, status: UserNotificationStatus): void {
  store.save(userNotifications, { ...one, Status: status });
}
