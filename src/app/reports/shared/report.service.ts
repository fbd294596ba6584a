import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { RateChartPoint } from '@app/shared/rate-report/rate-records';
import { GridDataSource, PaginationFilter, SelectionFilter } from '@app/shared/table/table-records';
import { FollowUpReportChoices, FollowUpReportFilter, NewMembersRateFilter } from './report.records';

const WITHOUT_OVERLAY = { displayBlockUI: false };

type Rows<Row> = Observable<GridDataSource<Row>>;

/** For the methods that answer their data without a result record around it. */
const bare = <Data>(answer: Observable<unknown>) => answer as Observable<Data>;

/** The client that most reports share. Each page names the record of its rows. */
@Injectable({ providedIn: 'root' })
export class ReportService extends BaseApiService {
  constructor() {
    super('ReportService', 'Core/Report');
  }

  readNewMembersRate(filter: NewMembersRateFilter): Observable<RateChartPoint[]> {
    return bare(this.getResult('NewMembersRateRead', { ...filter }));
  }

  listMemberBirthday<Row>(filter: PaginationFilter): Rows<Row> {
    return this.postResultData('ListMemberBirthday', filter);
  }

  listMemberMarriage<Row>(filter: PaginationFilter): Rows<Row> {
    return this.postResultData('ListMemberMarriage', filter);
  }

  listArchivedMembers<Row>(filter: PaginationFilter): Rows<Row> {
    return bare(this.getResult('ListArchivedMember', { ...filter }, WITHOUT_OVERLAY));
  }

  listDeletedMember<Row>(filter: PaginationFilter): Rows<Row> {
    return this.getResultData('ListDeletedMember', { ...filter });
  }

  bulkRestoreDeletedMember({ selectAll, selectedOrExcludedIds }: SelectionFilter): Observable<JsonActionResult> {
    return this.postResult('BulkRestoreDeletedMember', { SelectAll: selectAll, SelectedOrExcludedIds: selectedOrExcludedIds });
  }

  listFamilies<Row>(filter: PaginationFilter): Rows<Row> {
    return this.postResultData('ListFamilies', filter);
  }

  exportFamilies(filter: PaginationFilter): void {
    this.donwloadFile('ExportFamilies', filter);
  }

  getListHouseHolds<Row>(filter: PaginationFilter): Rows<Row> {
    return this.postResultData('ListHouseHolds', filter);
  }

  exportListHouseHolds(filter: PaginationFilter): void {
    this.donwloadFile('ExportListHouseHolds', filter);
  }

  listUserAccessLogs<Row>(filter: PaginationFilter): Rows<Row> {
    return this.postResultData('ListUserAccessLogs', filter);
  }

  exportUserAccessLogs(filter: PaginationFilter): void {
    this.donwloadFile('ExportUserAccessLogs', filter);
  }

  getRegistrationLogs<Row>(filter: PaginationFilter): Rows<Row> {
    return this.postResultData('ListEventsRegistrationLogs', filter);
  }

  exportEventsRegistrationLogs(filter: PaginationFilter): void {
    this.donwloadFile('ExportEventsRegistrationLogs', filter);
  }

  /** The choices of the follow-up report's filter. */
  index(): Observable<FollowUpReportChoices> {
    return this.getResultData('FollowUp', {}, WITHOUT_OVERLAY);
  }

  listFollowUps<Row>(filter: FollowUpReportFilter): Rows<Row> {
    return bare(this.postResult('ListFollowUps', filter, WITHOUT_OVERLAY));
  }

  exportFollowUPs(filter: FollowUpReportFilter): void {
    this.donwloadFile('ExportFollowUPs', filter);
  }
}
