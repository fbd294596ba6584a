import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { KeyValue } from '@app/core/data/key-value';
import type { MemberRow } from '@app/people';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { EventAttendanceReport, EventReportFilter, GroupAttendanceStatistics } from '../records/reports';
import { asList } from './meetings-report.service';

type Labels = Observable<KeyValue<number, string>[] | null>;
type Counts = Observable<KeyValue<string, number>[] | null>;

const QUIETLY = { displayBlockUI: false };

@Injectable({ providedIn: 'root' })
export class EventBaseReportService extends BaseApiService {
  constructor() {
    super('EventBaseReportService', 'Meetings/EventReports');
  }

  getLastInstanceDateByEventId(eventId: number): Observable<string | null> {
    return this.getResultData('GetLastInstanceDateByEventId', { eventId }, QUIETLY);
  }

  listEventGroups(id: number): Labels {
    return this.getResultData('ListEventGroups', { id }, QUIETLY);
  }

  listAllRecurringEvents(): Labels {
    return this.getResultData('ListAllRecurringEvents', {}, QUIETLY);
  }

  getEventCards(eventId: number): Observable<DashboardCard[] | null> {
    return this.getResultData('GetEventCards', { eventId }, QUIETLY);
  }

  getAttendanceCounts(filter: EventReportFilter): Labels {
    return this.getResultData('GetEventAttendanceCounts', { ...filter }, QUIETLY);
  }

  getGenderAttendanceCounts(filter: EventReportFilter): Labels {
    return this.getResultData('GetGenderAttendanceCounts', { ...filter }, QUIETLY);
  }

  getAgeAttendanceCounts(filter: EventReportFilter): Counts {
    return this.getResultData('GetAgeAttendanceCounts', { ...filter }, QUIETLY);
  }

  getEventAttendanceReport(filter: EventReportFilter): Observable<EventAttendanceReport | null> {
    return this.postResultData('GetEventAttendanceReport', filter);
  }

  getGroupsAttendanceStatistics(filter: EventReportFilter): Observable<GroupAttendanceStatistics[]> {
    return this.postResult('GetGroupsAttendanceStatistics', filter, QUIETLY).pipe(asList());
  }

  getEventGenderAttendanceRates(filter: EventReportFilter): Observable<RateChartPoint[]> {
    return this.postFormFields('GetEventGenderAttendanceRates', { ...filter }, QUIETLY).pipe(asList());
  }

  getNumberOfAttendanceChart(filter: EventReportFilter): Counts {
    return this.postFormFields('GetNumberOfAttendanceChart', { ...filter }, QUIETLY).pipe(asList<KeyValue<string, number>>());
  }

  getScheduleAttendedMembers(filter: object): Observable<GridDataSource<MemberRow> | null> {
    return this.postResultData('GetScheduleAttendedMembers', filter);
  }

  export(filter: EventReportFilter): Subscription {
    return this.donwloadFile('ExportEventAttendance', filter);
  }
}
