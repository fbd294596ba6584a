import { tap } from 'rxjs';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';

/** Check-ins are sent without the usual message; one that was refused must still be told. */
export function tellRefusal<Answer extends JsonActionResult<unknown>>() {
  return tap<Answer>((answer) => {
    if (!isAccepted(answer) && answer?.Message) new NotificationsUtility().showMessage(answer.Message, 'error');
  });
}
