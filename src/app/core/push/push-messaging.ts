import { inject, Injectable, Injector } from '@angular/core';
import type { Observable } from 'rxjs';
import { hasLocalService } from '../settings/config-app';
import { settings } from '../settings/settings';
import type { PushMessage } from './fcm';

/** How a browser gets push messages. The phone app has its plug-in for this. */
export interface PushMessaging {
  /** "prompt" while the person hasn't decided. */
  permission(): Promise<string>;
  /** Asks for the permission where it is open, and fails when it is refused. */
  requestToken(): Promise<string>;
  /** What arrives while the page is in view. */
  messages(token: string): Observable<PushMessage>;
  /** From now on nothing arrives, also while there is no line. Absent where all ends with the page. */
  unregister?(): Promise<unknown>;
}

@Injectable({ providedIn: 'root' })
export class PushMessagingLoader {
  /** Without a project of the provider there is nothing to ask a person for. */
  readonly isOffered = !!settings.pushProject.messagingSenderId || hasLocalService();
  private readonly injector = inject(Injector);

  /** The provider's messaging where the settings name a project, otherwise the local service's own stream. */
  async initialize(): Promise<PushMessaging> {
    return settings.pushProject.messagingSenderId
      ? this.injector.get((await import('./provider-push-messaging')).ProviderPushMessaging)
      : this.injector.get((await import('./streamed-push-messaging')).StreamedPushMessaging);
  }
}
