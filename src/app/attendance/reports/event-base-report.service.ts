import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { MemberRow } from '@app/people';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { EventAttendanceReport, EventReportFilter, GroupAttendanceStatistics } from '../records/reports';

type Labels = Observable<KeyValue<number, string>[] | null>;
type Counts = Observable<KeyValue<string, number>[] | null>;

@Injectable({ providedIn: 'root' })
export class EventBaseReportService extends BaseApiService {
  constructor() {
    super('EventBaseReportService', 'Meetings/EventReports');
  }

  getLastInstanceDateByEventId(eventId: number): Observable<string | null> {
    return this.getResultData('GetLastInstanceDateByEventId', { eventId }, WITHOUT_OVERLAY);
  }

  listEventGroups(id: number): Labels {
    return this.getResultData('ListEventGroups', { id }, WITHOUT_OVERLAY);
  }

  listAllRecurringEvents(): Labels {
    return this.getResultData('ListAllRecurringEvents', {}, WITHOUT_OVERLAY);
  }

  getEventCards(eventId: number): Observable<DashboardCard[] | null> {
    return this.getResultData('GetEventCards', { eventId }, WITHOUT_OVERLAY);
  }

  getAttendanceCounts(filter: EventReportFilter): Labels {
    return this.getResultData('GetEventAttendanceCounts', { ...filter }, WITHOUT_OVERLAY);
  }

  getGenderAttendanceCounts(filter: EventReportFilter): Labels {
    return this.getResultData('GetGenderAttendanceCounts', { ...filter }, WITHOUT_OVERLAY);
  }

  getAgeAttendanceCounts(filter: EventReportFilter): Counts {
    return this.getResultData('GetAgeAttendanceCounts', { ...filter }, WITHOUT_OVERLAY);
  }

  getEventAttendanceReport(filter: EventReportFilter): Observable<EventAttendanceReport | null> {
    return this.postResultData('GetEventAttendanceReport', filter);
  }

  getGroupsAttendanceStatistics(filter: EventReportFilter): Observable<GroupAttendanceStatistics[]> {
    return this.postResult('GetGroupsAttendanceStatistics', filter, WITHOUT_OVERLAY).pipe(asList());
  }

  getEventGenderAttendanceRates(filter: EventReportFilter): Observable<RateChartPoint[]> {
    return this.postFormFields('GetEventGenderAttendanceRates', { ...filter }, WITHOUT_OVERLAY).pipe(asList());
  }

  getNumberOfAttendanceChart(filter: EventReportFilter): Counts {
    return this.postFormFields('GetNumberOfAttendanceChart', { ...filter }, WITHOUT_OVERLAY).pipe(
      asList<KeyValue<string, number>>(),
    );
  }

  getScheduleAttendedMembers(filter: object): Observable<GridDataSource<MemberRow> | null> {
    return this.postResultData('GetScheduleAttendedMembers', filter);
  }

  export(filter: EventReportFilter): Subscription {
    return this.donwloadFile('ExportEventAttendance', filter);
  }
}
