import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  HostListener,
  inject,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { asapScheduler, observeOn, startWith } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { ScreenWidth } from '@app/core/constants/limits';
import { Storages } from '@app/core/constants/storage-keys';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { WindowWidth } from '@app/core/window/window-width';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { MobileFilterDialogComponent } from '@app/shared/filter-menu/mobile-filter-dialog.component';
import { SearchPanelButtonComponent } from '@app/shared/filter-menu/search-panel-button.component';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { FabChildDirective } from '@app/shared/floating-action/fab-child.directive';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { SearchComponent } from '@app/shared/search/search.component';
import type { RowId } from '@app/shared/table/table-records';
import { TableStyleDirective } from '@app/shared/table/table-style.directive';
import { MemberSearchComponent } from '../advanced-search/member-search.component';
import { MemberCardScanner } from './member-card-scanner';
import { MemberIndexManager } from './member-index.manager';
import { criteriaOf, groupIdOf, type MemberListFilter } from './member-index-criteria';
import type { MemberIndexModel } from './member-index-model';
import { MemberListType } from './member-list-type';
import type { MemberRow, MemberRowUpdate, MembersGridCustomAction } from './members-grid';
import type { MembersGridFilter } from './members-grid-filter';
import { MembersListComponent } from './members-list.component';
import { SavedSearchesComponent } from './saved-searches.component';

