/*
 * Lists the roles page by page and offers to open, copy, change or delete them as far as each
 * row's flags allow. `ListPage` holds the filter and the rows and calls back into `RoleService`
 * for each page. A change announced through the modal hub reloads the list, and so does a deletion
 * made here.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { TABLE } from '@app/shared/table/table';
import { RoleService } from './role.service';
import type { RoleRow, RolesFilter } from './role-records';
import { lookOfRoleType, RoleTypeComponent } from './role-type.component';

/** The roles that users can be given. The service says with each what may be done to it. */
@Component({
  selector: 'pn-users-roles',
  imports: [
    FabBtnDirective,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    NgTemplateOutlet,
    RoleTypeComponent,
    RowMenuButtonComponent,
    SearchComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './users-roles.component.html',
  styleUrl: '../account-list.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UsersRolesComponent extends BaseComponent implements OnInit {
  readonly model = { isOwnerOrAdminOnRoot: false };
  /**
   * The callback uses `this.service`, a field that is initialised further down, so it mustn't run
   * before construction is over; the first load waits for `ngOnInit`. The tap takes the
   * account-wide flag out of the same answer, and a null answer leaves the flag as it was.
   */
  protected readonly list = new ListPage<RolesFilter, RoleRow>(
    inject(DestroyRef),
    { Page: 1, PageSize: 20, SearchText: '', Sort: null },
    (filter) =>
      this.service
        .getServiceUserRoles(filter)
        .pipe(tap((list) => list && (this.model.isOwnerOrAdminOnRoot = list.IsOwnerOrAdminOnRoot))),
  );
  protected readonly paths = Actions.Account.UsersRoles;
  protected readonly lookOf = lookOfRoleType;
  private readonly rights = inject(PermissionService).holders;
  private readonly service = inject(RoleService);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.list.reloadOn(this.hub.userRolesChangedAnnounced$);
    this.list.load();
  }

  /**
   * The user needs the account read right and the row at least one permitted action; otherwise the
   * menu would open empty.
   */
  protected hasMenu(role: RoleRow): boolean {
    return this.rights.account.read && (role.CanBeCopied || role.CanBeUpdated || role.CanBeDeleted);
  }

  /**
   * Without a role the bare path is opened; with role 7 the id is appended, as in `path/7`.
   */
  protected open(path: string, role?: RoleRow): void {
    this.modals.openModal(role ? `${path}/${role.Id}` : path);
  }

  /**
   * A role that is still in use is never sent for deletion: with a `CountOfUsers` of 3 the user
   * only gets an alert. With 0 they are asked first, and the list is loaded again once the
   * deletion has gone through.
   */
  protected deleteRole({ Id, CountOfUsers }: RoleRow): void {
    if (CountOfUsers > 0)
      this.dialogs.openAlertDialog({ msgKey: 'usersRoles.cantDeleteRoleMsg', actionKey: 'dialog.ok', size: 'md' });
    else
      this.requests.confirmAndSave(
        { msgKey: 'usersRoles.deleteRoleConfirmMsg' },
        () => this.service.deleteRole(Id),
        () => this.list.load(),
      );
  }
}
