import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { Attachment } from '@app/shared/attachments/attachment';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { AdvancedSearchVm } from '../advanced-search/advanced-search-vm';
import type { MembersGridVm } from '../list/members-grid';
import type {
  ChangeHomeChurchRequest,
  HomeChurchChangeItem,
  HomeChurchHistoryFilterDto,
  HomeChurchHistoryLogDto,
} from './home-church';
import type { FamilyMemberItem } from './member-model';
import type { SimilarMemberItem } from './similar-member-item';

type Choices = KeyValue<number, string>[];

/** People: their lists, look-ups, files and home churches. */
@Injectable({ providedIn: 'root' })
export class MemberService extends BaseApiService {
  constructor() {
    super('MemberService', Actions.Core.Member.controllerName);
  }

  createUpdateAccountUsingSsn(dto: unknown): Observable<JsonActionResult> {
    return this.postResult('CreateUpdateAccountUsingSsn', dto);
  }

  initMembersGrid(includeGroups = false): Observable<MembersGridVm> {
    return this.getResultData('InitMembersGrid', includeGroups ? { includeGroups } : {}, WITHOUT_OVERLAY);
  }

  deleteMember(id: number): Observable<JsonActionResult> {
    return this.changeByGet(`Delete/${id}`);
  }

  removeMember(id: number): Observable<JsonActionResult> {
    return this.changeByGet(`Remove/${id}`);
  }

  listGroups(): Observable<Choices> {
    return this.getResultData('ListGroups', {}, WITHOUT_OVERLAY).pipe(asList());
  }

  /** What comes back depends on the filter's `OperationType`; a plain list comes without a result record. */
  listMembers<Answer = JsonActionResult>(filter: object): Observable<Answer> {
    return this.postResult('ListMembers', filter) as Observable<Answer>;
  }

  listSpritualExcercisesForMember<List>(params: Record<string, unknown>): Observable<List | null> {
    return this.getResultData('ListSpritualExcercisesForMember', params);
  }

  loadAdvancedSearchLists(excludeSavedFilters = false): Observable<AdvancedSearchVm> {
    return this.getResultData('LoadAdvancedSearchLists', { excludeSavedFilters }, WITHOUT_OVERLAY);
  }

  listGroupsWithAll(): Observable<Choices> {
    return this.getResultData('ListGroupsWithAll', {}, WITHOUT_OVERLAY).pipe(asList());
  }

  donwloadFileById(attachment: Attachment): Subscription {
    return this.donwloadFile('GetFile', attachment);
  }

  getFile(attachment: Attachment): Observable<DownloadedFile | null> {
    return this.dataService.getFile(this.createPostRequest('GetFile', attachment));
  }

  listMemberByName(searchName: string, excludedMemberId: number): Observable<SimilarMemberItem[]> {
    return this.lookUp('ListMembersByName', { searchName, excludedMemberId });
  }

  listMemberByEmail(searchEmail: string, excludedMemberId: number): Observable<SimilarMemberItem[]> {
    return this.lookUp('ListMembersByEmail', { searchEmail, excludedMemberId });
  }

  listMemberByMobile(mobileNumber: string, excludedMemberId: number): Observable<SimilarMemberItem[]> {
    return this.lookUp('ListMembersByMobile', { mobileNumber, excludedMemberId });
  }

  listMembersBySSN(ssn: string, excludedMemberId: number): Observable<SimilarMemberItem[]> {
    return this.lookUp('ListMembersBySSN', { ssn, excludedMemberId });
  }

  /** `mId` is the person already chosen, who is listed whatever the text. */
  listLightMembers(text: string | null | undefined, mId = 0): Observable<Choices> {
    return this.lookUp('ListLightMembers', { text: text ?? '', mId });
  }

  getMemberFamily(memberId: number): Observable<FamilyMemberItem[]> {
    return this.getResultData('GetMemberFamily', { memberId }, WITHOUT_OVERLAY).pipe(asList());
  }

  getMemberAvailableHomeChurches(memberId: number): Observable<Choices> {
    return this.getResultData('GetMemberAvailableHomeChurches', { memberId }, WITHOUT_OVERLAY).pipe(asList());
  }

  changeMemberHomeChurch(dto: ChangeHomeChurchRequest): Observable<JsonActionResult> {
    return this.postResult('ChangeMemberHomeChurch', dto);
  }

  getMemberHomeChurchHistory(memberId: number): Observable<HomeChurchChangeItem[]> {
    return this.getResultData('GetMemberHomeChurchHistory', { memberId }, WITHOUT_OVERLAY).pipe(asList());
  }

  getHomeChurchHistoryReport(filter: HomeChurchHistoryFilterDto): Observable<GridDataSource<HomeChurchHistoryLogDto>> {
    return this.getResultData('GetHomeChurchHistoryReport', { ...filter }, WITHOUT_OVERLAY);
  }

  /** These methods answer the plain list. */
  private lookUp<Item>(methodName: string, params: Record<string, unknown>): Observable<Item[]> {
    return this.getResult(methodName, params, WITHOUT_OVERLAY).pipe(asList());
  }
}
