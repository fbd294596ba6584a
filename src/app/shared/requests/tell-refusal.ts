import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { fieldErrorsOf, isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';

/** For a request that is sent without its message because its success goes without saying: a refusal is still told. */
export function tellRefusal<Data>(): MonoTypeOperatorFunction<JsonActionResult<Data>> {
  return tap((answer) => {
    if (!isAccepted(answer) && !fieldErrorsOf(answer).length) new NotificationsUtility().showNotification(answer);
  });
}
