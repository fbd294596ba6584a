import { inject, Injectable } from '@angular/core';
import { Actions as ActionStream, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { concatMap, filter, finalize, from, map, pairwise, tap, withLatestFrom } from 'rxjs';
import { AuthService } from '../../auth/auth.service';
import { BaseObject } from '../../base/base-object';
import { PnNavigation } from '../../navigation/pn-navigation';
import { fcmFeature } from '../../push/fcm';
import { SessionIdentity } from '../../reporting/session-identity';
import { Globals, isSamePerson } from '../../state/globals';
import { churchLeft, logout, logoutCompleted, updateSessionRecorderData } from '../../state/session.actions';
import { NotificationsUtility } from '../../utilities/notifications.utility';

/** Signing out, and telling the session recorder who is signed in. */
@Injectable()
export class SessionEffects extends BaseObject {
  private readonly actions$ = inject(ActionStream);
  private readonly notifications = inject(NotificationsUtility);
  private readonly store = inject(Store);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);
  private readonly identity = inject(SessionIdentity);

  constructor() {
    super('SessionEffects');
  }

  /** The device forgets the person at the press: whoever takes it next may do so at once, and the line may be dead. */
  readonly logout$ = createEffect(() =>
    this.actions$.pipe(
      ofType(logout),
      withLatestFrom(this.store.select(fcmFeature.selectToken)),
      concatMap(([, token]) =>
        from(this.auth.signOut(token ?? '')).pipe(
          concatMap(() => this.showLogin()),
          map(() => logoutCompleted()),
        ),
      ),
    ),
  );

  /** A session also ends by force, in another tab, or by a link that signs somebody else in. */
  readonly personGone$ = createEffect(() =>
    this.globals.userSettingsChanged.pipe(
      map(() => this.globals.currentUserSettingsVm),
      pairwise(),
      filter(([before, now]) => !!before && !isSamePerson(before, now)),
      map(() => logoutCompleted()),
    ),
  );

  readonly churchLeft$ = createEffect(() => this.globals.churchChanged$.pipe(map(() => churchLeft())));

  readonly updateSessionRecorderData$ = createEffect(
    () =>
      this.actions$.pipe(
        ofType(updateSessionRecorderData),
        tap(({ extraProps }) => this.identity.tell(extraProps)),
      ),
    { dispatch: false },
  );

  private showLogin() {
    this.notifications.blockUI();
    return from(this.navigation.leaveSignedOut()).pipe(finalize(() => this.notifications.unblockUI()));
  }
}
