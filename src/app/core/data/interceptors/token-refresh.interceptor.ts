import { HttpErrorResponse, HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, concatMap, defer, Observable, skip, switchMap, takeUntil, throwError } from 'rxjs';
import { AuthService } from '../../auth/auth.service';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { isReading } from '../request-flags';
import { isApiAddress } from './addresses';

const NEEDS_NO_TOKEN = ['RefreshUserToken', 'DeleteRefreshToken'];
const SIGNS_IN = /\/Account\//;

/** Keeps the access token fresh: requests wait for the renewal and then go out with the new one. */
@Injectable({ providedIn: 'root' })
export class TokenRefreshInterceptor {
  private readonly auth = inject(AuthService);
  private readonly tokens = inject(AuthTempValues);

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    const needsNone = !isApiAddress(request.url) || NEEDS_NO_TOKEN.some((method) => request.url.includes(method));
    if (needsNone || request.headers.has('Authorization')) return next(request);
    return defer(() => {
      const refused = new HttpErrorResponse({ status: 401, url: request.url });
      // Where visitors may send it, too, it would go out in nobody's name.
      if (this.auth.isSessionOver && !isReading(request) && !SIGNS_IN.test(request.url)) return throwError(() => refused);
      if (this.tokens.tokenExpiresIn && this.auth.isTokenExpired()) return this.sendWithNewToken(request, next, refused);
      const sentWith = this.tokens.accessToken;
      return next(request).pipe(
        catchError((failure) => {
          if (!isTokenExpiredAnswer(failure)) return throwError(() => failure);
          // Renewed while this request was on its way.
          if (this.tokens.accessToken && this.tokens.accessToken !== sentWith) return next(request);
          return this.sendWithNewToken(request, next, failure);
        }),
      );
      // The next person's token must not go with it, nor its answer come to them.
    }).pipe(takeUntil(this.tokens.turn.pipe(skip(1))));
  }

  private sendWithNewToken(
    request: HttpRequest<unknown>,
    next: HttpHandlerFn,
    failure: HttpErrorResponse,
  ): Observable<HttpEvent<unknown>> {
    return this.auth.renewTokens().pipe(
      concatMap(async (token) => {
        if (token) return true;
        await this.auth.endSession();
        // Who is signed in may still be asked: the answer is then "nobody".
        return request.url.includes('GetUserStateVm');
      }),
      switchMap((maySend) => (maySend ? next(request) : throwError(() => failure))),
    );
  }
}

export function isTokenExpiredAnswer(failure: HttpErrorResponse): boolean {
  return failure.status === 401 && failure.headers.get('token-expired') === 'true';
}
