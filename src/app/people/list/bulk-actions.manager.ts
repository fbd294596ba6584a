import type { DestroyRef } from '@angular/core';
import type { Type } from '@angular/core';
import { inject } from '@angular/core';
import { delay, filter, first, from, type Observable, switchMap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { BaseViewManager } from '@app/core/base/base-manager';
import { MemberFields } from '@app/core/constants/fields';
import { Grid } from '@app/core/constants/limits';
import { RunningBackgroundTasksService } from '@app/core/data/background/running-background-tasks.service';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { BulkOperationType, ServiceType } from '@app/core/enums/enums';
import { NativeApi } from '@app/core/native/native-api';
import type { ContactPerson } from '@app/core/native/native-contact';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { MapService } from '@app/core/services/map.service';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { type Channel, channelOf, openMessageDialog } from '@app/shared/dialogs/message-channels';
import { ChangeAction, type MemberChangeEvent, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { type BulkFields, BulkOperationService } from '@app/shared/list-page/bulk-operation.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BulkUpdateDialogService } from '../bulk-update/bulk-update-dialog.service';
import type { BulkUpdateFieldValue } from '../bulk-update/bulk-update-dialog-data';
import type { GroupsOperationType } from '../groups/groups-operation-type';
import { MapPeopleDialogService } from '../people-map/map-people-dialog.service';
import type { BulkActionsComponent } from './bulk-actions.component';
import { type BulkConfirmation, bulkConfirmations, type ConfirmedOperation } from './bulk-confirmations';
import { bulkDialogs } from './bulk-dialogs';
import { bulkEntries, type BulkEntry } from './bulk-entries';
import { bulkFlags } from './bulk-flags';
import { MemberListType } from './member-list-type';
import type { MembersGridVm } from './members-grid';
import { MembersListService } from './members-list.service';

const { maxRecordsCountToDelete } = Grid;

/** At most so many people can be taken away at once. */
const LIMITED = new Set<BulkOperationType>([BulkOperationType.Delete, BulkOperationType.Remove]);

/** Over the list it stands last. */
const isExport = ({ flag }: BulkEntry): number => Number(flag === 'export');

/**
 * The logic of the bulk actions. An action concerns whom it was chosen for: its request is made when the entry is
 * chosen, and what happens to the list or its selection until it is sent doesn't reach it.
 */
export class BulkActionsManager extends BaseViewManager<BulkActionsComponent> {
  private readonly lists = inject(MembersListService);
  private readonly operations = inject(BulkOperationService);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private readonly dialogs = inject(DialogService);
  private readonly dialogUtility = inject(DialogUtilityService);
  private readonly hub = inject(ModalCommunication);
  private readonly tasks = inject(RunningBackgroundTasksService);
  private readonly requests: ScreenRequests;
  private isSavingContacts = false;
  private readonly dateUtility = inject(DateUtility);
  private readonly notifications = inject(NotificationsUtility);

  constructor(view: BulkActionsComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
    this.requests.listen(this.hub.membersChangeAnnounced$, (change) => this.untick(change));
  }

  initModel() {
    return {
      entries: [] as BulkEntry[],
      quickEntries: [] as BulkEntry[],
      isChurch: this.globals.currentUserSettingsVm?.CurrentChurchServiceType === ServiceType.Church,
      canViewAddress: appInjector.get(MemberSecurityService).isMemberFieldEnabled(MemberFields.Address),
    };
  }

  offerEntries(setUp: MembersGridVm): void {
    const { model, hideExport, showInvitation, displayMapPeople, memberType } = this.view;
    const { mapPeople, ...rights } = bulkFlags({
      permissions: appInjector.get(PermissionService).holders,
      setUp,
      isNative: environment.isNative,
      isRootService: !!this.globals.currentUserSettingsVm?.IsRootService,
      canViewAddress: model.canViewAddress,
      hideExport,
      showInvitation,
      displayMapPeople: displayMapPeople && appInjector.get(MapService).isAvailable,
    });
    const flags = { mapPeople, ...rights };
    model.entries = bulkEntries.filter(({ lists, flag }) => flags[flag] && lists.includes(memberType));
    model.quickEntries = model.entries.filter((entry) => entry.isForEverybody).sort((a, b) => isExport(a) - isExport(b));
    // The host allows selecting then, and it is just being drawn.
    queueMicrotask(() => this.view.hasBulkActionsItems.emit(Object.values(rights).some(Boolean)));
  }

  openExport(): void {
    const { actionsServiceUrl: url, allowExportExcelOnly } = this.view;
    const filter = this.request(BulkOperationType.Export);
    if (allowExportExcelOnly) return void this.lists.exportMembers(url, filter);
    const selectedMembersIds = filter.SelectAll ? [] : filter.SelectedOrExcludedIds;
    void this.dialogs.openFeatureDialog('exportPeople', {
      url,
      filter,
      selectedMembersIds,
      callBackAfterCreate: this.clearSelection,
    });
  }

  openMessage(name: Channel['name']): void {
    const { actionsServiceUrl: url, hideCommunicateWithFilter } = this.view;
    const channel = channelOf(name);
    const data = { url, filter: this.request(channel.operation), hideCommunicateWithFilter };
    openMessageDialog(this.dialogs, channel, data, this.clearSelection);
  }

  openMap(): void {
    const { actionsServiceUrl: url } = this.view;
    void appInjector.get(MapPeopleDialogService).openModal({ url, filter: this.request(BulkOperationType.MapPeople) });
  }

  openFollowUp(): void {
    const { actionsServiceUrl: url } = this.view;
    const filter = this.request(BulkOperationType.FollowUp);
    void this.dialogs.openFeatureDialog('followUp', { url, filter, callBackAfterCreate: this.clearSelection });
  }

  openGroups(operationType: GroupsOperationType): void {
    const { actionsServiceUrl: url, selectedMembersCount, displayMembersOnlyMsg, isGroupPage } = this.view;
    const request = this.request(BulkOperationType.AddOrRemoveToGroups);
    const service = (groupIds: number[]) => {
      const data = { groupsIds: groupIds.join(','), manageOptions: operationType };
      return this.lists.membersBulkOperation(url, Object.assign(request, { ExtraInfo: JSON.stringify({ data }) }));
    };
    const data = {
      operationType,
      get countOfFilterMembers() {
        return request.ConfirmedCount ?? selectedMembersCount;
      },
      displayMembersOnlyMsg,
      service,
    };
    this.requests.listen(this.ask<JsonActionResult>(bulkDialogs.groups, data), (result) => {
      this.clearSelection();
      if (isGroupPage && isAccepted(result)) this.view.reloadGrid.emit(true);
    });
  }

  async openBulkUpdate(): Promise<void> {
    const { actionsServiceUrl: url, selectedMembersCount } = this.view;
    const request = this.request(BulkOperationType.BulkUpdate);
    const callBackAfterUpdate = (values: BulkUpdateFieldValue[]) => {
      this.dateUtility.getDateMomentFormatOfArrayOfObject(values);
      return this.lists.membersBulkOperation(url, Object.assign(request, { ExtraInfo: JSON.stringify(values) }));
    };
    const dialog = await appInjector.get(BulkUpdateDialogService).openDialog({
      get countOfMembers() {
        return request.ConfirmedCount ?? selectedMembersCount;
      },
      callBackAfterUpdate,
    });
    this.requests.listen(dialog.afterClosed(), (result) => {
      if (!result?.Type) return;
      this.clearSelection();
      if (isAccepted(result)) this.view.reloadGrid.emit(true);
    });
  }

  async openInvitation(inviteMember: boolean): Promise<void> {
    const { actionsServiceUrl: url } = this.view;
    const filter = this.request(BulkOperationType.InviteUsersByEmail);
    const title = inviteMember ? 'member.inviteMemberAccess' : 'member.inviteUsers';
    const dialog = await this.dialogs.openFeatureDialog('inviteUsers', { inviteMember, url, filter, title });
    this.requests.listen(dialog.afterClosed(), this.clearSelection);
  }

  openCopyOrMove(isCopyToOtherService: boolean): void {
    const { actionsServiceUrl, membersGridVm, selectedMembersCount: countOfFilterMembers, usedFilter } = this.view;
    const data = {
      membersGridVm,
      countOfFilterMembers,
      isCopyToOtherService,
      usedFilter: { ...usedFilter },
      filter: this.request(isCopyToOtherService ? BulkOperationType.Copy : BulkOperationType.Move),
      actionsServiceUrl,
    };
    this.requests.listen(this.ask<boolean>(bulkDialogs.copyOrMove, data), (isDone) => {
      if (!isDone) return;
      if (isCopyToOtherService) this.clearSelection();
      else this.view.reloadGrid.emit(true);
    });
  }

  exportToContacts(): void {
    const request = this.request(BulkOperationType.Contacts);
    this.requests.ask(this.lists.membersBulkOperation<ContactPerson[]>(this.view.actionsServiceUrl, request), ({ ResultData }) =>
      ResultData ? this.saveContacts(ResultData) : this.say('member.exportFailed', 'error'),
    );
  }

  confirm(operation: ConfirmedOperation): void {
    const { actionsServiceUrl, selectedMembersCount: count } = this.view;
    const request = this.request(operation);
    this.requests.confirmAndSave(
      this.question(operation, count),
      () => this.lists.membersBulkOperation(actionsServiceUrl, request, count),
      (result) => this.finish(operation, count, result),
    );
  }

  /**
   * Whoever is archived, restored or deleted in their own record leaves the list, and isn't meant by what is done with the
   * others. Somebody who was saved along with new relatives is announced as added, too, but with the answer.
   */
  private untick({ action, result, memberId }: MemberChangeEvent): void {
    const { table } = this.view;
    const hasLeft = action === ChangeAction.Delete || (action === ChangeAction.Add && !result);
    // Guests have no record: their number is 0, too.
    if (!hasLeft || !memberId || table.selectedRows.selectAll) return;
    for (const row of table.clientSelectedRows) if ((row.MemberId ?? row.Id) === memberId) table.toggleSelectedRow(row);
  }

  private request(operation: BulkOperationType): BulkFields {
    const { usedFilter, table } = this.view;
    return this.operations.describe(usedFilter ?? {}, table.selectedRows, operation);
  }

  /** Opens a dialog and gives what it closes with. */
  private ask<Answer>(load: () => Promise<Type<unknown>>, data: object): Observable<Answer | undefined> {
    return from(load()).pipe(
      switchMap((dialog) => this.dialogUtility.openDialogInsideZone<unknown, Answer>(dialog, data, 'md').afterClosed()),
    );
  }

  private question(operation: ConfirmedOperation, selected: number) {
    const { isChurch } = this.view.model;
    const { msgKey, actionKey, actionClass, isBold }: BulkConfirmation = bulkConfirmations[operation];
    const isOverLimit = LIMITED.has(operation) && selected > maxRecordsCountToDelete;
    const count = isOverLimit ? maxRecordsCountToDelete : selected;
    const hasSubMinistries = operation === BulkOperationType.Remove && this.globals.currentUserSettingsVm?.HasChildren;
    const text = this.translate.instantHtml(hasSubMinistries ? `${msgKey}ForHierarchical` : msgKey, {
      count,
      total: isOverLimit ? `/${selected}` : '',
      isChurch,
    });
    const hint = isOverLimit ? `<span class="text-muted">${this.translate.instant('member.deleteHintMsg')}</span><br>` : '';
    return {
      msg: hint + (isBold ? `<strong>${text}</strong>` : text),
      actionText: this.translate.instant(actionKey, { isChurch }),
      actionClass,
    };
  }

  private finish(operation: ConfirmedOperation, count: number, { ResultData, WebWorkerTaskId }: JsonActionResult): void {
    const { view, globals } = this;
    const isConversion = operation === BulkOperationType.ConvertToMember || operation === BulkOperationType.ConvertToContact;
    const converted = Number(ResultData) || 0;
    if (isConversion && converted <= 0) return this.clearSelection();
    globals.CurrentMembersCount += this.countChange(operation, isConversion ? converted : count);
    view.refreshTotalMembers.emit(globals.CurrentMembersCount);
    view.reloadGrid.emit(!isConversion);
    if (WebWorkerTaskId) this.reloadAfterTask(WebWorkerTaskId);
  }

  /** By how much the church service's people count changes. */
  private countChange(operation: ConfirmedOperation, count: number): number {
    const isArchivedCounted = !!this.globals.currentUserSettingsVm?.IsArchivedCounted;
    switch (operation) {
      case BulkOperationType.ConvertToMember:
        return count;
      case BulkOperationType.ConvertToContact:
        return -count;
      case BulkOperationType.Archive:
        return isArchivedCounted ? 0 : -count;
      case BulkOperationType.Restore:
        return isArchivedCounted ? 0 : count;
      case BulkOperationType.Delete:
      case BulkOperationType.Remove:
        return this.view.memberType === MemberListType.ArchivedMember && !isArchivedCounted
          ? 0
          : -Math.min(count, maxRecordsCountToDelete);
    }
  }

  /** Whichever people list is open when the task ends still shows those whom it removed, so this outlives the screen. */
  private reloadAfterTask(id: string): void {
    this.tasks.$workerTasks
      .pipe(
        first((tasks) => !tasks.some((task) => task.id === id)),
        // Signing out ends the tasks first and then the rest.
        delay(0),
        filter(() => !!this.globals.currentUserSettingsVm),
      )
      .subscribe(() => this.hub.announceMembersChanged({ action: ChangeAction.Delete, memberId: 0, isQuickAdd: false }));
  }

  private async saveContacts(people: ContactPerson[]): Promise<void> {
    if (this.isSavingContacts) return;
    this.isSavingContacts = true;
    // The overlay of the request that brought them goes first, and would take this one along.
    await new Promise((resolve) => setTimeout(resolve, 50));
    this.notifications.blockUI();
    let failed = 0;
    const count = await appInjector.get(NativeApi).contact.saveMembersContacts(people, (number) => (failed = number));
    this.notifications.unblockUI();
    this.isSavingContacts = false;
    if (count === null) this.say('member.exportFailed', 'error');
    else if (count) this.say('member.peopleExportedSuccessfully', 'success', { count });
    else if (!failed) this.say('member.exportedContactsAlreadyExist', 'error');
    if (failed) this.say('member.contactsNotSaved', 'error', { count: failed });
    this.clearSelection();
  }

  private say(key: string, type: 'success' | 'error', values?: object): void {
    this.notifications.showMessage(this.translate.instant(key, values as never), type);
  }

  private readonly clearSelection = (): void => this.view.clearSelection.emit();
}
