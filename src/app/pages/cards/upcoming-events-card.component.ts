import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AttendeeType, EventPrivacy } from '@app/core/enums/enums';
import { isLoaded } from '@app/core/start/until-loaded';
import { TranslateService } from '@app/core/translate/translate.service';
import type { OccurrenceCardVm } from '@app/events';
import { LightEventComponent } from '@app/events/member-screens';
import { textAlignOf } from './card.component';
import type { CardValue } from './card-value';
import { CardViewBase } from './card-view-base';

@Component({
  selector: 'pn-upcoming-events-card',
  imports: [LightEventComponent, TranslatePipe],
  template: `
    <h2 [style.text-align]="textAlignOf(value.textAlignment)">
      <bdi>{{ value.title || ('dashboardPage.eventsWidgetTitle' | translate: { daysCount: value.days ?? 0 }) }}</bdi>
    </h2>
    @defer (when hasEvents()) {
      <div class="list"><pn-light-event [inert]="isInBuilder" [instances]="instances" /></div>
    }
  `,
  styles: `
    h2 {
      margin-block: var(--space-2);
      font-size: var(--text-l);
    }

    @media (width >= 769px) {
      .list {
        max-height: var(--events-max-height, 400px);
        overflow-y: auto;
      }
    }

    // One box scrolls, not two.
    .list ::ng-deep .box {
      max-height: none !important;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UpcomingEventsCardComponent extends CardViewBase {
  protected instances: OccurrenceCardVm[] = [];
  protected readonly hasEvents = isLoaded(() => import('@app/events/member-screens'));
  protected readonly textAlignOf = textAlignOf;
  private readonly translate = inject(TranslateService);

  override setValue({ eventCardInstances }: CardValue): void {
    this.instances = this.isInBuilder
      ? samples(this.translate.instant('schedulePage.eventModalTitle'))
      : (eventCardInstances ?? []);
  }
}

/** What the card will look like. */
function samples(name: string): OccurrenceCardVm[] {
  const both = {
    EventId: 101,
    ScheduleId: 0,
    ScrambledScheduleId: '',
    EventInstanceScrambledId: '',
    Date: '2022-08-15T00:00:00',
    DateString: '15/08/2022',
    IsAllDayEvent: false,
    IsAllowedForBooking: true,
    IsBookingEvent: true,
    IsBookingPerSchedule: true,
    Privacy: EventPrivacy.Public,
    AttendeeType: AttendeeType.NoAttendee,
    CountOfAttendees: 0,
  };
  return [
    {
      ...both,
      Name: `${name} 1`,
      CalendarColor: '#F5A623',
      EndDate: both.Date,
      StartTimeString: '7 PM',
      EndTimeString: '10:30 PM',
      NumberOfAvailableSeats: 45,
      IsFullyBooked: false,
    },
    {
      ...both,
      EventId: 102,
      Name: `${name} 2`,
      CalendarColor: '#039BE5',
      EndDate: '2022-08-17T00:00:00',
      StartTimeString: '10 AM',
      EndTimeString: '11:30 PM',
      NumberOfAvailableSeats: 0,
      IsFullyBooked: true,
    },
  ];
}
