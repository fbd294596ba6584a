import { catchError, defaultIfEmpty, Observable, of, take } from 'rxjs';

/** A guard whose request failed refuses: a navigation that waits for an answer would hang. */
export function answerOnce(answer$: Observable<boolean>): Observable<boolean> {
  return answer$.pipe(
    take(1),
    defaultIfEmpty(false),
    catchError(() => of(false)),
  );
}
