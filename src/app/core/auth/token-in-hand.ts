import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map, type Observable, of, switchMap } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';
import type { JsonActionResult } from '../data/json-action-result';
import { KeyValue } from '../data/key-value';
import type { SessionTokens } from './auth-temp-values';
import { parseTokenSet } from './token-set';
import type { UserStateVm } from './user-state-vm';

/**
 * Sends requests with given tokens, not with those of the session: after a sign-out, or before new tokens are taken over.
 * A failure shows no message and opens no page.
 */
@Injectable({ providedIn: 'root' })
export class TokenInHand extends BaseApiService {
  private readonly http = inject(HttpClient);

  constructor() {
    super('TokenInHand', 'Account');
  }

  /** Signs the tokens out at the service. It accepts only a valid access token, so an expired one is renewed first. */
  signOut({ accessToken, refreshToken }: SessionTokens, isExpired: boolean, FcmToken: string): void {
    const held = { access_token: accessToken, refresh_token: refreshToken };
    const renewed = this.ask<string>('RefreshUserToken', accessToken, new KeyValue(refreshToken, accessToken)).pipe(
      map(({ ResultData }) => parseTokenSet(ResultData) ?? held),
    );
    (isExpired ? renewed : of(held))
      .pipe(switchMap((now) => this.ask('LogOff', now.access_token, { FcmToken, RefreshToken: now.refresh_token })))
      .subscribe({ error: (failure) => this.logError('signOut', failure) });
  }

  /** Asks the service to whom an access token belongs. */
  stateOf(accessToken: string): Promise<UserStateVm | null> {
    return firstValueFrom(
      this.ask<UserStateVm>('GetUserStateVm?accessedUrl=&pnId=', accessToken).pipe(map((answer) => answer.ResultData)),
    );
  }

  private ask<Data>(method: string, token: string | null, body?: unknown): Observable<JsonActionResult<Data>> {
    const address = this.dataService.getServiceUrl(this.createRequest(method));
    const headers = new HttpHeaders({ Authorization: `Bearer ${token}` });
    return this.http.request<JsonActionResult<Data>>(body ? 'POST' : 'GET', address, { body, headers });
  }
}
