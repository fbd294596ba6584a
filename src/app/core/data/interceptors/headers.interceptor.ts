import { HttpEvent, HttpHandlerFn, HttpHeaders, HttpRequest } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Observable, tap } from 'rxjs';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { Headers } from '../../constants/addresses';
import { Storages } from '../../constants/storage-keys';
import { appVersions, environment } from '../../settings/environment';
import { ShownView } from '../../state/shown-view';
import { LocalStoreManager } from '../../storage/local-store-manager';
import { isApiAddress, isOwnAddress, isTextsFile } from './addresses';
import { ChurchServicePath } from './church-service-path';

/** Tells the server who asks, from where and for which church service. */
@Injectable({ providedIn: 'root' })
export class HeadersInterceptor {
  private readonly tokens = inject(AuthTempValues);
  private readonly store = inject(LocalStoreManager);
  private readonly view = inject(ShownView);
  private readonly paths = inject(ChurchServicePath);
  private readonly document = inject(DOCUMENT);

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    // Another company's server refuses a request with headers that it doesn't know.
    if (!isOwnAddress(request.url)) return next(request);
    const churchServiceId = request.headers.get(Headers.churchserviceId);
    const url = this.paths.addServiceIdToUrl(request.url, churchServiceId);
    const headers = Object.entries(this.headersFor(url)).reduce(
      (all, [name, value]) => all.set(name, value),
      request.headers.delete(Headers.churchserviceId) as HttpHeaders,
    );
    return next(request.clone({ url, headers })).pipe(tap(() => this.hideOfflinePanel()));
  }

  private headersFor(url: string): Record<string, string> {
    const { accessToken } = this.tokens;
    return {
      'x-pn-lang': this.store.getLanguage() ?? '',
      [Headers.userMemberAccess]: String(this.view.is(Storages.userMemberAccessStatus)),
      'x-pn-app-version': appVersions.app,
      'x-pn-referer': this.document.referrer,
      [Headers.userManagerAccess]: String(this.view.is(Storages.userManagerAccessStatus)),
      ...(environment.isNative && {
        'x-pn-nativeapp': 'true',
        'x-pn-clientid': String(this.store.getData(Storages.PnClientIdKey) ?? ''),
      }),
      ...(accessToken && isApiAddress(url) && { Authorization: `Bearer ${accessToken}` }),
      // The service worker leaves the request to the network; it does keep the texts.
      ...(!isTextsFile(url) && { 'ngsw-bypass': 'true' }),
    };
  }

  private hideOfflinePanel(): void {
    const panel = this.document.querySelector<HTMLElement>('.offline-page');
    if (panel) panel.style.display = 'none';
  }
}
