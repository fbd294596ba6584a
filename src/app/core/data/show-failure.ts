import { NotificationsUtility } from '../utilities/notifications.utility';

/** Completes a subscription: the data layer shows every answer, but a request that got none would end in silence. */
export const showFailure = {
  error: (failure?: unknown) =>
    void new NotificationsUtility().showNotification(typeof failure === 'string' ? failure : { status: 0 }),
};
