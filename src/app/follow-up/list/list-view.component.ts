import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, OnInit, viewChild } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { ScreenWidth } from '@app/core/constants/limits';
import { RoleType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { WindowWidth } from '@app/core/window/window-width';
import { SearchPanelButtonComponent } from '@app/shared/filter-menu/search-panel-button.component';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnDatePipe, PnTimePipe } from '@app/shared/pipes';
import { SearchComponent } from '@app/shared/search/search.component';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE, TableComponent } from '@app/shared/table/table';
import { TableStyleDirective } from '@app/shared/table/table-style.directive';
import { ManageFollowUpModalService } from '../dialog/manage-follow-up-modal.service';
import { FollowUpBulkActionsComponent } from './follow-up-bulk-actions.component';
import { FollowUpFilterComponent } from './follow-up-filter.component';
import { ListViewManager } from './list-view.manager';

/** From this width of the window all columns fit beside the open panel. */
const ROOMY_WIDTH = 1680;

/** The follow-ups of the church service, a page at a time. */
@Component({
  selector: 'pn-followup-list-view',
  imports: [
    MainButtonDirective,
    FabBtnDirective,
    FollowUpBulkActionsComponent,
    FollowUpFilterComponent,
    IconComponent,
    MatMenuModule,
    MemberInfoComponent,
    NgTemplateOutlet,
    PersonLinkComponent,
    PnDatePipe,
    PnTimePipe,
    RowMenuButtonComponent,
    SearchComponent,
    SearchPanelButtonComponent,
    SelectionCountComponent,
    TABLE,
    TableStyleDirective,
    TranslatePipe,
  ],
  templateUrl: './list-view.component.html',
  styleUrl: './list-view.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListViewComponent extends BaseComponent implements OnInit {
  private readonly table = viewChild.required(TableComponent);
  protected readonly manager = new ListViewManager(() => this.table().clearSelection());
  readonly model = this.manager.model;
  protected readonly list = this.manager.list;
  protected readonly dialog = inject(ManageFollowUpModalService);
  protected readonly rights = inject(PermissionService).holders;
  protected readonly isUserGroupLeader = inject(Globals).currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
  private readonly pages = inject(PnNavigation);
  private readonly width = inject(WindowWidth);

  /** A phone sends texts by itself. */
  protected get allowBulkSelection(): boolean {
    const { followUp, members } = this.rights;
    return followUp.delete || members.export || members.sms || members.email || members.notification || environment.isNative;
  }

  /** Notes, action and type then give way, so that a row's status and buttons stay in sight. */
  protected get isCramped(): boolean {
    return this.width.pixels() < (this.model.isAdvancedSearch ? ROOMY_WIDTH : ScreenWidth.desktopView);
  }

  protected get isMobileView(): boolean {
    return this.isMobile() || this.isIpadPortrait();
  }

  ngOnInit(): void {
    this.manager.start();
  }

  protected navigateToFollowupStatisticsReport(): void {
    void this.pages.navigate(Actions.Core.Report.followUpStatisticsUrl);
  }
}
