import type { DestroyRef } from '@angular/core';
import { inject } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { Actions } from '@app/core/constants/actions';
import { Paths } from '@app/core/constants/fields';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { ServiceType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import type { ConfirmDialogConfig } from '@app/shared/dialogs/dialog-configs';
import { ChangeAction, type MemberChangeEvent } from '@app/shared/dialogs/member-change-event';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource, PaginationFilter, RowId } from '@app/shared/table/table-records';
import { ContactService } from '../records/contact.service';
import { MemberService } from '../records/member.service';
import { MemberListType } from './member-list-type';
import type { MemberRow, MembersGridColumn, UpdatedPerson } from './members-grid';
import { newMembersGridFilter } from './members-grid-filter';
import type { MembersListComponent } from './members-list.component';
import { DEFAULT_NAME_FIELD, MembersListModel } from './members-list-model';

const DEFAULT_COLUMNS: MembersGridColumn[] = [
  { titleKey: 'membersPage.mobile', field: 'Mobile', cssClass: 'text-nowrap' },
  { titleKey: 'membersPage.email', field: 'Email' },
];

/** The logic of a people list: its set-up, its rows, and what a row's menu does. */
export class MembersListManager extends BaseViewManager<MembersListComponent> {
  private readonly members = inject(MemberService);
  private readonly contacts = inject(ContactService);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private readonly modals = inject(PnModalService);
  /** The rows that come next are another result than those shown. */
  private startsOver = false;
  private readonly requests: ScreenRequests;

  constructor(view: MembersListComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
  }

  initModel(): MembersListModel {
    const { memberType, columns, fullNameField } = this.view;
    const model = new MembersListModel(
      newMembersGridFilter(memberType),
      memberType === MemberListType.ParticipantMember ? 'common.remove' : 'membersPage.deleteMember',
      this.globals.currentUserSettingsVm?.CurrentChurchServiceType === ServiceType.Church,
    );
    model.extraColumns = columns ?? DEFAULT_COLUMNS;
    model.fullNameFieldKey = fullNameField || DEFAULT_NAME_FIELD;
    return model;
  }

  loadSetUp(): Subscription {
    const { includeGroupsOnInitGrid } = this.view;
    return this.requests.load(this.members.initMembersGrid(includeGroupsOnInitGrid), (setUp) => {
      this.view.model.membersGridVm = setUp;
      this.setRowMenuFlags();
      this.reload();
      if (includeGroupsOnInitGrid && setUp.Groups) this.offerGroups(setUp.Groups);
    });
  }

  reload(clearSelection = false, firstPage = true): void {
    const { filter } = this.view.model;
    if (firstPage) {
      filter.Page = 1;
      this.startsOver = true;
    }
    if (clearSelection || filter.SelectAll) this.view.clearSelection();
    this.view.refreshData.emit(filter);
  }

  turnPage({ Page, PageSize }: PaginationFilter): void {
    const { model, refreshData } = this.view;
    Object.assign(model.filter, { Page, PageSize });
    this.startsOver = false;
    refreshData.emit(model.filter);
  }

  showData(data: GridDataSource<MemberRow>): void {
    const { model } = this.view;
    // "All" was said of the rows that were shown while these were on their way.
    if (this.startsOver && model.filter.SelectAll) this.view.clearSelection();
    for (const row of data.Data ?? []) row.hasContextMenu = this.hasContextMenu(row);
    model.dataSource = { ...data, startsOver: this.startsOver };
    this.startsOver = false;
  }

  removeRow(id: RowId): void {
    const { model, idPropName, table } = this.view;
    table.removeRowFromGrid(id);
    const { dataSource: shown } = model;
    const Data = shown?.Data?.filter((row) => row[idPropName] !== id) ?? [];
    if (shown && Data.length < (shown.Data?.length ?? 0))
      model.dataSource = { ...shown, Data, Total: shown.Total - 1, startsOver: false };
  }

  followChange({ action, result, member }: MemberChangeEvent): void {
    this.view.total.emit(this.globals.CurrentMembersCount);
    switch (action) {
      case ChangeAction.AddTemp:
        return;
      case ChangeAction.Update:
        return this.updateRow(result?.ResultData as UpdatedPerson | undefined);
      case ChangeAction.AddUpdateUser:
        return this.updateEmail(member);
      default:
        this.reload();
    }
  }

