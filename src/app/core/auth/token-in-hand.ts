import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map, type Observable, of, switchMap } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';
import type { JsonActionResult } from '../data/json-action-result';
import { KeyValue } from '../data/key-value';
import type { SessionTokens } from './auth-temp-values';
import { parseTokenSet } from './token-set';
import type { UserStateVm } from './user-state-vm';

/** Asks with tokens that this device holds no longer, or not yet. A failure leads nowhere and is told to nobody. */
@Injectable({ providedIn: 'root' })
export class TokenInHand extends BaseApiService {
  private readonly http = inject(HttpClient);

  constructor() {
    super('TokenInHand', 'Account');
  }

  /** Tells the service that somebody has left. It listens only to a token that holds, so one at its end is renewed first. */
  signOut({ accessToken, refreshToken }: SessionTokens, isExpired: boolean, FcmToken: string): void {
    const held = { access_token: accessToken, refresh_token: refreshToken };
    const renewed = this.ask<string>('RefreshUserToken', accessToken, new KeyValue(refreshToken, accessToken)).pipe(
      map(({ ResultData }) => parseTokenSet(ResultData) ?? held),
    );
    (isExpired ? renewed : of(held))
      .pipe(switchMap((now) => this.ask('LogOff', now.access_token, { FcmToken, RefreshToken: now.refresh_token })))
      .subscribe({ error: (failure) => this.logError('signOut', failure) });
  }

  /** Whose token it is. */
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
