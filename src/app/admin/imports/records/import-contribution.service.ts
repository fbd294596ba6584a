import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { ImportContributionsSummaryDto } from './import-records';

@Injectable({ providedIn: 'root' })
export class ImportContributionService extends BaseApiService {
  constructor() {
    super('ImportContributionService', 'Core/ImportContribution');
  }

  exportTemplate(): void {
    this.donwloadFile('ExportTemplate');
  }

  getImportContributionsSummary(): Observable<ImportContributionsSummaryDto | null> {
    return this.getResultData('GetImportContributionsSummary');
  }

  import(): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('ImportContributions');
  }
}
