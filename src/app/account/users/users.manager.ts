import { DestroyRef, inject } from '@angular/core';
import { merge } from 'rxjs';
import { NotificationModalService } from '@app/communication';
import { AccountService } from '@app/core/api/account.service';
import { appInjector } from '@app/core/base/app-injector';
import { BaseManager } from '@app/core/base/base-manager';
import { BulkOperationType, SortDirection } from '@app/core/enums/enums';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { BulkOperationService } from '@app/shared/list-page/bulk-operation.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { currentServiceId } from './current-service-id';
import type { ChurchServiceUserDto, UsersFilterDto, UsersPageVm } from './user-records';
import type { UsersComponent } from './users.component';
import { UsersService } from './users.service';

/** The list of the users page, and what is done with its rows. */
export class UsersManager extends BaseManager<UsersComponent> {
  readonly list: ListPage<UsersFilterDto, ChurchServiceUserDto>;
  private readonly requests: ScreenRequests;
  private readonly service = inject(UsersService);
  private readonly account = inject(AccountService);
  private readonly operations = inject(BulkOperationService);
  private readonly notificationDialog = inject(NotificationModalService);

  constructor(view: UsersComponent, screen: DestroyRef) {
    super(view);
    const Sort = { Member: 'FullName', SortDirection: SortDirection.Ascending };
    const filter: UsersFilterDto = {
      Page: 1,
      PageSize: 20,
      Sort,
      ServiceId: currentServiceId(),
      RoleId: 0,
      IncludeSubServices: true,
    };
    this.list = new ListPage(screen, filter, (asked) => this.service.getlistChurchServiceUsers(asked));
    this.requests = new ScreenRequests(screen);
  }

  private get filterWithSelection(): UsersFilterDto {
    const { listedBy, selection } = this.list;
    return { ...listedBy, SelectAll: selection.selectAll, SelectedOrExcludedIds: selection.selectedOrExcludedIds.map(Number) };
  }

  open(): void {
    const hub = appInjector.get(ModalCommunication);
    this.requests.listen(merge(hub.membersChangeAnnounced$, hub.usersChangedAnnounced$), () => this.refresh());
    this.service.clearCachedData();
    this.requests.load(this.service.initUsersPage(), (page) => {
      if (!page) return;
      const ministries = [...page.UserMinistries].reverse();
      const defaultOf = (choices: UsersPageVm['Roles']) => (choices.find((one) => one.IsDefault) ?? choices[0])?.Key;
      const [ServiceId, RoleId] = [defaultOf(ministries) ?? currentServiceId(), defaultOf(page.Roles) ?? 0];
      Object.assign(this.view.model, { ministries, roles: page.Roles });
      this.view.filterForm.setValue({ ServiceId, RoleId });
      this.list.loadFirstPage({ ServiceId, RoleId });
    });
  }

  filterBy(change: Partial<UsersFilterDto>): void {
    this.view.table.clearSelection();
    this.list.loadFirstPage(change);
  }

  exportUsers(): void {
    this.service.exportUsers(this.filterWithSelection);
    this.view.table.clearSelection();
  }

  deleteUser({ Id }: ChurchServiceUserDto): void {
    const filter = { ...this.list.listedBy, SelectAll: false, SelectedOrExcludedIds: [Id] };
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.account.deleteUser(filter),
      () => this.view.table.removeRowFromGrid(Id),
    );
  }

  deleteSelected(): void {
    const request = this.operations.describe(this.list.listedBy, this.view.table.selectedRows, BulkOperationType.Delete);
    this.requests.confirmAndSave(
      { msgKey: 'common.DeleteConfirmationUser' },
      () => this.account.deleteUser(request),
      () => this.refresh(),
      { notSaved: () => this.list.load() },
    );
  }

  notify({ MemberShipId, FullName }: ChurchServiceUserDto): void {
    this.notificationDialog.openDialog({ usersList: [{ Key: MemberShipId, Value: FullName }], hideCommunicateWithFilter: true });
  }

  notifySelected(): void {
    this.notificationDialog.openDialog({
      url: 'Account/ListChurchServiceUsersForNotifications',
      filter: this.filterWithSelection,
      hideCommunicateWithFilter: true,
      callBack: (isSent) => isSent && this.view.table.clearSelection(),
    });
  }

  private refresh(): void {
    this.view.table.clearSelection();
    this.list.load();
  }
}
