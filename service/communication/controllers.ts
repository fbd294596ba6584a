import { Controllers, get, signedIn } from '../framework/method';
import { unreadCount } from '../shell/notifications';
import { letterController } from './letter.controller';
import { deviceMethods, listenToPushes } from './push';
import { realtimeController } from './realtime.controller';
import { recipientListControllers } from './recipient-lists';
import { sendMethods, sendNotificationMethods } from './send.controller';
import { sentMethods, sentNotificationMethods } from './sent.controller';

export const communicationControllers: Controllers = {
  ...recipientListControllers(),
  'Core/Communication': { ...sendMethods, ...sentMethods },
  'Core/Letter': letterController,
  'Core/Notification': {
    ...sendNotificationMethods,
    ...sentNotificationMethods,
    ...deviceMethods,
    Messages: listenToPushes,
    GetUserNotificationsNotReadCount: get(signedIn, (call) => unreadCount(call.store, call.user.Id)),
  },
  'Member/Notification': deviceMethods,
  'Core/Realtime': realtimeController,
};
