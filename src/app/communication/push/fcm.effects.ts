import { inject, Injectable } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { type Action, Store } from '@ngrx/store';
import {
  catchError,
  concatMap,
  defer,
  EMPTY,
  filter,
  firstValueFrom,
  from,
  map,
  mergeMap,
  type Observable,
  of,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { Storages } from '@app/core/constants/storage-keys';
import { quietly } from '@app/core/data/failures';
import { MenuService } from '@app/core/menu/menu.service';
import { MobileService } from '@app/core/native/mobile.service';
import { FreeMoment } from '@app/core/prompts/free-moment';
import { FcmActions, fcmFeature, pageOf, type PushMessage } from '@app/core/push/fcm';
import { FcmService } from '@app/core/push/fcm.service';
import { PermissionsAPIService } from '@app/core/push/permissions-api.service';
import { PushMessagingLoader } from '@app/core/push/push-messaging';
import { Globals } from '@app/core/state/globals';
import { logout } from '@app/core/state/session.actions';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { NotificationService } from '../notification.service';
import { NotificationModalService } from '../notification/notification-modal.service';

/** A person who has just come in gets to see the program before it asks anything. */
const WAIT_BEFORE_ASKING = 10_000;

const status = (flag: boolean | null) => FcmActions.pushNotificationStatus({ flag });
const failed = (err: unknown) => FcmActions.fetchError({ err });

/** Asks once whether this device may get push messages, registers it with the service, and shows what arrives. */
@Injectable()
export class FcmEffects {
  private readonly actions = inject(Actions);
  private readonly store = inject(Store);
  private readonly state = this.store.selectSignal(fcmFeature.selectFcmState);
  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);
  private readonly storage = inject(LocalStoreManager);
  private readonly phone = inject(MobileService, { optional: true })?.pushNotification;
  private readonly browser = inject(PushMessagingLoader);
  private readonly permissions = inject(PermissionsAPIService);
  private readonly devices = inject(FcmService);
  private readonly notifications = inject(NotificationService);
  private readonly dialogs = inject(NotificationModalService);
  private readonly menu = inject(MenuService);
  private readonly freeMoment = inject(FreeMoment);
  private readonly toasts = inject(NotificationsUtility);
  private readonly registrations = this.actions.pipe(
    ofType(FcmActions.register),
    filter(() => !!this.phone || this.browser.isOffered),
  );

  readonly fcm$ = createEffect(() =>
    this.registrations.pipe(
      tap(() => this.phone?.activeListeners()),
      switchMap(() =>
        timer(WAIT_BEFORE_ASKING).pipe(
          switchMap(() =>
            this.auth.isLoggedIn ? this.askToAllowNotification(false) : of(FcmActions.stopPushNotificationProcess()),
          ),
          startWith(status(this.lastAnswer === true)),
        ),
      ),
    ),
  );

  /** Signing out and switching off must name the device to the service, also before it has registered anew. */
  readonly rememberToken$ = createEffect(() =>
    this.registrations.pipe(
      switchMap(() => this.storage.getDataAsync<string>(Storages.fcmTokenSentToServer).catch(() => null)),
      mergeMap((token) => (token && !this.state().token ? of(FcmActions.tokenRemembered({ token })) : EMPTY)),
    ),
  );

  readonly askToAllowNotification$ = createEffect(() =>
    this.actions.pipe(
      ofType(FcmActions.askToAllowNotification),
      switchMap(() => this.askToAllowNotification(true)),
    ),
  );

  readonly registerFcmSuccessfully$ = createEffect(() =>
    this.actions.pipe(
      ofType(FcmActions.registerSuccessfully),
      map(() => this.keepAnswer(true)),
    ),
  );

  /** One after the other, since each reads and then writes the stored list. */
  readonly fcmAddToTopic$ = createEffect(() =>
    this.actions.pipe(
      ofType(FcmActions.addToTopic, FcmActions.registerSuccessfully),
      concatMap((action) =>
        ('topicNames' in action
          ? this.addToTopics(action.topicNames, FcmActions.addToTopicSuccessfully)
          : this.addToTopics([...this.state().savedTopics], FcmActions.registerSavedTopicsSuccessfully)
        ).catch(failed),
      ),
    ),
  );

  readonly fcmSendToken$ = createEffect(() =>
    this.actions.pipe(
      ofType(FcmActions.sendTokenToServer, FcmActions.registerSuccessfully),
      concatMap(() => this.sendToken().catch(failed)),
    ),
  );

  /** A browser listens for as long as it has a token: signing out and switching off take it away. */
  readonly listen$ = createEffect(() =>
    this.store.select(fcmFeature.selectToken).pipe(
      switchMap((token) =>
        token && !this.phone ? from(this.browser.initialize()).pipe(switchMap((messaging) => messaging.messages(token))) : EMPTY,
      ),
      map((msg) => FcmActions.receiveMessage({ msg })),
    ),
  );

  readonly fcmReceiveMessage$ = createEffect(
    () =>
      this.actions.pipe(
        ofType(FcmActions.receiveMessage),
        mergeMap(({ msg }) =>
          this.notifications.getUserNotificationsNotReadCount().pipe(
            quietly(),
            tap((count) => this.showPushMessage(msg, count)),
            catchError(() => EMPTY),
          ),
        ),
      ),
    { dispatch: false },
  );

  readonly unsubscribe$ = createEffect(
    () =>
      this.actions.pipe(
        ofType(FcmActions.unsubscribe),
        tap(() => this.keepAnswer(false)),
        mergeMap(() =>
          Promise.all([Storages.fcmTokenSentToServer, Storages.fcmSavedTopics].map((key) => this.storage.deleteDataAsync(key))),
        ),
      ),
    { dispatch: false },
  );

  /** The service may hear late, or never, that somebody has left: the next one doesn't get their messages. */
  readonly signOut$ = createEffect(
    () =>
      this.actions.pipe(
        ofType(logout),
        filter(() => !!this.state().token),
        mergeMap(() => this.unregister().catch((failure) => console.warn('unregister: ', failure))),
      ),
    { dispatch: false },
  );

  /** Null on a device that was never asked. */
  private get lastAnswer(): boolean | null {
    return this.storage.localStorage.get<boolean>(Storages.fcmStatus);
  }

  private keepAnswer(isOn: boolean): Action {
    this.storage.localStorage.set(Storages.fcmStatus, isOn);
    return status(isOn);
  }

  /** Who said no, or switched push off, stays off until they ask for it themselves (`isForced`). */
  private askToAllowNotification(isForced: boolean): Observable<Action> {
    if (!isForced && this.lastAnswer === false) return of(status(false));
    return defer(() => this.isPushActivated()).pipe(
      switchMap((isDecided) => {
        if (isDecided) return this.registerFcm();
        if (!isForced && this.lastAnswer !== null) return of(status(false));
        const moment = isForced ? of(undefined) : this.freeMoment.for(Storages.fcmStatus, 0);
        return moment.pipe(
          switchMap(() => this.dialogs.activePushNotificationDialog()),
          switchMap((dialog) => dialog.afterClosed()),
          switchMap((isAllowed) => {
            // A dialog that the program closed, as at signing out, is no answer of the person.
            if (isAllowed === undefined) return of(status(false));
            return isAllowed ? this.registerFcm() : of(this.keepAnswer(false));
          }),
        );
      }),
      catchError((failure) => {
        console.warn('catchError: ', failure);
        return of(status(null));
      }),
    );
  }

  private async isPushActivated(): Promise<boolean> {
    const state = this.phone
      ? (await this.permissions.query('notifications')).state
      : await (await this.browser.initialize()).permission();
    return state !== 'prompt';
  }

  /** The phone's token comes later, through its listener. */
  private registerFcm(): Observable<Action> {
    if (this.phone)
      return from(this.phone.register()).pipe(map((isAllowed) => (isAllowed ? FcmActions.registerInProgress() : status(false))));
    return defer(async () => (await this.browser.initialize()).requestToken()).pipe(
      map((token) => FcmActions.registerSuccessfully({ token })),
      catchError((err) => of(failed(err), status(false))),
    );
  }

  private async unregister(): Promise<unknown> {
    return this.phone ? this.phone.unregister() : (await this.browser.initialize()).unregister?.();
  }

  private async addToTopics(names: string[], done: (payload: { topicNames: string[] }) => Action): Promise<Action> {
    const { token } = this.state();
    if (!token) return FcmActions.saveTopicUntilRegister({ topicNames: names });
    const subscribed = (await this.storage.getDataAsync<string[]>(Storages.fcmSavedTopics)) ?? [];
    const topicNames = names.filter((name) => !subscribed.includes(name));
    if (!topicNames.length) return FcmActions.addToTopicSuccessfully({ topicNames });
    const answer = await firstValueFrom(this.devices.subscribeToTopic({ Token: token, TopicList: topicNames }));
    if (answer.Type !== 'success') return failed(answer.Message);
    await this.storage.setPermanentDataAsync(Storages.fcmSavedTopics, [...subscribed, ...topicNames]);
    return done({ topicNames });
  }

  /** The token that was sent is remembered, so that a renewed one is sent too. */
  private async sendToken(): Promise<Action> {
    const { token } = this.state();
    const user = this.globals.currentUserSettingsVm;
    if (!token || !this.auth.isLoggedIn || !user || user.IsUserSelectedByMaster) return FcmActions.sendTokenAfterRegister();
    if ((await this.storage.getDataAsync<string>(Storages.fcmTokenSentToServer)) !== token) {
      const answer = await firstValueFrom(this.devices.subscribeToDefaultTopics(token));
      if (answer.Type !== 'success') return failed(answer.Message);
      await this.storage.setPermanentDataAsync(Storages.fcmTokenSentToServer, token);
    }
    return FcmActions.sendTokenSuccessfully();
  }

  private showPushMessage(message: PushMessage, unreadCount: number | null): void {
    if (unreadCount !== null) this.menu.updateNotificationCount(unreadCount);
    const { title, body = '' } = message.notification;
    const page = pageOf(message);
    const onclick = () => {
      this.toasts.clearNotification(toast);
      if (page) this.globals.reloadApp(page, null, null, true);
    };
    const toast = this.toasts.showMessage(body, 'info', {
      title,
      oneLine: true,
      timeOut: 0,
      extendedTimeOut: 0,
      closeButton: true,
      onclick,
    });
  }
}
