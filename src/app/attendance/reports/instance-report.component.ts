import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DashboardCardComponent } from '@app/shared/dashboard-card/dashboard-card.component';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { TABLE } from '@app/shared/table/table';
import { EventBaseReportComponent } from './event-base-report.component';

/** Who came to an event that doesn't repeat. */
@Component({
  imports: [
    DashboardCardComponent,
    ExportButtonComponent,
    FormsModule,
    MemberInfoComponent,
    PageHeaderComponent,
    ReportFilterComponent,
    SelectComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './instance-report.component.html',
  styleUrl: './reports.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InstanceReportComponent extends EventBaseReportComponent implements OnInit {
  private readonly hub = inject(ModalCommunication);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.getEventGroups();
    this.load();
    this.requests.listen(this.hub.membersChangeAnnounced$, ({ action }) => action === ChangeAction.Update && this.load());
  }

  protected load(): void {
    this.startOver();
    const filter = this.timedFilter;
    this.read(this.service.getEventAttendanceReport(filter), ({ EventName, Columns, Data }) =>
      this.showTable(
        EventName,
        (Columns ?? []).map(({ Value }) => Value),
        Data ?? [],
        filter,
      ),
    );
  }
}
