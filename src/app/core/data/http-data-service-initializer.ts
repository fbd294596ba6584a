import { inject, Injectable } from '@angular/core';
import { ConnectionMode } from '../enums/enums';
import { environment } from '../settings/environment';
import { BaseDataServiceInitializer } from './base-data-service-initializer';
import { DataServiceFactory } from './data-service-factory';

/** Built before any API client: these take the data service from the connection settings. */
@Injectable({ providedIn: 'root' })
export class HttpDataServiceInitializer extends BaseDataServiceInitializer {
  constructor() {
    super('HttpDataServiceInitializer');
    this.initializeService(inject(DataServiceFactory), ConnectionMode.ServerMode);
  }

  get serverUrl(): string {
    return environment.serverUrl;
  }
}
