/*
 * Shows a church's public events, with the church, the calendars and the title chosen by the query
 * of the address. The constructor starts two independent requests that fill one shared model, in
 * whichever order they are answered. The events replace the skeleton, and the number of days goes
 * into the title.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { QueryStrings } from '@app/core/constants/addresses';
import { EventCommonService, MemberEventService, type OccurrenceCardVm } from '@app/events';
import { LightEventComponent } from '@app/events/member-screens';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';

/** A church's coming events for everybody, on its own or inside another site. */
@Component({
  imports: [LightEventComponent, SkeletonComponent, TranslatePipe],
  template: `@if (hasTitle) {
      <h1>{{ 'dashboardPage.eventsWidgetTitle' | translate: { daysCount: model.daysCount } }}</h1>
    }
    @if (model.instances) {
      <pn-light-event [instances]="model.instances" />
    } @else {
      <pn-skeleton [length]="10" [hideAvatar]="true" />
    }`,
  styles: `
    :host {
      display: block;
    }
    h1 {
      margin-block: 0 var(--space-3);
      font-size: var(--text-l);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventsComponent {
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  /**
   * Only the exact text "false" hides the title; a missing or empty value shows it.
   */
  protected readonly hasTitle = this.query.get(QueryStrings.title) !== 'false';
  /**
   * Null means that no answer has come yet and keeps the skeleton. An empty list is an answer,
   * which is why the request below turns a missing result into one.
   */
  protected readonly model = { instances: null as OccurrenceCardVm[] | null, daysCount: 0 };

  constructor() {
    const requests = new ScreenRequests(inject(DestroyRef));
    const [churchId, calendars] = [QueryStrings.churchId, QueryStrings.calendars].map((key) => this.query.get(key) ?? '');
    requests.load(
      inject(MemberEventService).getPublicEventsPage(churchId, calendars),
      (found) => (this.model.instances = found ?? []),
    );
    // Until this is answered, the title is given 0 days.
    requests.load(
      inject(EventCommonService).getEventsCardsConfigurations(false, churchId),
      (configuration) => (this.model.daysCount = configuration?.UpcomingEventsDurationInDays ?? 0),
    );
  }
}
