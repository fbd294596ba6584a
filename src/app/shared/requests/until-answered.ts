import { catchError, EMPTY, type MonoTypeOperatorFunction } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { tellFailure } from '@app/core/data/failures';
import { LostAnswers } from './lost-answers';

/**
 * For what a page shows and an effect reads: the page offers another try, as with `ScreenRequests.load`. Another failure is
 * told, and the effect lives on for the next action.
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
