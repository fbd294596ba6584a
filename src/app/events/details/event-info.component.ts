import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AttendeeType, FrequencyType, RoleType, SeatsType } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { SrcDirective } from '@app/shared/images/src.directive';
import { TrackAnchorLinksDirective } from '@app/shared/layout/track-anchor-links.directive';
import { MapEmbedComponent } from '@app/shared/map/map-embed.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { SafePipe } from '@app/shared/pipes';
import { ListSessionsComponent } from '@app/shared/sessions/list-sessions.component';
import { clockTime } from '../lines/clock-time';
import { EventHelper } from '../lists/event-helper';
import { OccurrenceCardVm } from '../occurrence-card-vm';
import { EventDetailsVm } from '../records/event-views';
import { lastDayOf } from './last-day';

type Fact = [labelKey: string, value: string | number | undefined];

/** The facts of an event: description, place, settings, groups and sessions. */
@Component({
  selector: 'pn-event-info',
  imports: [
    ListSessionsComponent,
    MapEmbedComponent,
    NoDataResultComponent,
    SafePipe,
    SrcDirective,
    TrackAnchorLinksDirective,
    TranslatePipe,
  ],
  templateUrl: './event-info.component.html',
  styleUrl: './event-info.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventInfoComponent {
  readonly event = input.required<EventDetailsVm>();
  /** The occurrence of a one-time event. */
  readonly eventInstance = input<OccurrenceCardVm>();
  private readonly formats = inject(DateFormatService);
  private readonly globals = inject(Globals);
  private readonly helper = inject(EventHelper);
  private readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly translate = inject(TranslateService);

  protected readonly isGroupsSectionVisible = computed(
    () =>
      this.event().AttendeeType === AttendeeType.Groups &&
      this.globals.currentUserSettingsVm?.SecurityRoleType !== RoleType.GroupLeader,
  );

  protected readonly isEventMultiDates = computed(
    () => this.event().StartDate.slice(0, 10) !== lastDayOf(this.event(), this.formats.dateStringFormat),
  );

  protected readonly facts = computed(() => {
    const { translate } = this;
    const event = this.event();
    const header = event.EventHeaderItems;
    const repeats = header.IsRecurrence;
    const hasTimes = !repeats && !event.IsAllDayEvent;
    const time = (text: string) => this.formats.getTimeFormat(`${event.StartDate.slice(0, 10)}T${clockTime(text)}`);
    const facts: (Fact | false)[] = [
      repeats
        ? ['events.lastDateForRecurring', event.EndDate || translate.instant('events.notSpecify')]
        : ['common.Date', this.formats.getDateFormat(event.StartDate)],
      hasTimes && ['common.fromTime', time(event.StartTime)],
      hasTimes && ['common.toTime', time(event.EndTime)],
      ['calendar.calender', event.CalendarName],
      ['common.attendance', translate.attendanceTypes.find(({ Key }) => Key === event.AttendeeType)?.Value],
      repeats && header.RecurrenceType !== FrequencyType.Daily && ['events.recurrenceEach', header.DetailsPartOne],
      event.IsBookingEnabled && ['schedulePage.booking', this.seatsOf(event)],
      ['schedulePage.visibility', translate.privacyEvents.find(({ value }) => value === header.Privacy)?.text],
      repeats ? ['events.eventRecurrence', this.helper.getRecurrenceTypeName(header)] : this.figure(),
    ];
    return facts.filter((fact) => fact !== false);
  });

  private seatsOf({ MaxSeats, SeatsType: per }: EventDetailsVm): string {
    if (MaxSeats === null) return this.translate.instant('schedulePage.unlimited');
    return this.translate.instant(per === SeatsType.Family ? 'events.seatsPerFamily' : 'events.seatsPerPerson', {
      count: MaxSeats,
    });
  }

  /** The seats left while people can register, and afterwards how many came. */
  private figure(): Fact | false {
    const one = this.eventInstance();
    if (!one) return false;
    if (!one.IsAllowedForBooking && !one.IsFullyBooked)
      return one.AttendeeType !== AttendeeType.NoAttendee && ['events.attended', one.CountOfAttendees];
    const seats = one.IsFullyBooked ? this.translate.instant('eventBookingPage.fullyBooked') : (one.NumberOfAvailableSeats ?? '');
    return this.rights.booking && !!this.event().MaxSeats && ['eventBookingPage.ticketsCount', seats];
  }
}