  editMember({ Id, IsContact }: MemberRow): void {
    const { editPageUrl, manageContactUrl } = Actions.Core.Member;
    this.modals.openModal(`${IsContact ? manageContactUrl : editPageUrl}/${Id}`);
  }

  deleteMember(row: MemberRow): void {
    const { memberType, deleteParticipant } = this.view;
    if (memberType === MemberListType.ParticipantMember) return deleteParticipant.emit(row.Id);
    if (row.IsContact)
      this.removeAfterConfirming(row, { msgKey: 'member.confirmDeleteContact' }, () => this.contacts.delete(row.Id));
    else this.removeAfterConfirming(row, { msgKey: 'dialog.confirmDialog.contentMsg' }, () => this.members.deleteMember(row.Id));
  }

  removeMember(row: MemberRow): void {
    const { isChurch } = this.view.model;
    const question = this.globals.currentUserSettingsVm?.HasChildren
      ? 'member.confirmRemoveMemberForHierarchical'
      : 'member.confirmRemoveMember';
    const config = {
      msg: this.translate.instant(question, { isChurch }),
      actionText: this.translate.instant('membersPage.removeMember', { isChurch }),
    };
    this.removeAfterConfirming(row, config, () => this.members.removeMember(row.Id));
  }

  private offerGroups(groups: KeyValue<number, string>[]): void {
    this.view.groupsData.emit([new KeyValue(0, this.translate.instant('common.all')), ...groups]);
  }

  private removeAfterConfirming(row: MemberRow, question: ConfirmDialogConfig, send: () => Observable<JsonActionResult>): void {
    this.requests.confirmAndSave(question, send, () => this.forget(row));
  }

  private forget(row: MemberRow): void {
    const { view, globals } = this;
    view.removeMemberRowFromGrid(row[view.idPropName] as RowId);
    view.memberLeft.emit(row.Id);
    if (row.IsContact) return;
    const isCounted = view.memberType !== MemberListType.ArchivedMember || globals.currentUserSettingsVm?.IsArchivedCounted;
    if (isCounted) globals.CurrentMembersCount--;
    view.total.emit(globals.CurrentMembersCount);
  }

  private setRowMenuFlags(): void {
    const { model, memberType, hideDeleteMember, permissions } = this.view;
    const mayDelete = !hideDeleteMember && permissions.members.delete;
    const isOfChurchService = memberType !== MemberListType.ParticipantMember && memberType !== MemberListType.Contributor;
    model.flags = {
      canEdit: memberType !== MemberListType.ParticipantMember && permissions.members.edit,
      canDelete: mayDelete,
      canRemove: mayDelete && isOfChurchService && !this.globals.currentUserSettingsVm?.IsRootService,
    };
    model.hasManagePermission = Object.values(model.flags).some(Boolean);
  }

  private hasContextMenu(row: MemberRow): boolean {
    const { model, extraMenuActions } = this.view;
    return model.hasManagePermission || extraMenuActions.some((action) => action.isVisible(row));
  }

  private updateEmail(member: MemberChangeEvent['member']): void {
    const row = this.view.model.dataSource?.Data?.find(({ Id }) => Id === member?.Id);
    if (row) this.updateRow({ ...row, Email: member?.Email } as UpdatedPerson);
  }

  /** The host knows which of its columns show what of the person. */
  private updateRow(updatedMember: UpdatedPerson | null | undefined): void {
    const { model, updateMemberRow } = this.view;
    if (!updatedMember || !model.dataSource) return;
    const PhotoPath = updatedMember.PhotoFile || updatedMember.PhotoPath || Paths.DefaultPhoto;
    updateMemberRow.emit({
      tableData: (model.dataSource.Data ?? []).map((row) => ({ ...row })),
      updatedMember: { ...updatedMember, PhotoPath },
      updatedDataCallBack: (Data) => (model.dataSource = { ...model.dataSource!, Data, startsOver: false }),
    });
  }
}
