import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';
import type { JsonActionResult } from '../data/json-action-result';

/** The signed-in member's own profile. */
@Injectable({ providedIn: 'root' })
export class ProfileService extends BaseApiService {
  constructor() {
    super('ProfileService', 'Member/Profile');
  }

  /** Whether the profile lacks required data, and which custom fields. */
  haveMissingData(): Observable<any> {
    return this.getResultData('HaveMissingData', {}, { isUnasked: true });
  }

  changeMemberHomeChurch(data: unknown): Observable<JsonActionResult> {
    return this.postResult('ChangeMemberHomeChurch', data);
  }
}
