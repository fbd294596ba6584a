import { inject, Injectable, Injector } from '@angular/core';
import { defer, EMPTY, type Observable } from 'rxjs';
import { hasLocalService } from '../settings/config-app';
import { settings } from '../settings/settings';
import type { RealtimeClient } from './realtime-client';

/** Gives the client of the database that keeps several devices in step. */
@Injectable({ providedIn: 'root' })
export class FbRealtimeDatabaseService {
  /** There once `init` has emitted. */
  client?: RealtimeClient;
  private readonly injector = inject(Injector);

  /** Loads the client's code and emits the client, if there is such a database; it may be called at any time and again. */
  init(): Observable<RealtimeClient> {
    if (!settings.pushProject.databaseURL && !hasLocalService()) return EMPTY;
    return defer(async () => {
      this.client = settings.pushProject.databaseURL
        ? this.injector.get((await import('./provider-realtime-client')).ProviderRealtimeClient)
        : this.injector.get((await import('./streamed-realtime-client')).StreamedRealtimeClient);
      return this.client;
    });
  }
}
