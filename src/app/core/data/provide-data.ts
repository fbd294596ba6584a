import { HttpInterceptorFn, provideHttpClient, withInterceptors, withXhr } from '@angular/common/http';
import { EnvironmentProviders, inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import { BackgroundInterceptor } from './background/background.interceptor';
import { HttpDataServiceInitializer } from './http-data-service-initializer';
import { HeadersInterceptor } from './interceptors/headers.interceptor';
import { MainInterceptor } from './interceptors/main.interceptor';
import { atNetwork } from './interceptors/network.interceptor';
import { TokenRefreshInterceptor } from './interceptors/token-refresh.interceptor';
import { countRequests } from './request-activity';
import { RequestMarks } from './request-marks';

/** The first sees a request first and its answer last. Each is built when the first request needs it. */
const CHAIN: HttpInterceptorFn[] = [
  countRequests,
  (request, next) => inject(TokenRefreshInterceptor).intercept(request, next),
  (request, next) => inject(HeadersInterceptor).intercept(request, next),
  (request, next) => inject(MainInterceptor).intercept(request, next),
  (request, next) => inject(RequestMarks).intercept(request, next),
  (request, next) => inject(BackgroundInterceptor).intercept(request, next),
  atNetwork,
];

/** The way to the server: the HTTP client with its interceptors, and the service behind all API clients. */
export function provideDataLayer(): EnvironmentProviders {
  return makeEnvironmentProviders([
    // Only this backend tells how far an upload has come.
    provideHttpClient(withXhr(), withInterceptors(CHAIN)),
    provideEnvironmentInitializer(() => void inject(HttpDataServiceInitializer)),
  ]);
}
