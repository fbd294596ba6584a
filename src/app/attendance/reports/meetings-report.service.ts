import { Injectable } from '@angular/core';
import { type Observable, type Subscription } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { KeyValue } from '@app/core/data/key-value';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { AttendanceReportRow, SessionReportRow } from '../records/reports';

@Injectable({ providedIn: 'root' })
export class MeetingsReportService extends BaseApiService {
  constructor() {
    super('MeetingsReportService', 'Meetings/Report');
  }

  listGroupsWithMeeting(): Observable<KeyValue<number, string>[]> {
    return this.getResult('ListGroupsWithMeeting', {}, { displayBlockUI: false }).pipe(asList());
  }

  readAttendanceDataReport(filter: object): Observable<GridDataSource<AttendanceReportRow> | null> {
    return this.getResultData('ReadAttendanceDataReport', { ...filter });
  }

  readAttendanceRate(filter: object): Observable<RateChartPoint[]> {
    return this.getResult('AttendanceRateRead', { ...filter }).pipe(asList());
  }

  getSessionsData(filter: object): Observable<GridDataSource<SessionReportRow> | null> {
    return this.getResultData('ListSessions', { ...filter });
  }

  exportSessionsReport(filter: object): Subscription {
    return this.donwloadFile('ExportSessions', filter);
  }
}
