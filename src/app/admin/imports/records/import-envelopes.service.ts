import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { ImportEnvelopesSummaryDto } from './import-records';

@Injectable({ providedIn: 'root' })
export class ImportEnvelopesService extends BaseApiService {
  constructor() {
    super('ImportEnvelopesService', 'Core/ImportEnvelopes');
  }

  exportTemplate(): void {
    this.donwloadFile('ExportTemplate');
  }

  getImportEnvelopesSummary(): Observable<ImportEnvelopesSummaryDto | null> {
    return this.getResultData('GetImportEnvelopesSummary');
  }

  import(): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('ImportEnvelopes');
  }
}
