/*
 * Turns each report's question into a request and gives the answer back as an observable, or
 * starts a download. Reads sent as a query need `asQuery`, which makes the sort a string, while
 * posted filters keep it as an object. Most lists come out of a result record through the base
 * class; the archived members and the follow-ups arrive without one and pass through `bare`. The
 * exports return nothing, so a caller can't wait for them.
 */
import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { MemberRow } from '@app/people';
import type { ListFilter } from '@app/shared/list-page/list-page';
import { RateChartPoint } from '@app/shared/rate-report/rate-records';
import { GridDataSource, SelectionFilter, SortDescriptor } from '@app/shared/table/table-records';
import type {
  EventsRegistrationLogFilterDto,
  RegistrationLogItem,
  UserAccessLogDto,
  UserAccessLogsFilterDto,
} from '../logs/log-records';
import type {
  AreaCountItem,
  DeletedMemberVm,
  FamilyFilterDto,
  FamilyVm,
  HouseholdVm,
  MemberReportFilterDto,
  PeopleCountItem,
} from '../people/people-records';
import { FollowUpReportChoices, FollowUpReportFilter, NewMembersRateFilter } from './report.records';

type Rows<Row> = Observable<GridDataSource<Row>>;

/** For the methods that answer their data without a result record around it. */
const bare = <Data>(answer: Observable<unknown>) => answer as Observable<Data>;

/** In a query the order travels as JSON. */
const asQuery = (filter: ListFilter) => ({ ...filter, Sort: filter.Sort && JSON.stringify(filter.Sort) });

/** The client that the reports share. */
@Injectable({ providedIn: 'root' })
export class ReportService extends BaseApiService {
  constructor() {
    super('ReportService', 'Core/Report');
  }

  readNewMembersRate(filter: NewMembersRateFilter): Observable<RateChartPoint[]> {
    // The spread sends a copy, so the request doesn't hold the caller's own filter.
    return this.getResult('NewMembersRateRead', { ...filter }).pipe(asList());
  }

  listMembersCount(filter: ListFilter): Rows<PeopleCountItem> {
    // A sort of { Member: 'Ministry', ... } leaves as the text '{"Member":"Ministry",...}', and a
    // null sort stays null.
    return this.getResultData('ListMembersCount', asQuery(filter));
  }

  exportMembersCount(sort: SortDescriptor | null): void {
    // No page is sent, just the sort, so the page on screen has no say in the export. Null means
    // that no order was chosen.
    this.donwloadFile('ExportMembersCount', sort);
  }

  getGeographicalDistribution({ Page, PageSize }: ListFilter): Rows<AreaCountItem> {
    // Only the paging is taken from the filter; a sort or a search text in it has no effect on
    // this report.
    return this.getResultData('ListAreas', { Page, PageSize });
  }

  exportGeographicalDistributionAreasReport(): void {
    this.donwloadFile('ExportGeographicalDistributionAreas');
  }

  listMemberBirthday(filter: MemberReportFilterDto): Rows<MemberRow> {
    // Posted, so the filter goes as it is and the sort needs no `asQuery`.
    return this.postResultData('ListMemberBirthday', filter);
  }

  listMemberMarriage(filter: MemberReportFilterDto): Rows<MemberRow> {
    return this.postResultData('ListMemberMarriage', filter);
  }

  listArchivedMembers(filter: MemberReportFilterDto): Rows<MemberRow> {
    // `bare` changes the type and checks nothing, so a refusal comes through as if it were rows.
    // `PeopleListHost` therefore tests for `Data` before it takes the answer.
    return bare(this.getResult('ListArchivedMember', { ...filter }, WITHOUT_OVERLAY));
  }

  listDeletedMember(filter: MemberReportFilterDto): Rows<DeletedMemberVm> {
    return this.getResultData('ListDeletedMember', asQuery(filter));
  }

  /** `count` is the number that the user confirmed; the service restores nobody when the selection means another. */
  bulkRestoreDeletedMember({ selectAll, selectedOrExcludedIds }: SelectionFilter, count: number): Observable<JsonActionResult> {
    // The count travels in the address and the selection in the body. `SelectAll` has to go with
    // the ids, because the same list can hold either the chosen people or the excluded ones.
    return this.postResult(`BulkRestoreDeletedMember?count=${count}`, {
      SelectAll: selectAll,
      SelectedOrExcludedIds: selectedOrExcludedIds,
    });
  }

  listFamilies(filter: FamilyFilterDto): Rows<FamilyVm> {
    return this.postResultData('ListFamilies', filter);
  }

  exportFamilies(filter: FamilyFilterDto): void {
    // Takes the whole filter, paging included: a caller that wants every family in the file must
    // set the page and the page size to -1.
    this.donwloadFile('ExportFamilies', filter);
  }

  getListHouseHolds(filter: FamilyFilterDto): Rows<HouseholdVm> {
    return this.postResultData('ListHouseHolds', filter);
  }

  exportListHouseHolds(filter: FamilyFilterDto): void {
    // The same type of filter as the list above, so the criteria on screen can be passed on
    // unchanged.
    this.donwloadFile('ExportListHouseHolds', filter);
  }

  listUserAccessLogs(filter: UserAccessLogsFilterDto): Rows<UserAccessLogDto> {
    return this.postResultData('ListUserAccessLogs', filter);
  }

  exportUserAccessLogs(filter: UserAccessLogsFilterDto): void {
    this.donwloadFile('ExportUserAccessLogs', filter);
  }

  getRegistrationLogs(filter: EventsRegistrationLogFilterDto): Rows<RegistrationLogItem> {
    return this.postResultData('ListEventsRegistrationLogs', filter);
  }

  exportEventsRegistrationLogs(filter: EventsRegistrationLogFilterDto): void {
    this.donwloadFile('ExportEventsRegistrationLogs', filter);
  }

  /** The choices of the follow-up report's filter. */
  index(): Observable<FollowUpReportChoices> {
    // The empty object stands for no parameters; it is needed to reach the third argument, which
    // carries the flag.
    return this.getResultData('FollowUp', {}, WITHOUT_OVERLAY);
  }

  listFollowUps<Row>(filter: FollowUpReportFilter): Rows<Row> {
    // The caller names the type of the rows and nothing checks it at run time, so it has to agree
    // with what the service sends.
    return bare(this.postResult('ListFollowUps', filter, WITHOUT_OVERLAY));
  }

  exportFollowUPs(filter: FollowUpReportFilter): void {
    this.donwloadFile('ExportFollowUPs', filter);
  }
}
