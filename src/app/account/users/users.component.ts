import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, OnInit, ViewChild } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { Constants } from '@app/core/constants/constants';
import { ScreenWidth } from '@app/core/constants/limits';
import type { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { WindowWidth } from '@app/core/window/window-width';
import { SelectComponent } from '@app/shared/controls/select.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { FabChildDirective } from '@app/shared/floating-action/fab-child.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PnDatePipe, PnDateTimePipe, PnTimePipe } from '@app/shared/pipes';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { SearchComponent } from '@app/shared/search/search.component';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE, type TableComponent } from '@app/shared/table/table';
import { RoleTypeComponent } from '../roles/role-type.component';
import type { ChurchServiceUserDto } from './user-records';
import { UsersManager } from './users.manager';

/** Who may sign in to the church service, and with which role. */
@Component({
  selector: 'pn-users',
  imports: [
    BulkButtonComponent,
    ExportButtonComponent,
    FabBtnDirective,
    FabChildDirective,
    IconComponent,
    LabelValuePairComponent,
    MatCheckbox,
    MatMenuModule,
    MatTooltip,
    MemberInfoComponent,
    NgTemplateOutlet,
    PnDatePipe,
    PnDateTimePipe,
    PnTimePipe,
    ReactiveFormsModule,
    ReportFilterComponent,
    RoleTypeComponent,
    RowMenuButtonComponent,
    SearchComponent,
    SelectComponent,
    SelectionCountComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './users.component.html',
  styleUrl: '../account-list.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UsersComponent extends BaseComponent implements OnInit {
  private readonly settings = inject(Globals).currentUserSettingsVm;
  private readonly windowWidth = inject(WindowWidth).pixels;

  @ViewChild('table', { static: true }) readonly table!: TableComponent<ChurchServiceUserDto>;
  readonly model = {
    isHierarchical: !!this.settings?.IsHierarchical,
    ministries: [] as KeyValue<number, string>[],
    roles: [] as KeyValue<number, string>[],
  };
  readonly filterForm = inject(NonNullableFormBuilder).group({ ServiceId: 0, RoleId: 0 });

  protected readonly manager = new UsersManager(this, inject(DestroyRef));
  protected readonly list = this.manager.list;
  protected readonly rights = inject(PermissionService).holders;
  protected readonly modals = inject(PnModalService);
  protected readonly paths = Actions.Account.Users;
  /** On an upright tablet the table has no room for a column of ministries. */
  protected readonly isPlaceBelowRole = computed(() => this.windowWidth() < ScreenWidth.desktopView);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.manager.open();
  }

  protected canEdit(user: ChurchServiceUserDto): boolean {
    if (user.IsOwnerUser && !this.rights.accountOwner.edit) return false;
    return user.CanEditUser && user.UserStatus !== Constants.UserStatus.RejectInvitation;
  }

  protected canDelete(user: ChurchServiceUserDto): boolean {
    if (user.IsOwnerUser && !this.rights.accountOwner.delete) return false;
    return user.CanDeleteUser && !!this.settings?.CanDeleteUsers && user.MemberShipId !== this.settings.CurrentLoggedInUserId;
  }

  protected hasMenu(user: ChurchServiceUserDto): boolean {
    return this.canEdit(user) || this.canDelete(user) || this.rights.members.notification || this.model.isHierarchical;
  }

  protected openRoles(user: ChurchServiceUserDto): void {
    this.modals.openModal(`ManageRoles/${user.MemberShipId}`);
  }
}
