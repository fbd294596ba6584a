import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { Observable } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class EmailVerificationService extends BaseApiService {
  constructor() {
    super('EmailVerificationService', 'Account');
  }

  emailVerification(userId: number, code: string): Observable<JsonActionResult> {
    return this.getResult('ConfirmEmail', { userId, code });
  }
}
