import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { createAction, createFeature, createReducer, on } from '@ngrx/store';
import { catchError, EMPTY, map, mergeMap } from 'rxjs';
import { FbRealtimeDatabaseService } from './fb-realtime-database.service';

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
  private readonly database = inject(FbRealtimeDatabaseService);

  readonly init$ = createEffect(() =>
    inject(Actions).pipe(
      ofType(FbRealtimeDatabaseActions.initService),
      mergeMap(() => this.database.init().pipe(catchError(() => EMPTY))),
      map(() => FbRealtimeDatabaseActions.initializedService()),
    ),
  );
}
