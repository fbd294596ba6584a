import { ConnectionMode } from '../enums/enums';
import { environment } from '../settings/environment';
import type { DataServiceFactory } from './data-service-factory';

/** Ties the API clients to the data service and to the address they talk to. */
export class ConnectionSettings {
  private static instance?: ConnectionSettings;

  static get Instance(): ConnectionSettings {
    return (this.instance ??= new ConnectionSettings());
  }

  Factory!: DataServiceFactory;
  ConnectionMode = ConnectionMode.Undefined;
  /** In the mock mode the path that takes the place of a request's base path. */
  JsonFileUrl = '';

  get ServerUrl(): string {
    return environment.serverUrl;
  }

  setServerMode(factory: DataServiceFactory): void {
    this.setMode(factory, ConnectionMode.ServerMode, '');
  }

  setMockMode(factory: DataServiceFactory, jsonFileUrl: string): void {
    this.setMode(factory, ConnectionMode.MockMode, jsonFileUrl);
  }

  setMode(factory: DataServiceFactory, mode: ConnectionMode, jsonFileUrl: string): void {
    this.Factory = factory;
    this.ConnectionMode = mode;
    this.JsonFileUrl = jsonFileUrl;
  }
}
