import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { MemberListType, type MemberRow, type MembersGridFilter } from '@app/people';
import { MembersListComponent } from '@app/people/screens';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import type { GridDataSource } from '@app/shared/table/table-records';
import { EventBaseReportService } from './event-base-report.service';

/** The people behind one column of the chart. */
@Component({
  imports: [MembersListComponent, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <ng-container ngProjectAs="[title]">{{ 'common.theMembers' | translate }}</ng-container>
    <div content>
      <pn-members-list
        fullNameField="FullName"
        [insideModal]="true"
        [hideCommunicateWithFilter]="true"
        [memberType]="memberType"
        [actionsServiceUrl]="actionsUrl"
        [usedFilter]="usedFilter"
        [data]="people"
        (refreshData)="load($event)"
        (updateMemberRow)="load()"
      />
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AttendedMembersComponent extends OperationDialog<{ ScheduleId: number; Gender: number; GroupId: number }> {
  protected readonly memberType = MemberListType.NormalMember;
  protected readonly actionsUrl = Actions.Meeting.EventReports.getScheduleAttendedMembersBulkActions;
  protected people?: GridDataSource<MemberRow> | null;
  private readonly service = inject(EventBaseReportService);
  protected usedFilter: object = this.data;
  private page?: MembersGridFilter;

  protected load(page = this.page): void {
    this.page = page;
    const filter = { ...page, ...this.data };
    this.usedFilter = filter;
    this.requests.load(this.service.getScheduleAttendedMembers(filter), (people) => (this.people = people));
  }
}
