/*
 * Posts the old password, the new one and the refresh token as one model and hands back the answer
 * as an observable. ChangePasswordComponent gives that to its ScreenRequests, which handles
 * success and field errors.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { ChangePasswordDto } from '../users/user-records';

@Injectable({ providedIn: 'root' })
export class ChangePasswordService extends BaseApiService {
  constructor() {
    super('ChangePasswordService', '');
  }

  changePassword(model: ChangePasswordDto): Observable<JsonActionResult> {
    return this.postResult(Actions.Account.ChangePassword.changePasswordUrl, model, { displayBlockUI: false });
  }
}
