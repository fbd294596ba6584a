import { DOCUMENT, inject, Injectable } from '@angular/core';
import { EMPTY, fromEvent, type Observable, startWith, switchMap } from 'rxjs';
import { createGuid } from '../base/values';
import { LocalStoreManager } from '../storage/local-store-manager';
import { EventStreamService } from './event-stream.service';
import type { PushMessage } from './fcm';
import type { PushMessaging } from './push-messaging';

const TOKEN_KEY = 'pushDeviceToken';

/** Messages come over the service's event stream and show inside the page, so the browser's permission plays no part. */
@Injectable({ providedIn: 'root' })
export class StreamedPushMessaging implements PushMessaging {
  private readonly storage = inject(LocalStoreManager).localStorage;
  private readonly streams = inject(EventStreamService);
  private readonly document = inject(DOCUMENT);

  async permission(): Promise<string> {
    return this.storage.get<string>(TOKEN_KEY) ? 'granted' : 'prompt';
  }

  async requestToken(): Promise<string> {
    const token = this.storage.get<string>(TOKEN_KEY) || createGuid();
    this.storage.set(TOKEN_KEY, token);
    return token;
  }

  /** A hidden tab gives its connection back: a browser has only six to one host, for all its tabs. */
  messages(token: string): Observable<PushMessage> {
    const stream = this.streams.listen<PushMessage>(`Core/Notification/Messages?Token=${encodeURIComponent(token)}`);
    return fromEvent(this.document, 'visibilitychange').pipe(
      startWith(null),
      switchMap(() => (this.document.hidden ? EMPTY : stream)),
    );
  }
}
