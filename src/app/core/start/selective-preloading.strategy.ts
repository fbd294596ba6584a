import { inject, Injectable } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { catchError, Observable, of, switchMap, timer } from 'rxjs';
import { Globals } from '../state/globals';

/** The page that the person came for, its pictures and its data go first. */
const HEAD_START = 2000;

const savesData = () => !!(navigator as { connection?: { saveData?: boolean } }).connection?.saveData;

/**
 * Features load in the background after the start, except those that say `noPreload`; those that say `forStaff` only for staff.
 * Who has asked the browser to save data gets a feature when its page opens.
 */
@Injectable({ providedIn: 'root' })
export class SelectivePreloadingStrategy implements PreloadingStrategy {
  private readonly globals = inject(Globals);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (route.data?.['noPreload'] || savesData()) return of(null);
    // A file that can't be had now is asked for again when its page opens.
    return timer(HEAD_START).pipe(
      switchMap(() => (route.data?.['forStaff'] && !this.isStaff ? of(null) : load())),
      catchError(() => of(null)),
    );
  }

  /** The router asks again after every navigation, so staff get their screens once they have signed in. */
  private get isStaff(): boolean {
    return !!this.globals.currentUserSettingsVm && !this.globals.loggedInMemberAccess;
  }
}
