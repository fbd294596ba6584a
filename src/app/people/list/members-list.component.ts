import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import { breakable } from '@app/core/utilities/breakable';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PnDatePipe, SafePipe } from '@app/shared/pipes';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE } from '@app/shared/table/table';
import { TableComponent } from '@app/shared/table/table.component';
import type { GridDataSource, PaginationFilter, RowId, SelectionFilter } from '@app/shared/table/table-records';
import { BulkActionsComponent } from './bulk-actions.component';
import { MemberListType } from './member-list-type';
import type {
  MemberRow,
  MemberRowUpdate,
  MembersGridColumn,
  MembersGridCustomAction,
  MembersGridMenuAction,
} from './members-grid';
import type { MembersGridFilter } from './members-grid-filter';
import { MembersListManager } from './members-list.manager';
import type { MembersListModel } from './members-list-model';

/**
 * The one list of people of all pages. The host answers `refreshData` with a page of rows; the list keeps the
 * selection, the row menu and the bulk actions.
 */
@Component({
  selector: 'pn-members-list',
  imports: [
    BulkActionsComponent,
    IconComponent,
    MatMenuModule,
    MemberInfoComponent,
    NgTemplateOutlet,
    PnDatePipe,
    SafePipe,
    SelectionCountComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './members-list.component.html',
  styleUrl: './members-list.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MembersListComponent implements OnInit {
  @Input({ required: true }) memberType!: MemberListType;
  /** The host's path for bulk operations. */
  @Input() actionsServiceUrl = '';
  /** The filter that gave the rows shown; an operation on everybody goes by it. */
  @Input() usedFilter?: object | null;
  @Input() idPropName = 'Id';
  @Input() columns?: MembersGridColumn[];
  @Input() fullNameField = '';
  @Input() extraMenuActions: MembersGridMenuAction[] = [];
  @Input() hideDeleteMember = false;
  /** The flag of rows that can become people of the church. */
  @Input() checkNeedConvertToMemberProp = '';
  @Input() includeGroupsOnInitGrid = false;
  @Input() insideModal = false;
  @Input() displayMapPeople = false;
  @Input() allowExportExcelOnly = false;
  @Input() hideExport = false;
  @Input() showInvitation = false;
  @Input() displayMembersOnlyMsg = false;
  @Input() hideCommunicateWithFilter = false;
  /** The host shows the people of one group. */
  @Input() isGroupPage = false;
  /** The page to show; the list itself asks for the first one. */
  @Input() set data(data: GridDataSource<MemberRow> | null | undefined) {
    if (this.model && data) this.manager.showData(data);
  }

  /** The host must list with this paging. */
  @Output() readonly refreshData = new EventEmitter<MembersGridFilter>();
  /** The church service's people count. */
  @Output() readonly total = new EventEmitter<number>();
  @Output() readonly hasSelectedMembers = new EventEmitter<boolean>();
  @Output() readonly deleteParticipant = new EventEmitter<RowId>();
  @Output() readonly customAction = new EventEmitter<MembersGridCustomAction>();
  @Output() readonly updateMemberRow = new EventEmitter<MemberRowUpdate>();
  /** A single row left after its person was deleted or removed, for hosts that keep the rows. */
  @Output() readonly memberLeft = new EventEmitter<RowId>();
  @Output() readonly convertToMember = new EventEmitter<MemberRow>();
  @Output() readonly groupsData = new EventEmitter<KeyValue<number, string>[]>();

  @ViewChild(TableComponent, { static: true }) readonly table!: TableComponent<MemberRow>;

  model!: MembersListModel;
  readonly permissions = inject(PermissionService).holders;
  private readonly manager = new MembersListManager(this, inject(DestroyRef));
  private readonly hub = inject(ModalCommunication);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.model = this.manager.initModel();
    const loading = this.manager.loadSetUp();
    this.destroyRef.onDestroy(() => loading.unsubscribe());
    this.hub.membersChangeAnnounced$
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((change) => this.manager.followChange(change));
  }

  /** Has the host list again; a selection of everybody ends with the list that it was made on. */
  reloadGrid(clearSelection = false, firstPage = true): void {
    this.manager.reload(clearSelection, firstPage);
  }

  pageChanged(page: PaginationFilter): void {
    this.manager.turnPage(page);
  }

  selectionChanged({ selectAll, selectedOrExcludedIds }: SelectionFilter): void {
    Object.assign(this.model.filter, { SelectAll: selectAll, SelectedOrExcludedIds: [...selectedOrExcludedIds] });
    this.hasSelectedMembers.emit(this.model.selectedMembersCount > 0);
  }

  clearSelection(): void {
    this.table.clearSelection();
  }

  toggleSelectedRow(row: MemberRow): void {
    this.table.toggleSelectedRow(row);
  }

  isSelected(row: MemberRow): boolean {
    return this.table.isSelected(row);
  }

  /** After the host changed rows in place. */
  detectChanges(): void {
    this.table.detectChanges();
  }

  removeMemberRowFromGrid(id: RowId): void {
    this.manager.removeRow(id);
  }

  protected readonly breakable = breakable;

  canBecomeMember(row: MemberRow): boolean {
    return this.permissions.members.add && !!row[this.checkNeedConvertToMemberProp];
  }

  editMember(row: MemberRow): void {
    this.manager.editMember(row);
  }

  deleteMember(row: MemberRow): void {
    this.manager.deleteMember(row);
  }

  removeMember(row: MemberRow): void {
    this.manager.removeMember(row);
  }
}
