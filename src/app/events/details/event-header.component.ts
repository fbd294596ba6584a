import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FrequencyType } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { EventDateTimeComponent } from '../lines/event-date-time.component';
import { EventDetailsVm } from '../records/event-views';
import { lastDayOf } from './last-day';

/** An event's name, and when it takes place. */
@Component({
  selector: 'pn-event-header',
  imports: [EventDateTimeComponent],
  template: `@let header = event().EventHeaderItems;
    <span class="marker" [style.background]="header.CalendarColor"></span>
    <div>
      <h2>
        <bdi>{{ header.EventName }}</bdi>
      </h2>
      @if (header.IsRecurrence) {
        {{ header.DetailsPartOne }} {{ header.RecurrenceType === daily ? '-' : '' }}
        <span class="d-inline-block" [innerHTML]="header.DetailsPartTwo"></span>
      } @else {
        <pn-event-date-time [event]="times()" />
      }
    </div>`,
  styles: `
    :host {
      display: flex;
      gap: var(--space-3);
      min-width: 0;
    }
    .marker {
      flex: 0 0 15px;
      border-radius: var(--corner-s);
    }
    h2 {
      margin: 0;
      font-size: var(--text-xxl);
      overflow-wrap: anywhere;

      @media (width < 768px) {
        font-size: var(--text-xl);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventHeaderComponent {
  /** With `DetailsPartOne` already in the person's language: see `EventHelper`. */
  readonly event = input.required<EventDetailsVm>();
  protected readonly daily = FrequencyType.Daily;
  private readonly formats = inject(DateFormatService);

  protected readonly times = computed(() => {
    const event = this.event();
    return {
      Date: event.StartDate,
      EndDate: lastDayOf(event, this.formats.dateStringFormat),
      StartTimeString: event.StartTime,
      EndTimeString: event.EndTime,
      IsAllDayEvent: event.IsAllDayEvent,
    };
  });
}
