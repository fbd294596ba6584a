import { inject, Injectable, Injector } from '@angular/core';
import type { Observable } from 'rxjs';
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
}

@Injectable({ providedIn: 'root' })
export class PushMessagingLoader {
  private readonly injector = inject(Injector);

  /** The provider's messaging where the settings name a project, otherwise the service's own stream. */
  async initialize(): Promise<PushMessaging> {
    return settings.pushProject.messagingSenderId
      ? this.injector.get((await import('./provider-push-messaging')).ProviderPushMessaging)
      : this.injector.get((await import('./streamed-push-messaging')).StreamedPushMessaging);
  }
}
