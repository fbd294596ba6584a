import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { AttendanceExportDto, ImportAttendanceSummaryDto, ImportEventDto } from './import-records';

@Injectable({ providedIn: 'root' })
export class ImportAttendanceService extends BaseApiService {
  constructor() {
    super('ImportAttendanceService', 'Meetings/ImportAttendance');
  }

  listAllEvents(): Observable<ImportEventDto[] | null> {
    return this.getResultData('ListAllEvents');
  }

  exportTemplate(body: AttendanceExportDto): void {
    this.donwloadFile('ExportTemplate', body);
  }

  getImportAttendanceSummary(): Observable<ImportAttendanceSummaryDto | null> {
    return this.getResultData('GetImportAttendanceSummary');
  }

  import(): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('ImportAttendance');
  }
}
