/*
 * Rewrites a request to the own server on its way out: the address gets its church service first,
 * and the headers are then built for that final address. Requests to foreign servers pass
 * untouched. Token, language and shown view are read at the moment the request passes, so one that
 * passes again later carries the token of that later moment.
 */
import { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Observable, tap } from 'rxjs';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { Headers } from '../../constants/addresses';
import { Storages } from '../../constants/storage-keys';
import { environment } from '../../settings/environment';
import { ShownView } from '../../state/shown-view';
import { LocalStoreManager } from '../../storage/local-store-manager';
import { Connection } from '../connection';
import { isApiAddress, isOwnAddress } from './addresses';
import { ChurchServicePath } from './church-service-path';
import { ownHeaders } from './own-headers';

/** Tells the server who asks, from where and for which church service. */
@Injectable({ providedIn: 'root' })
export class HeadersInterceptor {
  private readonly tokens = inject(AuthTempValues);
  private readonly store = inject(LocalStoreManager);
  private readonly view = inject(ShownView);
  private readonly paths = inject(ChurchServicePath);
  private readonly document = inject(DOCUMENT);
  private readonly connection = inject(Connection);

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    // Another company's server refuses a request with headers that it doesn't know.
    if (!isOwnAddress(request.url)) return next(request);
    const churchServiceId = request.headers.get(Headers.churchserviceId);
    const url = this.paths.addServiceIdToUrl(request.url, churchServiceId);
    const own = request.headers.get('Authorization');
    // The header only brings the caller's id as far as the address; the server isn't sent it.
    const headers = request.headers.delete(Headers.churchserviceId);
    // Spread last, the caller's own `Authorization` wins over the stored token; when there is
    // none, `own` is null and adds nothing.
    const setHeaders = { ...this.headersFor(url), ...(own && { Authorization: own }) };
    return next(request.clone({ url, headers, setHeaders })).pipe(tap(() => this.connection.hidePanel()));
  }

  private headersFor(url: string): Record<string, string> {
    // Own isn't the same as API: `app/translate/app.en.json` gets the language header but no
    // token.
    const { accessToken } = this.tokens;
    return {
      ...ownHeaders({
        language: this.store.getLanguage(),
        isMemberView: this.view.is(Storages.userMemberAccessStatus),
        isManagerView: this.view.is(Storages.userManagerAccessStatus),
        referrer: this.document.referrer,
        isForTexts: url.includes('app/translate/app'),
      }),
      ...(environment.isNative && {
        'x-pn-nativeapp': 'true',
        'x-pn-clientid': String(this.store.getData(Storages.PnClientIdKey) ?? ''),
      }),
      ...(accessToken && isApiAddress(url) && { Authorization: `Bearer ${accessToken}` }),
    };
  }
}
