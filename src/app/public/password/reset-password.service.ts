import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';

export interface ValidateUserTokenDto {
  UserId: number;
  Token: string;
}

export interface ResetPasswordDto {
  NewPassword: string;
  ConfirmNewPassword: string;
  UserId: string;
  PasswordResetToken: string;
}

@Injectable({ providedIn: 'root' })
export class ResetPasswordService extends BaseApiService {
  constructor() {
    super('ResetPasswordService', 'Account');
  }

  /** The payload tells whether this user's church demands a complex password. */
  validateUserToken(token: ValidateUserTokenDto): Observable<JsonActionResult<boolean | null>> {
    return this.postResult('ValidateUserToken', token, { displayBlockUI: false });
  }

  resetPassword(password: ResetPasswordDto): Observable<JsonActionResult> {
    return this.postResult('ResetPassword', password);
  }
}
