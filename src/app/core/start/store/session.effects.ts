import { inject, Injectable } from '@angular/core';
import { Actions as ActionStream, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import {
  catchError,
  concatMap,
  defaultIfEmpty,
  filter,
  finalize,
  from,
  last,
  map,
  of,
  pairwise,
  tap,
  withLatestFrom,
} from 'rxjs';
import { AccountService } from '../../api/account.service';
import { AuthService } from '../../auth/auth.service';
import { BaseObject } from '../../base/base-object';
import { quietly } from '../../data/failures';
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
  private readonly account = inject(AccountService);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);
  private readonly identity = inject(SessionIdentity);

  constructor() {
    super('SessionEffects');
  }

  /** The person is signed out here whatever the server says. */
  readonly logout$ = createEffect(() =>
    this.actions$.pipe(
      ofType(logout),
      withLatestFrom(this.store.select(fcmFeature.selectToken)),
      concatMap(([, token]) =>
        this.account.logout(token ?? '').pipe(
          quietly(),
          catchError((error) => of(this.logError('logout', error))),
          defaultIfEmpty(undefined),
          last(),
          concatMap(() => this.auth.clearUserToken(null)),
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
