import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import type { Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { MemberListType, type MemberRow, type MemberRowUpdate, type MembersGridColumn } from '@app/people';
import { MembersListComponent } from '@app/people/screens';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import { ConfessionReportService } from './confession-report.service';

const COLUMNS: MembersGridColumn[] = [
  { titleKey: 'confession.LastConfessionDate', field: 'LastConfessionDate', isDate: true, addHeaderAsMobileDesc: true },
  { titleKey: 'confession.NextConfessionDate', field: 'NextConfessionDate', isDate: true, addHeaderAsMobileDesc: true },
  { titleKey: 'confession.LatePeriod', field: 'LatePeriod', addHeaderAsMobileDesc: true },
];

/** The people whose next confession date has passed. */
@Component({
  imports: [MembersListComponent, PageHeaderComponent],
  template: `<pn-page-header key="reports.lateConfessionPeopleReport" />
    <pn-members-list
      fullNameField="MemberName"
      [memberType]="memberType"
      [columns]="model.extraColumns"
      [actionsServiceUrl]="model.actionsServiceUrl"
      [hideCommunicateWithFilter]="true"
      [hideExport]="true"
      [data]="model.displayedMembersDataSource"
      (refreshData)="readMembers()"
      (updateMemberRow)="updateMemberRow($event)"
    />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LateConfessionMembersComponent extends BaseComponent implements OnInit {
  readonly model = {
    extraColumns: COLUMNS,
    actionsServiceUrl: Actions.Confession.Report.lateConfessionMembersActionsUrl,
    displayedMembersDataSource: undefined as GridDataSource<MemberRow> | undefined,
  };
  protected readonly memberType = MemberListType.NormalMember;
  private readonly service = inject(ConfessionReportService);
  private readonly changes = inject(ManageConfessionCommunicationService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private listing?: Subscription;

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.listen(this.changes.confessionChangedAnnounced$, () => this.readMembers());
  }

  protected readMembers(): void {
    this.listing?.unsubscribe();
    this.listing = this.requests.load(this.service.listLateConfessionMembers(), (answer) => {
      if (answer?.Data !== undefined) this.model.displayedMembersDataSource = answer;
    });
  }

  protected updateMemberRow({
    tableData,
    updatedMember: { Id, FullName, PhotoPath },
    updatedDataCallBack,
  }: MemberRowUpdate): void {
    updatedDataCallBack(tableData.map((row) => (row.Id === Id ? { ...row, MemberName: FullName, PhotoPath } : row)));
  }
}
