import { catchError, Observable, of } from 'rxjs';
import { tellFailure } from '@app/core/data/failures';

/** For a request inside an effect: the user is told of a failure, and the effect lives on. */
export function toldFailure<Value, Instead = never>(...instead: Instead[]) {
  return catchError<Value, Observable<Instead>>((failure) => {
    tellFailure(failure);
    return of(...instead);
  });
}
