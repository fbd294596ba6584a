import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';

/** The explanation of a page or a field, as the server keeps it. */
export interface HelpItem {
  Title: string;
  /** HTML. */
  Description: string;
}

@Injectable({ providedIn: 'root' })
export class HelpService extends BaseApiService {
  constructor() {
    super('HelpService', 'Core/HelpItems');
  }

  getHelpMessage(code: string, lang?: string | null): Observable<JsonActionResult<HelpItem | null>> {
    return this.getResult('GetHelpItem', lang ? { code, lang } : { code }, { displayBlockUI: false });
  }
}
