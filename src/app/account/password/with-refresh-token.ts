import { catchError, defer, type Observable, of, switchMap } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { AuthTempValues } from '@app/core/auth/auth-temp-values';
import { appInjector } from '@app/core/base/app-injector';

/** For a request that carries the refresh token: a renewal that is due comes first, as it spends that token. */
export function withRefreshToken<Answer>(send: (refreshToken: string) => Observable<Answer>): Observable<Answer> {
  const auth = appInjector.get(AuthService);
  return defer(() => auth.isTokenExpiredAsync()).pipe(
    switchMap((isExpired) => (isExpired ? auth.renewTokens() : of(null))),
    catchError(() => of(null)),
    switchMap(() => send(appInjector.get(AuthTempValues).refreshToken ?? '')),
  );
}
