import { catchError, EMPTY, MonoTypeOperatorFunction } from 'rxjs';
import { showFailure } from './show-failure';

/** For a request inside an effect: the user is told, and the effect lives on for the next action. */
export function endOnFailure<Answer>(): MonoTypeOperatorFunction<Answer> {
  return catchError((failure) => {
    showFailure.error(failure);
    return EMPTY;
  });
}
