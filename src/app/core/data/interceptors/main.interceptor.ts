/*
 * Surrounds a request with what the user sees of it: an overlay held by a counter that all
 * blocking requests share, one more try for a failed read, and the message of the answer. The
 * counter rises when a request comes in and falls when its stream ends. Address and content type
 * are settled once, before the first try, so the repetition sends the same request.
 */
import { HttpErrorResponse, HttpEvent, HttpHandlerFn, HttpParams, HttpRequest, HttpResponse } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { finalize, Observable, retry, tap, throwError, timer } from 'rxjs';
import { VersionCheckService } from '../../update/version-check.service';
import { NotificationsUtility } from '../../utilities/notifications.utility';
import type { JsonActionResult } from '../json-action-result';
import { isReading, requestFlags } from '../request-flags';
import { isOwnAddress } from './addresses';
import { isTokenExpiredAnswer } from './token-refresh.interceptor';

const WAIT_BEFORE_REPEAT = 1000;

/** Covers the screen while a request runs, repeats a failed reading once, and shows the answer's message. */
@Injectable({ providedIn: 'root' })
export class MainInterceptor {
  private readonly notifications = inject(NotificationsUtility);
  private readonly injector = inject(Injector);
  private pendingRequests = 0;

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    const isBlocking = request.context.get(requestFlags.displayBlockUI);
    if (isBlocking) {
      this.pendingRequests++;
      this.notifications.blockUI();
    }
    return next(prepared(request)).pipe(
      retry({
        count: 1,
        // An error from `delay` ends the retrying and reaches the caller at once. An expired token
        // isn't waited out here, since only a renewal helps.
        delay: (failure) => (mayRepeat(request, failure) ? timer(WAIT_BEFORE_REPEAT) : throwError(() => failure)),
      }),
      tap((event) => event instanceof HttpResponse && this.showResult(event.body as JsonActionResult | null, request)),
      finalize(() => {
        // `finalize` also runs when the caller unsubscribes; without that, a request given up
        // would leave the page covered.
        if (isBlocking && --this.pendingRequests === 0) this.notifications.unblockUI();
      }),
    );
  }

  get isSomebodyWaiting(): boolean {
    return this.pendingRequests > 0;
  }

  private showResult(result: JsonActionResult | null, request: HttpRequest<unknown>): void {
    // A body that isn't a record of the service, such as null or a file of texts, has no message
    // to show.
    if (typeof result?.Type !== 'string') return;
    if (request.context.get(requestFlags.displayNotification)) {
      this.notifications.showNotification(result, this.injector.get(Router), false);
    }
    if (result.Type === 'error') this.injector.get(VersionCheckService).checkForUpdate();
  }
}

function prepared(request: HttpRequest<unknown>): HttpRequest<unknown> {
  // A JSON type set here would displace the form type that Angular derives from `HttpParams`, or
  // the multipart boundary that the browser writes for an upload.
  const hasOwnType = request.headers.has('content-type-bypass') || request.body instanceof HttpParams;
  const isJson = isOwnAddress(request.url) && !hasOwnType;
  return request.clone({
    url: /^(\/|https?:\/\/)/.test(request.url) ? request.url : `/${request.url}`,
    ...(isJson && { setHeaders: { 'Content-Type': 'application/json' } }),
  });
}

/** A change may have arrived although its answer didn't: sent again it could count twice. */
function mayRepeat(request: HttpRequest<unknown>, failure: HttpErrorResponse): boolean {
  return isReading(request) && !isTokenExpiredAnswer(failure);
}
