import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { MemberFilterDto } from '../advanced-search/member-filter-dto';
import type { MemberRow } from './members-grid';

const { Member, Report } = Actions.Core;

export interface MembersPageVm {
  GroupsList: KeyValue<number, string>[];
  /** How many people the list holds when nothing is filtered. */
  CountOfMembers: number;
  /** People can be taken over from other church services of the account. */
  CanSeeAddExistingPeopleOption: boolean;
}

/** What a saved search is sent as. */
export interface SavedSearchDto {
  Name: string;
  Parameters: MemberFilterDto;
}

/** The people page's own calls. */
@Injectable({ providedIn: 'root' })
export class MemberIndexService extends BaseApiService {
  constructor() {
    super('MemberIndexService', '');
  }

  initMembersPage(): Observable<MembersPageVm | null> {
    return this.getResultData(Member.initMembersPageUrl, {}, WITHOUT_OVERLAY);
  }

  /** The plain list, without a result record. */
  listMembers(filter: object): Observable<GridDataSource<MemberRow>> {
    return this.postResult(Member.listMemberUrl, filter) as Observable<unknown> as Observable<GridDataSource<MemberRow>>;
  }

  listMinistriesWithAll(): Observable<KeyValue<number, string>[]> {
    return this.getResultData(Member.listMinistries, {}, WITHOUT_OVERLAY);
  }

  getFilterById(Id: number): Observable<MemberFilterDto | null> {
    return this.getResultData(Member.getAdvancedFilterByIdUrl, { Id }, WITHOUT_OVERLAY);
  }

  /** Answers the id of the new saved search. */
  saveChurchServiceReport(report: SavedSearchDto): Observable<JsonActionResult<number>> {
    return this.postResult(Report.saveChurchServiceReport, report, WITHOUT_OVERLAY);
  }

  /** Answers whether it is deleted. */
  deleteCustomReport(id: number): Observable<JsonActionResult<boolean>> {
    return this.postResult(`${Report.deleteCustomReportUrl}?id=${id}`, null);
  }
}
