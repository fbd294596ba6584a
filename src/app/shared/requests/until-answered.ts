import { catchError, EMPTY, type MonoTypeOperatorFunction } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { tellFailure } from '@app/core/data/failures';
import { LostAnswers } from './lost-answers';

/**
 * For an effect that loads what a page shows. When the request fails, the page offers another try, as with
 * `ScreenRequests.load`. When another try can't help, the person is told, and the effect stays alive for the next action.
 */
export function untilAnswered<Answer>(failed?: () => unknown): MonoTypeOperatorFunction<Answer> {
  return (request) =>
    appInjector
      .get(LostAnswers)
      .untilAnswered(request, { failed })
      .pipe(
        catchError((failure) => {
          tellFailure(failure);
          return EMPTY;
        }),
      );
}
