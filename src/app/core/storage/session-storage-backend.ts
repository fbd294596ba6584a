import { WebStorageBackend } from './web-storage-backend';

export class SessionStorageBackend extends WebStorageBackend {
  protected get storage(): Storage {
    return sessionStorage;
  }
}
