import { inject, Injectable } from '@angular/core';
import { getMessaging, getToken } from '@firebase/messaging';
import { filter, fromEvent, map, type Observable } from 'rxjs';
import { settings } from '../settings/settings';
import type { PushMessage } from './fcm';
import { PermissionsAPIService } from './permissions-api.service';
import { providerApp } from './provider-app';
import type { PushMessaging } from './push-messaging';

/** In a folder of its own, so that its scope isn't that of the worker that keeps the program's files. */
const WORKER = '/push/worker.js';

@Injectable({ providedIn: 'root' })
export class ProviderPushMessaging implements PushMessaging {
  private readonly permissions = inject(PermissionsAPIService);

  async permission(): Promise<string> {
    return (await this.permissions.query('notifications')).state;
  }

  async requestToken(): Promise<string> {
    if ((await Notification.requestPermission()) !== 'granted') throw new Error('Notifications are not allowed.');
    const serviceWorkerRegistration = await activated(await navigator.serviceWorker.register(WORKER));
    const vapidKey = settings.pushProject.vapidKey || undefined;
    return getToken(getMessaging(providerApp()), { vapidKey, serviceWorkerRegistration });
  }

  messages(): Observable<PushMessage> {
    return fromEvent<MessageEvent<{ pushMessage?: PushMessage } | null>>(navigator.serviceWorker, 'message').pipe(
      map(({ data }) => data?.pushMessage),
      filter((message) => message !== undefined),
    );
  }

  async unregister(): Promise<void> {
    const registration = await navigator.serviceWorker.getRegistration(WORKER);
    await (await registration?.pushManager.getSubscription())?.unsubscribe();
  }
}

/** A worker can subscribe to pushes only once it is active. */
function activated(registration: ServiceWorkerRegistration): Promise<ServiceWorkerRegistration> {
  if (registration.active) return Promise.resolve(registration);
  const worker = (registration.installing ?? registration.waiting)!;
  return new Promise((resolve, reject) =>
    worker.addEventListener('statechange', () => {
      if (worker.state === 'activated') resolve(registration);
      if (worker.state === 'redundant') reject(new Error('The push worker could not be installed.'));
    }),
  );
}
