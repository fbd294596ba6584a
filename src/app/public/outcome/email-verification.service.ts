import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';

@Injectable({ providedIn: 'root' })
export class EmailVerificationService extends BaseApiService {
  constructor() {
    super('EmailVerificationService', 'Account');
  }

  emailVerification(userId: number, code: string): Observable<JsonActionResult> {
    return this.changeByGet('ConfirmEmail', { userId, code });
  }
}
