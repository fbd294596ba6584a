import { DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Observable, tap } from 'rxjs';
import { Grid } from '@app/core/constants/limits';
import { BulkOperationType, FamilySearchType, SortDirection } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ListPage } from '@app/shared/list-page/list-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource, PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpCriteria, FollowUpFilterDto, FollowUpFilterVm, FollowUpListItem } from '../records/follow-up-records';
import { criteriaOfLink, noCriteria } from './follow-up-criteria';

interface Paging extends PaginationFilter {
  Sort: SortDescriptor;
}

/** The follow-up list's filter, rows and selection. Made while its screen is constructed. */
export class ListViewManager {
  private readonly screen = inject(DestroyRef);
  private readonly service = inject(FollowUpService);
  private readonly hub = inject(ModalCommunication);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(this.screen);
  private readonly query = inject(ActivatedRoute).snapshot.queryParams;
  private readonly isFromLink = Object.keys(this.query).length > 0;

  readonly model = {
    /** As it stands in the search box and the panel; it goes out with the next listing, whatever starts that. */
    followUpFilter: criteriaOfLink(this.query),
    followupFilterVm: { FollowTypes: [], FollowupActionsList: [], ResponsibleList: [], GroupsList: [] } as FollowUpFilterVm,
    isAdvancedSearch: this.isFromLink,
    defaultSort: { Member: 'Date', SortDirection: this.isFromLink ? SortDirection.Ascending : SortDirection.Descending },
  };
  readonly list = new ListPage<Paging, FollowUpListItem>(
    this.screen,
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, Sort: this.model.defaultSort },
    (paging) => this.listFollowUps(paging),
  );
  /** What the rows on the screen were found by, and so what a bulk action goes by. */
  private listedBy = this.criteria;
  private isListedByPanel = this.model.isAdvancedSearch;

  constructor(private readonly clearSelection: () => void) {}

  /** A combo box that was emptied holds nothing, where the service expects 0. */
  private get criteria(): FollowUpCriteria {
    const { Groups, FollowerMemberId, FollowupActionId, ...rest } = this.model.followUpFilter;
    return {
      ...rest,
      Groups: [...(Groups ?? [])],
      FollowerMemberId: FollowerMemberId || 0,
      FollowupActionId: FollowupActionId || 0,
    };
  }

  start(): void {
    const { model, list } = this;
    list.reloadOn(this.hub.membersChangeAnnounced$);
    list.reloadOn(this.hub.followUpChangeAnnounced$);
    this.requests.listen(this.hub.followUpActionChangeAnnounced$, (actions) => {
      model.followupFilterVm.FollowupActionsList = actions;
      if (!actions.some(({ Id }) => Id === model.followUpFilter.FollowupActionId)) model.followUpFilter.FollowupActionId = 0;
    });
    this.requests.load(this.service.getFollowUpFilter(), (lists) => (model.followupFilterVm = lists ?? model.followupFilterVm));
    list.load();
  }

  searchFilter(text: string): void {
    this.model.followUpFilter.SearchText = text;
    this.list.loadFirstPage();
  }

  clearAdvancedSearch(): void {
    this.model.followUpFilter = noCriteria();
    if (this.list.selection.selectAll) this.clearSelection();
    this.list.loadFirstPage();
  }

  markDone(row: FollowUpListItem): void {
    const showDone = () => Object.assign(row, { IsDone: true, Status: this.translate.instant('common.done') });
    this.requests.save(this.service.updateIsDone(row.Id), showDone, { alongside: true });
  }

  deleteFollowUp({ Id }: FollowUpListItem): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteFollowUp(Id),
      () => this.list.load(),
    );
  }

  /** With nothing selected it covers the whole list, except for a deletion. */
  getBulkActionDto(kind: BulkOperationType): FollowUpFilterDto {
    const { selectAll, selectedOrExcludedIds } = this.list.selection;
    const request = this.request(this.listedBy, { Page: -1, PageSize: 1, Sort: this.list.filter.Sort }, this.isListedByPanel);
    Object.assign(request.BulkOperationDto, {
      OperationType: kind,
      PageSize: 1,
      SelectAll: selectAll || (!selectedOrExcludedIds.length && kind !== BulkOperationType.Delete),
      SelectedOrExcludedIds: [...selectedOrExcludedIds],
    });
    return request;
  }

  export(): void {
    this.service.exportFollowUp(this.getBulkActionDto(BulkOperationType.Export));
    this.clearSelection();
  }

  deleteSelected(): void {
    const count = this.list.selectedCount;
    const request = this.getBulkActionDto(BulkOperationType.Delete);
    request.BulkOperationDto.ConfirmedCount = count;
    this.requests.confirmAndSave(
      { msg: this.translate.instant('followUp.confirmBulkDeleteFollowup', { count }) },
      () => this.service.bulkFollowUpsAction(request),
      () => {
        this.clearSelection();
        this.list.loadFirstPage();
      },
      // The usual reason for a refusal is that the list is no longer what the screen shows.
      { notSaved: () => this.list.load() },
    );
  }

  private listFollowUps(paging: Paging): Observable<GridDataSource<FollowUpListItem>> {
    const { criteria } = this;
    const { isAdvancedSearch } = this.model;
    const isNewFilter = JSON.stringify(criteria) !== JSON.stringify(this.listedBy);
    if (isNewFilter) paging.Page = 1;
    return this.service.listFollowUps(this.request(criteria, paging, isAdvancedSearch)).pipe(
      tap((answer) => {
        if (!answer) return;
        this.listedBy = criteria;
        this.isListedByPanel = isAdvancedSearch;
        // "All" meant the rows of the earlier filter.
        if (isNewFilter && this.list.selection.selectAll) this.clearSelection();
      }),
    );
  }

  private request(criteria: FollowUpCriteria, paging: Paging, IsAdvancedSearch: boolean): FollowUpFilterDto {
    return {
      ...criteria,
      ...paging,
      IsAdvancedSearch,
      BulkOperationDto: {
        ExtraInfo: '',
        OperationType: BulkOperationType.List,
        Page: -1,
        PageSize: -1,
        SelectAll: true,
        SelectedOrExcludedIds: [],
        CommunicateWith: FamilySearchType.All,
      },
    };
  }
}
