/*
 * Sends the sign-up form's requests and types what goes out and comes back. Signing up chains the
 * login step to the answer, while adding a ministry is a plain post.
 */
import { inject, Injectable } from '@angular/core';
import { concatMap, map, Observable } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { SILENT } from '@app/core/data/request-flags';

export interface RegisterFormDto {
  CountryId: number;
  FirstName: string;
  SecondName: string;
  LoginUserEmail: string;
  LoginUserPassword: string;
  /** The church's name. */
  MeetingName: string;
  Mobile: string;
  /** The church service that sent the visitor here. */
  ReferralChurchServiceId: string | null;
  UseCurrentServiceInfo: boolean;
  /** 0 for no answer. */
  HowHearAboutUs: number;
}

/**
 * `Key` is the number that the form stores as `CountryId`.
 */
export interface SignUpCountry {
  Key: number;
  Value: string;
  IsDefault: boolean;
}

@Injectable({ providedIn: 'root' })
export class RegisterFormService extends BaseApiService {
  private readonly auth = inject(AuthService);

  constructor() {
    super('RegisterFormService', 'Account');
  }

  /**
   * The form reads null as an empty country list.
   */
  initRegistrationPage(): Observable<{ AllCountriesWithDefaultselected: SignUpCountry[] } | null> {
    return this.getResultData('InitRegistrationPage');
  }

  /** The new user is signed in by the time the answer is handed on. */
  signUp(body: RegisterFormDto): Observable<JsonActionResult<{ ChurchServiceId: string; Token: string }>> {
    // `concatMap` holds the answer until `processAfterLogin` emits, and the inner `map` puts the
    // original answer back in place of its result. A refused answer takes the same way, so the
    // caller still has to check acceptance.
    return this.postResult<{ ChurchServiceId: string; Token: string }>('Register', body, SILENT).pipe(
      concatMap((answer) => this.auth.processAfterLogin(answer, true).pipe(map(() => answer))),
    );
  }

  /**
   * No login step follows, as the caller is signed in already.
   */
  addChurchServiceToUser(body: RegisterFormDto): Observable<JsonActionResult> {
    return this.postResult('AddChurchServiceToUser', body, SILENT);
  }
}
