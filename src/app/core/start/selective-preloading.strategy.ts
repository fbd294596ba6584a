import { inject, Injectable, Injector } from '@angular/core';
import { PreloadingStrategy, Route, Router } from '@angular/router';
import { catchError, defer, first, map, Observable, of, repeat, switchMap, timer } from 'rxjs';
import { MainInterceptor } from '../data/interceptors/main.interceptor';
import { Globals } from '../state/globals';

/** The page that the person came for, its pictures and its data go first. */
const HEAD_START = 2000;

/** Between one feature and the next, so that whoever presses something waits for few files of others. */
const PAUSE = 250;

const savesData = () => !!(navigator as { connection?: { saveData?: boolean } }).connection?.saveData;

/**
 * Features load in the background after the start, except those that say `noPreload`; those that say `forStaff` only for staff.
 * Who has asked the browser to save data gets a feature when its page opens.
 */
@Injectable({ providedIn: 'root' })
export class SelectivePreloadingStrategy implements PreloadingStrategy {
  private readonly globals = inject(Globals);
  private readonly injector = inject(Injector);
  private lastTurn = 0;

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (route.data?.['noPreload'] || savesData()) return of(null);
    // A file that can't be had now is asked for again when its page opens.
    return this.quietMoment().pipe(
      switchMap(() => (route.data?.['forStaff'] && !this.isStaff ? of(null) : load())),
      catchError(() => of(null)),
    );
  }

  /** Nobody waits for a page or an answer, and the last page has had its head start. */
  private quietMoment(): Observable<unknown> {
    const router = this.injector.get(Router);
    const isQuiet = defer(() => {
      const page = router.lastSuccessfulNavigation();
      const now = performance.now();
      this.lastTurn = Math.max(this.lastTurn + PAUSE, now + HEAD_START);
      return timer(this.lastTurn - now).pipe(
        map(() => {
          const isBusy = router.currentNavigation() || this.injector.get(MainInterceptor).isSomebodyWaiting;
          return !isBusy && router.lastSuccessfulNavigation() === page;
        }),
      );
    });
    return isQuiet.pipe(repeat(), first(Boolean));
  }

  /** The router asks again after every navigation, so staff get their screens once they have signed in. */
  private get isStaff(): boolean {
    return !!this.globals.currentUserSettingsVm && !this.globals.loggedInMemberAccess;
  }
}
