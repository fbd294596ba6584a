import { type MonoTypeOperatorFunction, Observable, tap } from 'rxjs';
import { NotificationsUtility, statusOf } from '../utilities/notifications.utility';

/** The failure that those who wait for the answer are hearing of. */
let arriving: { isTold: boolean; isOfReading: boolean } | null = null;

/**
 * Said while a request's failure arrives, by whoever tells of it in its own place, or knows that nobody waits for the answer.
 * Otherwise the data layer tells it.
 */
export function tellsItself(): void {
  if (arriving) arriving.isTold = true;
}

export const isTold = () => !!arriving?.isTold;
/** What a form reads before it saves may be lost, too: then nothing was sent. */
export const isOfReading = () => !!arriving?.isOfReading;

/** For a request that a person neither asked for nor waits for. */
export function quietly<Answer>(): MonoTypeOperatorFunction<Answer> {
  return tap({ error: tellsItself });
}

/** Ends the stream with the failure, and runs `tell` unless one of those who hear of it tells it itself. */
export function failAloud(failure: unknown, tell: () => void, isReading = false): Observable<never> {
  return new Observable((caller) => {
    const heard = (arriving = { isTold: false, isOfReading: isReading });
    caller.error(failure);
    arriving = null;
    if (!heard.isTold) tell();
  });
}

/** For what fails without a request of the data layer, such as a file of the program or a script of another site. */
export function tellFailure(failure?: unknown): void {
  if (statusOf(failure) === undefined) new NotificationsUtility().showNotification({ status: 0 });
}
