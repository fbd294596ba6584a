import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';

@Injectable({ providedIn: 'root' })
export class ForgetPasswordService extends BaseApiService {
  constructor() {
    super('ForgetPasswordService', 'Account');
  }

  /** Has the server send a link to the account's e-mail address. */
  requestNewPassword(username: string): Observable<JsonActionResult> {
    return this.postResult('ForgetPassword', { Username: username });
  }
}
