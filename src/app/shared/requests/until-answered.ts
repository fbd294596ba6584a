import { catchError, EMPTY, type MonoTypeOperatorFunction } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { tellFailure } from '@app/core/data/failures';
import { LostAnswers } from './lost-answers';

/**
 * For an effect that loads what a page shows: a failed request can be tried again in the page, as with `ScreenRequests.load`.
 * Any other failure is shown to the person, and the effect stays alive for the next action.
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
