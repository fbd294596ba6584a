import { NotificationsUtility } from '../utilities/notifications.utility';

/** Completes a subscription: the data layer shows every answer, but a request that got none would end in silence. */
export const showFailure = { error: () => void new NotificationsUtility().showNotification({ status: 0 }) };
