import { Injectable } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { catchError, Observable, of, switchMap, timer } from 'rxjs';

/** The page that the person came for, its pictures and its data go first. */
const HEAD_START = 2000;

/** Features load in the background after the start, except those that say `noPreload`. */
@Injectable({ providedIn: 'root' })
export class SelectivePreloadingStrategy implements PreloadingStrategy {
  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (route.data?.['noPreload']) return of(null);
    // A file that can't be had now is asked for again when its page opens.
    return timer(HEAD_START).pipe(
      switchMap(load),
      catchError(() => of(null)),
    );
  }
}
