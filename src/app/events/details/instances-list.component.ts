import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { occurrencesRange } from '../lists/date-ranges';
import { InstanceCardComponent } from '../lists/instance-card.component';
import { OccurrenceCardVm } from '../occurrence-card-vm';
import { EventService } from '../records/event.service';

/** The occurrences of the event that the address names: a page of its own, and a part of the event's page. */
@Component({
  selector: 'pn-instances-list',
  imports: [DateRangeComponent, InstanceCardComponent, ReportFilterComponent],
  template: `<pn-report-filter id="instancesFilterForm" (apply)="filter()">
      <pn-date-range required [(from)]="range.StartDate" [(to)]="range.EndDate" />
    </pn-report-filter>
    @if (instances) {
      <div class="pn-card p-0 overflow-hidden">
        <pn-instance-card
          widthClass="w-100"
          [showMarker]="false"
          [instances]="instances"
          [isGroupLeaderCanEditEvent]="isGroupLeaderCanEditEvent"
        />
      </div>
    }`,
  host: { class: 'events-container d-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InstancesListComponent extends BaseComponent implements OnInit {
  @Input() isGroupLeaderCanEditEvent?: boolean;
  private readonly route = inject(ActivatedRoute);
  protected range!: Record<'StartDate' | 'EndDate', string | null | undefined>;
  protected instances?: OccurrenceCardVm[];
  private readonly events = inject(EventService);
  private readonly hub = inject(ModalCommunication);
  private readonly navigation = inject(PnNavigation);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private eventId = 0;
  private listing?: Subscription;

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.listen(this.route.params, ({ id }) => {
      this.eventId = Number(id);
      this.range = occurrencesRange(this.route.snapshot.queryParams);
      this.load();
    });
    this.requests.listen(this.hub.eventInstancesUpdatedAnnounced$, () => this.load());
  }

  protected filter(): void {
    const { StartDate: startDate, EndDate: endDate } = this.range;
    if (!startDate || !endDate) return;
    void this.navigation.updateUrl({ queryParams: { startDate, endDate } });
    this.load(this.instances);
  }

  /** A refused range leaves the cards as they are. After a change it doesn't: a deleted date would stay, too. */
  private load(shown: OccurrenceCardVm[] = []): void {
    const { StartDate, EndDate } = this.range;
    if (!StartDate || !EndDate) return;
    this.listing?.unsubscribe();
    this.listing = this.requests.load(
      this.events.getListEventSchedules(this.eventId, { StartDate, EndDate, CalendarsIds: [] }),
      (answer) => (this.instances = answer ? (answer.SchedulesList ?? []) : shown),
    );
  }
}
