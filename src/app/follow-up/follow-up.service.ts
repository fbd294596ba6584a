import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';

@Injectable({ providedIn: 'root' })
export class FollowUpService extends BaseApiService {
  constructor() {
    super('FollowUpService', 'Core/FollowUp');
  }

  updateIsDone(followUpId: number): Observable<JsonActionResult> {
    return this.postResult(`UpdateIsDone/${followUpId}`, null, { displayBlockUI: false });
  }
}
