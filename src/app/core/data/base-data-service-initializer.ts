import { BaseObject } from '../base/base-object';
import { ConnectionMode } from '../enums/enums';
import { ConnectionSettings } from './connection-settings';
import type { DataServiceFactory } from './data-service-factory';

export class BaseDataServiceInitializer extends BaseObject {
  initializeService(factory: DataServiceFactory, mode: ConnectionMode, jsonFileUrl = ''): void {
    if (mode === ConnectionMode.MockMode) ConnectionSettings.Instance.setMockMode(factory, jsonFileUrl);
    else ConnectionSettings.Instance.setServerMode(factory);
    this.logSuccess('initializeService');
  }
}
