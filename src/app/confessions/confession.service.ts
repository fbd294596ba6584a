import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { ConfessionsFilterDto, ConfessionsListDto } from './records/confession-records';

/** The register of confessions. */
@Injectable({ providedIn: 'root' })
export class ConfessionService extends BaseApiService {
  constructor() {
    super('ConfessionService', 'Confessions/Confession');
  }

  listConfessions(filter: ConfessionsFilterDto): Observable<ConfessionsListDto | null> {
    return this.getResultData('List', { ...filter });
  }

  deleteConfession(id: number): Observable<JsonActionResult> {
    return this.changeByGet('Delete', { id });
  }

  exportConfession(filter: ConfessionsFilterDto): void {
    this.donwloadFile('Export', filter);
  }
}
