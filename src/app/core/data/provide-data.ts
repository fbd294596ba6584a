import { provideHttpClient, withXhr } from '@angular/common/http';
import { EnvironmentProviders, inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import { HttpDataServiceInitializer } from './http-data-service-initializer';

/** The way to the server: the HTTP client with its interceptors, and the service behind all API clients. */
export function provideDataLayer(): EnvironmentProviders {
  return makeEnvironmentProviders([
    // Only this backend tells how far an upload has come.
    provideHttpClient(withXhr()),
    provideEnvironmentInitializer(() => void inject(HttpDataServiceInitializer)),
  ]);
}