/** The people of the church service or, with a group's id in the address, of that group. */
@Component({
  selector: 'pn-member-index',
  imports: [
    MainButtonDirective,
    FabBtnDirective,
    FabChildDirective,
    IconComponent,
    MatMenuModule,
    MemberSearchComponent,
    MembersListComponent,
    PageHeaderComponent,
    SavedSearchesComponent,
    SearchComponent,
    SearchPanelButtonComponent,
    TableStyleDirective,
    TranslatePipe,
  ],
  templateUrl: './member-index.component.html',
  styleUrl: './member-index.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberIndexComponent extends BaseComponent implements AfterViewInit {
  readonly memberType = MemberListType.NormalMember;
  readonly actionsServiceUrl = Actions.Core.Member.listMemberUrl;
  readonly permissions = inject(PermissionService).holders;
  private readonly localStorage = inject(LocalStorageWrapper);
  readonly manager = new MemberIndexManager(this, inject(DestroyRef));
  readonly model: MemberIndexModel;
  readonly currentFilter = (): MemberListFilter => this.manager.getFilterDto();

  @ViewChild(MembersListComponent, { static: true }) private readonly grid!: MembersListComponent;
  /** Only once the advanced search was opened. */
  @ViewChild(MemberSearchComponent) readonly search?: MemberSearchComponent;
  @ViewChild(SavedSearchesComponent) readonly savedSearches?: SavedSearchesComponent;
  @ViewChild('countOfPeople', { static: true }) private readonly countOfPeople!: TemplateRef<unknown>;

  private readonly titles = inject(ContentTitleService);
  private readonly width = inject(WindowWidth);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly openDialogs = inject(MatDialog);
  private readonly scanner = inject(MemberCardScanner);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    super();
    const query = inject(ActivatedRoute).snapshot.queryParamMap;
    this.model = this.manager.initModel(criteriaOf(query), groupIdOf(query));
    this.clearBodyContentWithoutSkeleton();
    this.openSearchOnStart();
    const page = this.manager.initMembersPage();
    inject(ModalCommunication)
      .ministriesChangeAnnounced$.pipe(takeUntilDestroyed())
      .subscribe(() => this.manager.refreshMinistries());
    this.destroyRef.onDestroy(() => {
      page.unsubscribe();
      this.manager.stopReading();
      this.titles.changeAddtionalTitle(null);
    });
  }

  ngAfterViewInit(): void {
    // Every new title takes away what stood beside the old one, and a narrow header has room for the title only.
    this.titles.contentTitleChanged$
      .pipe(startWith(null), observeOn(asapScheduler), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.titles.changeAddtionalTitle(this.width.isNarrowFor('title') ? null : this.countOfPeople));
  }

  /** In a narrow window the search stands in a dialog of its own and always counts as open. */
  get isSearchOpen(): boolean {
    return this.isNarrow || this.model.isAdvancedSearchControlOpened;
  }

  get isAddButtonVisible(): boolean {
    return this.permissions.members.add && !this.model.hasSelectedMembers;
  }

  /** Whether people are added who are there already, new ones, or both. */
  get existAddOrAddOnly(): 'ExistOnly' | 'ExistAndAdd' | 'addOnly' {
    const { groups, members, ministries } = this.permissions;
    const { groupId, CanSeeAddExistingPeopleOption } = this.model;
    const mayAddExisting = groupId ? groups.addMembers : CanSeeAddExistingPeopleOption && ministries.addMembers;
    if (!mayAddExisting) return 'addOnly';
    return (groupId ? this.isAddButtonVisible : members.add) ? 'ExistAndAdd' : 'ExistOnly';
  }

  /** The name of the group whose people are shown. */
  get groupName(): string | undefined {
    return this.model.churchServiceGroups.find(({ Key }) => Key === this.model.groupId)?.Value;
  }

  reloadGrid(): void {
    this.grid.reloadGrid();
  }

  endSelectionOfAll(): void {
    if (this.grid.model.filter.SelectAll) this.grid.clearSelection();
  }

  refreshMembers(paging: MembersGridFilter): void {
    this.manager.refreshMembers(paging);
  }

  searchFilter(text: string): void {
    this.model.searchText = text;
    this.model.isClientSideFilter = this.manager.isEverybodyHeld;
    this.reloadGrid();
  }

  filter(): void {
    this.model.logFilterEnabled = true;
    this.reloadGrid();
  }

  resetSearch(): void {
    this.search?.resetSearch();
    this.model.selectedFilterId = 0;
    this.reloadGrid();
  }

  loadSavedSearch(filter: MemberListFilter): void {
    this.model.filterDto = filter;
    // At once: the list is asked for before the page is drawn again.
    if (this.search) this.search.filterDto = filter;
    // The search says there why it finds nobody.
    if (!this.search?.hasLostCriteria) this.closeFilterDialog();
    this.reloadGrid();
  }

  showHideAdvancedSearch(): void {
    this.model.isAdvancedSearchControlOpened = !this.model.isAdvancedSearchControlOpened;
    this.advancedSearchToggleChanged();
  }

  /** `store`: the search is as open the next time. */
  advancedSearchToggleChanged(store = true): void {
    const { model, isSearchOpen } = this;
    if (isSearchOpen) this.manager.loadAdvancedSearchLists();
    else this.forgetSearch();
    if (store && !model.groupId && !this.isNarrow) this.localStorage.set(Storages.isMembersAdvancedSearchOpened, isSearchOpen);
  }

  @HostListener('window:resize')
  onWindowResize(): void {
    if (this.isNarrow) return;
    this.closeFilterDialog();
    // What was asked for in the narrow window stays in force, and in sight.
    const { search } = this;
    if (search?.panels.some(({ name }) => search.isPanelExpanded(name))) this.model.isAdvancedSearchControlOpened = true;
  }

  addNewPerson(): void {
    const { groupId } = this.model;
    this.modals.openModal(Actions.Core.Member.newMember + (groupId ? `?${QueryStrings.groupId}=${groupId}` : ''));
  }

  async addExistingPeople(): Promise<void> {
    const { groupId, churchServiceGroups } = this.model;
    const { AddExistingPeopleComponent } = await import('../copy-move/add-existing-people.component');
    this.dialogs
      .openDialogInsideZone(AddExistingPeopleComponent, { groupId, churchServiceGroups }, 'md')
      .afterClosed()
      .subscribe((answer) => answer && this.reloadGrid());
  }

  readQRCode(): void {
    void this.scanner.scan();
  }

  customAction({ actionName, member }: MembersGridCustomAction): void {
    if (actionName === 'removeFromGroup') this.manager.removeFromGroup(member);
    else void this.inviteBySsn(member);
  }

  updateMemberRow(update: MemberRowUpdate): void {
    this.manager.updateMemberRow(update);
  }

  forgetMember(id: RowId): void {
    this.manager.forgetMember(id);
  }

  /** The count is the church service's. */
  totalMembersChanged(count: number): void {
    if (!this.model.groupId) this.model.totalMembers = count;
  }

  hasSelectedMembers(hasAny: boolean): void {
    this.model.hasSelectedMembers = hasAny;
  }

  private get isNarrow(): boolean {
    return this.width.pixels() < ScreenWidth.desktopView;
  }

  private openSearchOnStart(): void {
    const { model } = this;
    if (model.groupId) return;
    const isAskedFor = !!model.filterDto.CreationDateFrom || !!model.filterDto.BaptismDateFrom;
    if (!isAskedFor && this.localStorage.get(Storages.isMembersAdvancedSearchOpened) !== true) return;
    model.isAdvancedSearchControlOpened = true;
    this.advancedSearchToggleChanged(isAskedFor);
  }

  /** A closed search asks for nothing, so the list must not go on showing what it found. */
  private forgetSearch(): void {
    this.model.selectedFilterId = 0;
    this.search?.closeAllPanels();
    if (this.model.bulkActionsFilter.IsAdvancedSearch) this.reloadGrid();
  }

  private closeFilterDialog(): void {
    this.openDialogs.openDialogs
      .find(({ componentInstance }) => componentInstance instanceof MobileFilterDialogComponent)
      ?.close();
  }

  private async inviteBySsn(member: MemberRow): Promise<void> {
    if (!member['ShowSsnMemberAccess']) return;
    const { InviteBySSNComponent } = await import('../invite/invite-by-ssn.component');
    this.dialogs.openDialogInsideZone(InviteBySSNComponent, member, 'md', '', true);
  }
}
