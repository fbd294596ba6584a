/*
 * Gives the shared rate report a function to read its points with, and makes it read again when a
 * person is added or deleted elsewhere in the app. The period comes from the report itself; this
 * screen turns it into the service's filter and passes the answer back.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { RatePeriod } from '@app/shared/rate-report/rate-records';
import { RateReportComponent } from '@app/shared/rate-report/rate-report.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ReportService } from '../shared/report.service';

/** How many people joined in each week, month or year. */
@Component({
  imports: [RateReportComponent],
  template: `<pn-rate-report
    titleKey="reports.newPeopleRateReport"
    valueTitleKey="reportRate.newMembers"
    fileName="New People Rate Report"
    wholeNumbers
    [read]="read"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NewMembersRateComponent extends BaseComponent implements OnInit {
  private readonly service = inject(ReportService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly report = viewChild.required(RateReportComponent);

  /**
   * An arrow function in a field, because the template hands it over as a value and `this` must
   * still be the screen when the report calls it.
   */
  protected readonly read = ({ year, frequency, month }: RatePeriod) =>
    this.service.readNewMembersRate({ year, newMembersRateFilter: frequency, month });

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    // Other changes to a person don't reload the chart. The report is looked up when an
    // announcement comes, not while this method runs, since a required view child throws before
    // the view exists.
    this.requests.listen(this.hub.membersChangeAnnounced$, ({ action }) => {
      if (action === ChangeAction.Add || action === ChangeAction.Delete) this.report().reload();
    });
  }
}
