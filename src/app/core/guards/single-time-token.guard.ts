import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate } from '@angular/router';
import { catchError, defaultIfEmpty, map, Observable, of, switchMap, tap } from 'rxjs';
import { AccountService } from '../api/account.service';
import { AuthService } from '../auth/auth.service';
import { parseTokenSet } from '../auth/token-set';
import { QueryStrings } from '../constants/addresses';
import { Connection } from '../data/connection';
import type { JsonActionResult } from '../data/json-action-result';
import { Globals } from '../state/globals';

/** Signs a user in who comes by a link with a token for one use. The page opens whatever becomes of the token. */
@Injectable({ providedIn: 'root' })
export class SingleTimeTokenGuard implements CanActivate {
  private readonly auth = inject(AuthService);
  private readonly account = inject(AccountService);
  private readonly globals = inject(Globals);
  private readonly connection = inject(Connection);
  /** A page whose address lacks the church service opens a second time with the same link. */
  private usedToken?: string;

  canActivate({ queryParamMap }: ActivatedRouteSnapshot): boolean | Observable<boolean> {
    const token = queryParamMap.get(QueryStrings.singleTimeToken)?.trim();
    if (!token || token === this.usedToken) return true;
    this.usedToken = token;
    return this.account.getUserToken(token).pipe(
      this.connection.untilReached(),
      switchMap((answer) => this.signIn(answer)),
      map(() => true),
      defaultIfEmpty(true),
      catchError(() => of(true)),
    );
  }

  private signIn({ Type, ResultData: Token }: JsonActionResult<string>): Observable<unknown> {
    const tokens = parseTokenSet(Token);
    if (Type !== 'success' || !tokens?.refresh_token || !(tokens.expires_in > 0)) return of(null);
    return this.auth.processAfterLogin({ Type, ResultData: { Token, ChurchServiceId: '' } }, true).pipe(
      tap(() => {
        // The link may be another person's than the one who was signed in.
        this.auth.userStateVMCache$ = null;
        this.globals.clear();
      }),
    );
  }
}
