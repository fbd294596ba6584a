import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { NotificationsUtility } from '../utilities/notifications.utility';

/** With this a request ends that has failed: a text for whoever logs it, which knows whether a person is told of it. */
export class RequestFailure extends String {
  /** Set by one of those who wait for the answer. Otherwise the data layer tells it, once all of them have heard. */
  isTold = false;

  constructor(
    text: string,
    /** None when the program itself has failed. */
    readonly status?: number,
    private readonly isOfReading = true,
  ) {
    super(text);
  }

  /** The service may have done what it was sent. What a form reads before it saves may be lost, too: then nothing was sent. */
  get mayBeDone(): boolean {
    const { status = 0 } = this;
    return !this.isOfReading && !(status >= 300 && status < 500);
  }
}

/** For whoever tells of a failure in its own place, or knows that nobody waits for the answer. */
export function tellsItself(failure: unknown): void {
  if (failure instanceof RequestFailure) failure.isTold = true;
}

/** For a request that a person neither asked for nor waits for. */
export function quietly<Answer>(): MonoTypeOperatorFunction<Answer> {
  return tap({ error: tellsItself });
}

/** For what fails without a request of the data layer, such as a file of the program or a script of another site. */
export function tellFailure(failure?: unknown): void {
  if (!(failure instanceof RequestFailure)) new NotificationsUtility().showNotification({ status: 0 });
}
