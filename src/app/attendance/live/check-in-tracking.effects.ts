import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { catchError, concatMap, EMPTY, filter, mergeMap, type Observable, switchMap, takeUntil, tap } from 'rxjs';
import { PermissionService } from '@app/core/permissions/permission.service';
import { FbRealtimeDatabaseService } from '@app/core/push/fb-realtime-database.service';
import type { RealtimeClient } from '@app/core/push/realtime-client';
import { settings } from '@app/core/settings/settings';
import { Globals } from '@app/core/state/globals';
import { AttendanceActions, type AttendanceTrackingEntry } from '@app/events';
import { trackingResumed } from './attendance.store';

const { START_TRACKING, STOP_TRACKING, CHECK_IN_STATE_CHANGES, CHECK_IN_STATE_CHANGED } = AttendanceActions;

/** Keeps the devices at one door in step. The service stays the record, so what fails here is not told. */
export class CheckInTrackingEffects {
  private readonly actions = inject(Actions);
  private readonly database = inject(FbRealtimeDatabaseService);
  private readonly globals = inject(Globals);
  private readonly rights = inject(PermissionService).holders;
  /** Who signs out at the door has no settings any more when the page closes. */
  private readonly tracked = new Map<number, { node: string; userId: number }>();

  readonly checkInOutStateChanged$ = createEffect(() =>
    this.actions.pipe(
      ofType(START_TRACKING),
      tap(({ scheduleId }) => this.tracked.set(scheduleId, { node: this.nodeOf(scheduleId), userId: this.userId })),
      switchMap(({ scheduleId }) =>
        this.withClient((client) => {
          client.write(`${this.nodeOf(scheduleId)}/users/${this.userId}`, '').catch(() => undefined);
          return client.children<AttendanceTrackingEntry>(`${this.nodeOf(scheduleId)}/member`);
        }).pipe(takeUntil(this.actions.pipe(ofType(STOP_TRACKING)))),
      ),
      filter(({ kind }) => kind !== 'removed'),
      mergeMap(({ kind, value }) => [
        CHECK_IN_STATE_CHANGED({ member: value }),
        ...(kind === 'added' ? [trackingResumed()] : []),
      ]),
    ),
  );

  readonly checkInOutStateChanges$ = createEffect(
    () =>
      this.actions.pipe(
        ofType(CHECK_IN_STATE_CHANGES),
        // The service's own tree is closed to members; it passes their check-ins on itself.
        filter(() => !!settings.pushProject.databaseURL || (this.rights.scheduleDates.checkIn && !this.globals.memberAccess)),
        mergeMap(({ members }) =>
          this.withClient((client) =>
            Promise.all(members.map((data) => client.write(`${this.nodeOf(data.scheduleId)}/member`, { data }))),
          ),
        ),
      ),
    { dispatch: false },
  );

  readonly stopTracking$ = createEffect(
    () =>
      this.actions.pipe(
        ofType(STOP_TRACKING),
        concatMap(({ scheduleId }) => {
          const { node, userId } = this.tracked.get(scheduleId) ?? { node: '', userId: 0 };
          this.tracked.delete(scheduleId);
          if (!userId) return EMPTY;
          return this.withClient(async (client) => {
            const present = Object.keys((await client.read<object>(`${node}/users`)) ?? {});
            await client.remove(present.length === 1 && present[0] === String(userId) ? node : `${node}/users/${userId}`);
          });
        }),
      ),
    { dispatch: false },
  );

  private get userId() {
    return this.globals.currentUserSettingsVm?.CurrentLoggedInUserId ?? 0;
  }

  private nodeOf(scheduleId: number): string {
    const address = (this.globals.currentUserSettingsVm?.FullDomainName ?? '').toLowerCase();
    return `/CheckIn/${address.replace(/https?:\/\//, '').replace(/[./]/g, '_')}_${scheduleId}`;
  }

  private withClient<Value>(work: (client: RealtimeClient) => Observable<Value> | Promise<Value>): Observable<Value> {
    return this.database.init().pipe(
      mergeMap(work),
      catchError(() => EMPTY),
    );
  }
}
