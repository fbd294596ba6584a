import type { DestroyRef } from '@angular/core';
import { inject } from '@angular/core';
import type { Subscription } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { BulkOperationType, GroupSearchType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { SpellingUtility } from '@app/core/utilities/spelling.utility';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { GroupsOperationType } from '../groups/groups-operation-type';
import { MemberService } from '../records/member.service';
import type { MemberIndexComponent } from './member-index.component';
import { MemberIndexService } from './member-index.service';
import { hasSameCriteria, type MemberListFilter } from './member-index-criteria';
import type { MemberIndexModel } from './member-index-model';
import { memberMatcher } from './member-matches';
import type { MemberRow, MemberRowUpdate } from './members-grid';
import type { MembersGridFilter } from './members-grid-filter';

/** In a list of at most so many people the page itself searches. */
const MOST_SEARCHED_HERE = 500;

const forBulkActions = (filter: MemberListFilter, groupId: number): MemberListFilter => ({
  ...filter,
  ...(groupId && { GroupIdToIncludeLeaders: groupId }),
});

/** The logic of the people page: which people it lists, from the server or from the list that it holds. */
export class MemberIndexManager extends BaseViewManager<MemberIndexComponent> {
  private readonly service = inject(MemberIndexService);
  private readonly members = inject(MemberService);
  private readonly globals = inject(Globals);
  private reading?: Subscription;
  private readonly requests: ScreenRequests;
  private readonly spellingUtility = new SpellingUtility();

  constructor(view: MemberIndexComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
  }

  initModel(filterDto: MemberListFilter, groupId: number): MemberIndexModel {
    return {
      filterDto,
      searchText: '',
      isAdvancedSearchControlOpened: false,
      isAdvancedSearchListsLoaded: false,
      advancedSearchVm: { SavedFilters: [] },
      selectedFilterId: 0,
      churchServiceGroups: [],
      countOfMembers: 0,
      CanSeeAddExistingPeopleOption: false,
      isClientSideFilter: false,
      logFilterEnabled: false,
      bulkActionsFilter: forBulkActions(filterDto, groupId),
      totalMembers: groupId ? null : this.globals.CurrentMembersCount,
      groupId,
      hasSelectedMembers: false,
      extraCustomMenuActions: [
        { actionName: 'inviteBySSN', textKey: 'member.inviteMemberAccess', isVisible: (row) => !!row.ShowSsnMemberAccess },
        { actionName: 'removeFromGroup', textKey: 'member.removeMemberFromGroup', isVisible: () => groupId > 0 },
      ],
    };
  }

  initMembersPage(): Subscription {
    return this.requests.load(this.service.initMembersPage(), (page) => {
      // A refusal has been told.
      if (!page) return;
      const { GroupsList, CountOfMembers, CanSeeAddExistingPeopleOption } = page;
      Object.assign(this.view.model, {
        churchServiceGroups: GroupsList,
        countOfMembers: CountOfMembers,
        CanSeeAddExistingPeopleOption,
      });
    });
  }

  /** The held rows are everybody, so a search needs no request. */
  get isEverybodyHeld(): boolean {
    const { membersDataSource: held, countOfMembers } = this.view.model;
    const isReading = !!this.reading && !this.reading.closed;
    if (this.view.isSearchOpen || isReading || !held) return false;
    return countOfMembers <= MOST_SEARCHED_HERE && held.Total === countOfMembers && held.Data?.length === held.Total;
  }

  refreshMembers(paging: MembersGridFilter): void {
    const { model } = this.view;
    const request = this.requestOf(paging);
    if (model.isClientSideFilter) this.searchHeldList(request);
    else this.readList(request);
    model.isClientSideFilter = false;
  }

  stopReading(): void {
    this.reading?.unsubscribe();
  }

  /** What the page lists by now. */
  getFilterDto(): MemberListFilter {
    const { model, search, isSearchOpen } = this.view;
    const { groupId, filterDto, searchText: SearchText, logFilterEnabled: LogFilterEnabled } = model;
    return {
      ...(search?.getMemberFilterDto() ?? filterDto),
      // Whatever the search says, a group's page never reaches beyond the group.
      ...(groupId && { Groups: [groupId], GroupSearchType: GroupSearchType.In }),
      SearchText,
      LogFilterEnabled,
      IsAdvancedSearch: isSearchOpen || !!groupId || !!filterDto.IsReportSearch,
    };
  }

  loadAdvancedSearchLists(): void {
    const { model } = this.view;
    if (model.isAdvancedSearchListsLoaded) return;
    model.isAdvancedSearchListsLoaded = true;
    this.requests.load(this.members.loadAdvancedSearchLists(), (lists) => {
      const SavedFilters = [...model.advancedSearchVm.SavedFilters, ...(lists.SavedFilters ?? [])];
      model.advancedSearchVm = { ...lists, SavedFilters };
    });
  }

  refreshMinistries(): void {
    const { model } = this.view;
    if (!model.advancedSearchVm.MinistriesList) return;
    this.requests.load(
      this.service.listMinistriesWithAll(),
      (MinistriesList) => (model.advancedSearchVm = { ...model.advancedSearchVm, MinistriesList }),
    );
  }

  updateMemberRow({ tableData, updatedMember, updatedDataCallBack }: MemberRowUpdate): void {
    const { PhotoPath, FullName, Mobile, Email } = updatedMember;
    // The next search in the held list goes by the new name, too.
    const shown = { PhotoPath, FullName, Mobile, Email, CleanedFullName: this.spellingUtility.sentenceCorrector(FullName) };
    const rows = [tableData, this.view.model.membersDataSource?.Data ?? []].map((list) =>
      list.find(({ Id }) => Id === updatedMember.Id),
    );
    for (const row of rows) if (row) Object.assign(row, shown);
    if (rows[0]) updatedDataCallBack(tableData);
  }

  /** The next search in the held list must not find the person any more. */
  forgetMember(id: number | string): void {
    const { model } = this.view;
    const held = model.membersDataSource;
    if (model.groupId && model.totalMembers) model.totalMembers--;
    if (!held?.Data?.some((row) => row.Id === id)) return;
    model.membersDataSource = { ...held, Data: (held.Data ?? []).filter((row) => row.Id !== id), Total: held.Total - 1 };
    model.countOfMembers--;
  }

  removeFromGroup({ Id }: MemberRow): void {
    const data = { groupsIds: this.view.model.groupId, manageOptions: GroupsOperationType.RemoveFromGroups };
    const request = {
      OperationType: BulkOperationType.AddOrRemoveToGroups,
      SelectedOrExcludedIds: [Id],
      ExtraInfo: JSON.stringify({ data }),
    };
    const question = { msgKey: 'member.confirmRemoveMemberFromSpecificGroup', actionKey: 'common.remove' };
    this.requests.confirmAndSave(
      question,
      () => this.members.listMembers(request),
      () => this.view.reloadGrid(),
    );
  }

  private requestOf({ Page, PageSize }: MembersGridFilter) {
    return { ...this.getFilterDto(), SelectAll: true, OperationType: BulkOperationType.List, Page, PageSize };
  }

  private readList(request: MemberListFilter): void {
    this.stopReading();
    this.reading = this.requests.load(
      this.service.listMembers(request),
      // A refusal has no such field; an empty list may have null in it.
      (answer) => answer.Data !== undefined && this.showAnswer(answer, request),
    );
  }

  private showAnswer(answer: GridDataSource<MemberRow>, request: MemberListFilter): void {
    const { model } = this.view;
    model.logFilterEnabled = false;
    model.membersDataSource = answer;
    this.updateCounts(answer, request);
    this.show(answer, request);
  }

  /** A list without any criterion tells how many people there are; any other at least that there are not fewer. */
  private updateCounts({ Total }: GridDataSource, { SearchText, IsAdvancedSearch }: MemberListFilter): void {
    const { globals } = this;
    const { model, isSearchOpen } = this.view;
    if (model.groupId) {
      if (!SearchText && !isSearchOpen) model.totalMembers = Total;
      return;
    }
    const isEverybody = !SearchText && !IsAdvancedSearch;
    if (isEverybody) model.countOfMembers = Total;
    const isCount = isEverybody && !globals.currentUserSettingsVm?.IsArchivedCounted;
    if (isCount || Total > globals.CurrentMembersCount) globals.CurrentMembersCount = model.totalMembers = Total;
  }

  private searchHeldList(request: MemberListFilter): void {
    const held = this.view.model.membersDataSource!;
    const Data = (held.Data ?? []).filter(memberMatcher(request.SearchText ?? ''));
    if (!Data.length) {
      // A colleague may have added them since, so how many there are is known with the next whole list only.
      this.view.model.countOfMembers = Infinity;
      return this.readList(request);
    }
    this.show({ ...held, Data, Total: Data.length }, request);
  }

  private show(rows: GridDataSource<MemberRow>, request: MemberListFilter): void {
    const { model } = this.view;
    const filter = forBulkActions(request, model.groupId);
    // Turning a page also sends criteria that were changed without "Apply"; "all" was said of other people then.
    if (!hasSameCriteria(filter, model.bulkActionsFilter)) this.view.endSelectionOfAll();
    model.displayedMembersDataSource = rows;
    model.bulkActionsFilter = filter;
  }
}
