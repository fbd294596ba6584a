import { catchError, Observable, of } from 'rxjs';
import { showFailure } from '@app/core/data/show-failure';

/** For a request inside an effect: the user is told of a failure, and the effect lives on. */
export function toldFailure<Value, Instead = never>(...instead: Instead[]) {
  return catchError<Value, Observable<Instead>>((failure) => {
    showFailure.error(failure);
    return of(...instead);
  });
}
