import { inject, InjectionToken } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { createAction, createFeature, createReducer, on } from '@ngrx/store';
import { catchError, EMPTY, exhaustMap, map, Observable } from 'rxjs';

/** The client of the database that keeps several devices in step. It registers itself here when a deployment has one. */
export const REALTIME_DATABASE = new InjectionToken<{ init(): Observable<unknown> }>('REALTIME_DATABASE');

export const FbRealtimeDatabaseActions = {
  initService: createAction('[FB Realtime Database] Initilize FB Realtime Database'),
  initializedService: createAction('[FB Realtime Database] FB Realtime Database Service initilized'),
};

export const fbRealtimeDatabaseFeature = createFeature({
  name: 'fbRealtimeDatabase',
  reducer: createReducer(
    { initialized: false },
    on(FbRealtimeDatabaseActions.initializedService, () => ({ initialized: true })),
  ),
});

/** Starts the client when the signed-in area opens. */
export class RealtimeDatabaseEffects {
  private readonly database = inject(REALTIME_DATABASE, { optional: true });

  readonly init$ = createEffect(() =>
    inject(Actions).pipe(
      ofType(FbRealtimeDatabaseActions.initService),
      exhaustMap(() => this.database?.init().pipe(catchError(() => EMPTY)) ?? EMPTY),
      map(() => FbRealtimeDatabaseActions.initializedService()),
    ),
  );
}
