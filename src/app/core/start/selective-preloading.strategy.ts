import { Injectable } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { Observable, of, switchMap, timer } from 'rxjs';

/** The page that the person came for, its pictures and its data go first. */
const HEAD_START = 2000;

/** Features load in the background after the start, except those that say `noPreload`. */
@Injectable({ providedIn: 'root' })
export class SelectivePreloadingStrategy implements PreloadingStrategy {
  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return route.data?.['noPreload'] ? of(null) : timer(HEAD_START).pipe(switchMap(load));
  }
}
