import { Router } from '@angular/router';
import { catchError, defaultIfEmpty, Observable, of, take } from 'rxjs';
import { appInjector } from '../base/app-injector';
import { NoticePages } from '../constants/actions';
import { tellsItself } from '../data/failures';

/** A guard whose request failed refuses: a navigation that waits for an answer would hang. */
export function answerOnce(answer$: Observable<boolean>): Observable<boolean> {
  return answer$.pipe(
    take(1),
    defaultIfEmpty(false),
    catchError((failure: unknown) => {
      const router = appInjector.get(Router);
      // Without a page to stay on there would be nothing to see; the address stays, so that a reload tries again.
      if (!router.navigated) {
        tellsItself(failure);
        void router.navigateByUrl(NoticePages.exception, { skipLocationChange: true });
      }
      return of(false);
    }),
  );
}
