import { inject, Injectable } from '@angular/core';
import { Observable, switchMap } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';

export interface LoginRequest {
  UserName: string;
  Password: string;
  RememberMe: boolean;
  /** The page that the person asked for, without its church service id. */
  ReturnUrl: string | null;
  ServiceId: string | null;
}

@Injectable({ providedIn: 'root' })
export class LoginService extends BaseApiService {
  private readonly auth = inject(AuthService);

  constructor() {
    super('LoginService', 'Account');
  }

  /** Answers once the tokens of a successful sign-in are saved. */
  login(login: LoginRequest): Observable<JsonActionResult> {
    return this.send(login).pipe(switchMap((result) => this.auth.processAfterLogin(result, login.RememberMe)));
  }

  /** The same over an open page, which the person goes on with. */
  loginAgain(login: LoginRequest): Observable<JsonActionResult> {
    return this.send(login).pipe(
      switchMap(async (result) => {
        if (result.Type === 'success') await this.auth.signInAgain(result, login.RememberMe);
        return result;
      }),
    );
  }

  private send(login: LoginRequest): Observable<JsonActionResult> {
    return this.postResult('Login', login, { displayBlockUI: false, displayNotification: false });
  }
}
