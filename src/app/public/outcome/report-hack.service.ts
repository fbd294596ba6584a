import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';

@Injectable({ providedIn: 'root' })
export class ReportHackService extends BaseApiService {
  constructor() {
    super('ReportHackService', 'Account');
  }

  /** Both values come from the e-mailed link and mean something to the server only. */
  reportHack(c: string, e: string): Observable<JsonActionResult> {
    return this.changeByGet('ReportHack', { c, e }, { displayBlockUI: false });
  }
}
