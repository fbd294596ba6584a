import { inject, Injectable, Injector, NgZone } from '@angular/core';
import { Store } from '@ngrx/store';
import { leaveDialogs } from '../data/close-open-dialogs';
import { FcmActions, pageOf } from '../push/fcm';
import { ErrorReporter } from '../reporting/error-reporter';
import { Globals } from '../state/globals';
import { Badge, PushNotifications, Utility } from './device-groups';

interface TappedNotification {
  data?: { Url?: string };
}

/** Ties the phone's push messages to the program's store. */
@Injectable({ providedIn: 'root' })
export class PushPart {
  private readonly store = inject(Store);
  private readonly globals = inject(Globals);
  private readonly reporter = inject(ErrorReporter);
  private readonly zone = inject(NgZone);
  private readonly injector = inject(Injector);
  private isListening = false;

  /** The listeners outlive a sign-out, so they are installed once. */
  activeListeners(): void {
    if (this.isListening) return;
    this.isListening = true;
    void PushNotifications.registrationError((error) => this.reporter.report(error));
    void PushNotifications.pushNotificationReceived(({ title, body, id, data }) =>
      this.zone.run(() => this.store.dispatch(FcmActions.receiveMessage({ msg: { notification: { title, body, id }, data } }))),
    );
    void PushNotifications.pushNotificationActionPerformed(({ notification }) =>
      this.zone.run(() => this.handleNotificationActionPerformed(notification)),
    );
    void PushNotifications.registration(({ value: token }) => {
      void Badge.setMobileNotificationBadge(this.globals.currentUserSettingsVm?.NotificationCount ?? 0);
      this.zone.run(() => this.store.dispatch(FcmActions.registerSuccessfully({ token })));
    });
  }

  /** Whether the phone allows messages; the token arrives through the registration listener. */
  async register(): Promise<boolean> {
    // Older phones have no question to ask.
    const { receive } = await PushNotifications.requestPermission().catch(() => ({ receive: 'granted' }));
    if (receive !== 'granted') return false;
    await PushNotifications.register();
    return true;
  }

  unregister(): Promise<void> {
    return PushNotifications.unregister();
  }

  commonTopics(): void {
    this.store.dispatch(FcmActions.addToTopic({ topicNames: [Utility.isIOS ? 'ios' : 'android'] }));
  }

  /** A message that names a page opens it once the program's state is fresh. */
  handleNotificationActionPerformed(notification: TappedNotification): void {
    const page = pageOf(notification);
    if (page) leaveDialogs(this.injector, page, () => this.globals.reloadApp(page, null, null, true));
  }
}
