import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, TemplateRef, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatMenuModule } from '@angular/material/menu';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { SendByDirective } from '@app/communication';
import { Actions } from '@app/core/constants/actions';
import { BulkOperationType, FamilySearchType, SortDirection } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { environment } from '@app/core/settings/environment';
import { TranslateService } from '@app/core/translate/translate.service';
import type { LinkMemberDialogData } from '@app/people';
import { LinkMemberWithUserEntryComponent } from '@app/people/screens';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { CHANNELS } from '@app/shared/dialogs/message-channels';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnDateTimePipe } from '@app/shared/pipes';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE, TableComponent } from '@app/shared/table/table';
import { MemberAccessSettingsService } from '../access-settings/member-access-settings.service';
import { MemberRequestsService } from './member-requests.service';
import type { PendingApprovalRequestVm as MemberRequest, PendingApprovalsFilter } from './request-records';

const { controllerName, getAvailableMembersToPendingApprovalConnect } = Actions.Core.MemberAccessSettings;

/** The people who asked for access to the member area and wait for an answer. */
@Component({
  imports: [
    BulkButtonComponent,
    ConfirmTemplateComponent,
    ExportButtonComponent,
    FormsModule,
    IconComponent,
    MatCheckbox,
    MatMenuModule,
    MemberInfoComponent,
    NgTemplateOutlet,
    PersonLinkComponent,
    PnDateTimePipe,
    ReportFilterComponent,
    RouterOutlet,
    SearchComponent,
    SelectComponent,
    SelectionCountComponent,
    SendByDirective,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './member-requests.component.html',
  styleUrl: './member-requests.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberRequestsComponent {
  @ViewChild(TableComponent) private readonly table?: TableComponent<MemberRequest>;
  private readonly service = inject(MemberAccessSettingsService);
  private readonly translate = inject(TranslateService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly navigation = inject(PnNavigation);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly isAdministrator = inject(MemberSecurityService).isAdminOrOwner();
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly answers = inject(MemberRequestsService);
  protected readonly rights = inject(PermissionService).holders;
  protected readonly channels = CHANNELS;
  protected readonly allowSelection = this.rights.members.email || this.rights.members.sms || environment.isNative;
  protected readonly operations = BulkOperationType;
  protected readonly actionsServiceUrl = `${controllerName}/ListMemberAccessPendingApprovals`;
  protected readonly defaultSort = { Member: 'RequestDate', SortDirection: SortDirection.Ascending };
  protected readonly flagChoices = [
    { Key: 'all', Value: this.translate.instant('memberRequests.all') },
    { Key: 'flagged', Value: this.translate.instant('memberRequests.flag.flagged') },
    { Key: 'notFlagged', Value: this.translate.instant('memberRequests.flag.notFlagged') },
  ];

  protected readonly list = new ListPage<PendingApprovalsFilter, MemberRequest>(
    inject(DestroyRef),
    {
      Page: 1,
      PageSize: 20,
      SearchText: '',
      Sort: null,
      IsFlagged: null,
      IsIncludeFamilyMembers: true,
      SelectAll: false,
      OperationType: BulkOperationType.List,
      SelectedOrExcludedIds: [],
      ExtraInfo: '',
      CommunicateWith: FamilySearchType.All,
    },
    (filter) =>
      this.service.listMemberAccessPendingApprovals(filter).pipe(
        map((answer) => {
          if (answer) this.answers.ministriesAllowedToAcceptRequests = answer.Ministries;
          return answer?.PendingApprovalRequests;
        }),
      ),
  );

  constructor() {
    this.requests.listen(inject(ModalCommunication).membersChangeAnnounced$, this.reload);
    this.list.load();
  }

  protected readonly reload = (): void => {
    this.table?.clearSelection();
    this.list.load();
  };

  protected filterBy(change: Partial<PendingApprovalsFilter>): void {
    this.table?.clearSelection();
    this.list.loadFirstPage(change);
  }

  protected filterFor(OperationType: BulkOperationType): PendingApprovalsFilter {
    const { selectAll, selectedOrExcludedIds } = this.list.selection;
    const SelectAll = selectAll || !selectedOrExcludedIds.length;
    return { ...this.list.listedBy, OperationType, SelectAll, SelectedOrExcludedIds: selectedOrExcludedIds };
  }

  protected exportRequests(): void {
    this.service.exportMembersPendingApprovals(this.filterFor(BulkOperationType.Export));
  }

  protected toggleFlag(row: MemberRequest): void {
    const IsFlagged = (row.IsFlagged = !row.IsFlagged);
    const notSaved = () => (row.IsFlagged = !IsFlagged);
    this.requests.save(this.service.updateFlag({ IsFlagged, MemberId: row.Id }), undefined, { alongside: true, notSaved });
  }

  /** Whoever is recorded already and isn't linked would be in the church twice, so the question names that person. */
  protected accept(row: MemberRequest, knownQuestion: TemplateRef<unknown>, toMinistry = false): void {
    const chooseMinistry = () => void this.answers.acceptToMinistry(row.Id, this.reload);
    if (!this.rights.memberAccess.link || row.IsConnected || !row.SuggestedMemberId) {
      if (toMinistry) chooseMinistry();
      else this.answers.confirmAcceptRequest(row.Id, row.FullName, this.reload);
      return;
    }
    this.requests.listen(this.dialogs.openDialog(knownQuestion, row).afterClosed(), (isAccepted) => {
      if (!isAccepted) return;
      if (toMinistry) chooseMinistry();
      else this.answers.acceptRequest(row.Id, this.reload);
    });
  }

  protected link(row: MemberRequest): void {
    this.requests.save(this.connect(row, row.SuggestedMemberId), () => (row.IsConnected = true));
  }

  protected unlink(row: MemberRequest): void {
    const msg = this.translate.instantHtml('memberRequests.unLinkConfirmMsg', { name: row.SuggestedMemberName });
    this.requests.confirmAndSave(
      { msg, actionKey: 'linkMembers.unlink', cancelKey: 'common.No' },
      () => this.connect(row, null),
      () => (row.IsConnected = false),
    );
  }

  protected linkWithOther(row: MemberRequest): void {
    const data: LinkMemberDialogData = {
      listAllMembersUrl: getAvailableMembersToPendingApprovalConnect,
      titleMsgKey: 'memberRequests.linkWith',
      actionMsgKey: 'linkMembers.link',
      service: (memberId) => this.connect(row, memberId),
    };
    const closed = this.dialogs.openDialog(LinkMemberWithUserEntryComponent, data, 'md').afterClosed();
    this.requests.listen(closed, (answer) => answer?.Type && this.reload());
  }

  /** Only administrators may open the settings. */
  protected goBack(): void {
    const dashboard = '/Core/Dashboard';
    const isForDashboard = !this.isAdministrator || this.previousRoute.getPreviousUrl().includes(dashboard);
    void this.navigation.navigate(isForDashboard ? dashboard : Actions.Core.MemberAccess.pageUrl);
  }

  private connect({ Id }: MemberRequest, ConnectedMemberId: number | null) {
    return this.service.connectPendingApprovalToMember({ Id, ConnectedMemberId });
  }
}
