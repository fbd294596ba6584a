import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import type { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import type { RatePeriod } from '@app/shared/rate-report/rate-records';
import { RateReportComponent } from '@app/shared/rate-report/rate-report.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { MeetingsReportService } from './meetings-report.service';

@Component({
  imports: [FieldLabelComponent, FormsModule, RateReportComponent, SelectComponent, TranslatePipe],
  template: `<pn-rate-report
    #report
    titleKey="reports.attendanceRateReport"
    valueTitleKey="reportRate.attendance"
    fileName="Attendance Rate Report"
    [read]="read"
  >
    @if (groups.length > 1) {
      <div>
        <lbl for="rate-group" [label]="'eventReportPage.groups' | translate" />
        <pn-select name="rate-group" [list]="groups" [ngModel]="groupId" (ngModelChange)="groupId = $event; report.reload()" />
      </div>
    }
  </pn-rate-report>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AttendanceRateComponent extends BaseComponent implements OnInit {
  protected groups: KeyValue<number, string>[] = [];
  protected groupId = 0;
  private readonly service = inject(MeetingsReportService);
  private readonly rights = inject(PermissionService).holders;
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly read = ({ year, frequency, month }: RatePeriod) =>
    this.service.readAttendanceRate({ year, rateFilter: frequency, groupId: this.groupId, month });

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    if (this.rights.groups.read) this.requests.load(this.service.listGroupsWithMeeting(), (groups) => (this.groups = groups));
  }
}
