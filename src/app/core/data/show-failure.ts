import { NotificationsUtility, STATUSES_WITH_PAGE, statusOf } from '../utilities/notifications.utility';

/** Completes a subscription: the data layer shows every answer, but a request that got none would end in silence. */
export const showFailure = {
  error: (failure?: unknown) =>
    void new NotificationsUtility().showNotification(typeof failure === 'string' ? failure : { status: 0 }),
};

/** No connection, or a service that can't answer at the moment. */
const PASSING_STATUSES = [0, 408, 429, 502, 503, 504];

/** Whether a request failed without leading to a page that speaks for itself. What fails in the program fails again. */
export function isWorthAnotherTry(failure: unknown): boolean {
  const status = statusOf(failure);
  return status !== undefined && !STATUSES_WITH_PAGE.includes(status);
}

export function isWithoutConnection(failure: unknown): boolean {
  return PASSING_STATUSES.includes(statusOf(failure)!);
}
