import { ChangeDetectionStrategy, Component, DestroyRef, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ArchiveOption, MemberReportType } from '@app/core/enums/enums';
import {
  MemberDashboardService,
  MemberListType,
  type MemberRow,
  type MembersGridColumn,
  type MembersGridMenuAction,
} from '@app/people';
import { MembersListComponent } from '@app/people/screens';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { ReportService } from '../shared/report.service';
import { RESTORE_QUESTION } from '../shared/report-defaults';
import { PeopleListHost } from './people-list-host';

/** The people who were archived, and the way back. */
@Component({
  imports: [MembersListComponent, PageHeaderComponent, SearchComponent, TranslatePipe],
  template: `<pn-page-header key="reports.archivedPeopleReport" />
    <div class="pn-list-bar">
      <pn-search [placeholder]="'followUp.textPlaceholder' | translate" (filterText)="searchFilter($event)" />
    </div>
    <pn-members-list
      [memberType]="memberType"
      [columns]="columns"
      [extraMenuActions]="menuActions"
      [actionsServiceUrl]="people.actionsServiceUrl"
      [data]="people.data"
      [usedFilter]="people.usedFilter"
      (refreshData)="people.readMembers(criteria, $event)"
      (updateMemberRow)="people.updateMemberRow($event)"
      (customAction)="restore($event.member)"
      (click)="followLink($event)"
    />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ArchivedMemberReportComponent {
  private readonly service = inject(ReportService);
  private readonly dashboards = inject(MemberDashboardService);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly membersList = viewChild.required(MembersListComponent);

  protected readonly memberType = MemberListType.ArchivedMember;
  protected readonly criteria = { MemberReportType: MemberReportType.Archived, SearchText: '' };
  protected readonly people = new PeopleListHost(inject(DestroyRef), (filter) => this.service.listArchivedMembers(filter));
  protected readonly columns: MembersGridColumn[] = [
    { titleKey: 'membersPage.mobile', field: 'Mobile', cssClass: 'text-nowrap' },
    {
      titleKey: 'member.archivedBy',
      field: 'ArchivedByNameLink',
      templateFunc: (row) => String(row['ArchivedByNameLink'] ?? ''),
      addHeaderAsMobileDesc: true,
    },
    { titleKey: 'member.archivedOn', field: 'ArchivedOn', isDate: true, addHeaderAsMobileDesc: true },
  ];
  protected readonly menuActions: MembersGridMenuAction[] = [
    { actionName: 'restore', textKey: 'archived.restore', isVisible: () => true },
  ];

  protected searchFilter(text: string): void {
    this.criteria.SearchText = text;
    this.membersList().reloadGrid();
  }

  /** The list hears the announcement and loads itself anew. */
  protected restore({ Id }: MemberRow): void {
    this.requests.confirmAndSave(
      RESTORE_QUESTION,
      () => this.dashboards.toggleArchiveMember({ Id, Option: ArchiveOption.Restore }),
      () => this.hub.announceMembersChanged({ result: null, memberId: Id, isQuickAdd: false, action: ChangeAction.Restore }),
    );
  }

  /** The name of who archived somebody comes as a link to a page that opens as a dialog. */
  protected followLink(click: MouseEvent): void {
    const path = (click.target as Element).closest('a')?.pathname;
    if (!path || !this.modals.getUrlModalKey(path)) return;
    click.preventDefault();
    this.modals.openModal(path);
  }
}
