import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { fieldErrorsOf, isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';

/** Shows the service's message when it refuses. For requests whose message is turned off because success needs none. */
export function tellRefusal<Data>(): MonoTypeOperatorFunction<JsonActionResult<Data>> {
  return tap((answer) => {
    if (!isAccepted(answer) && !fieldErrorsOf(answer).length) new NotificationsUtility().showNotification(answer);
  });
}
