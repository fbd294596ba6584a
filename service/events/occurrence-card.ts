import type { OccurrenceCardVm } from '@app/events/occurrence-card-vm';
import { dateFormats } from '../admin/application-settings';
import { ChurchService, churchServices, TimeFormatMode } from '../admin/records';
import { seatsTaken } from '../booking/places';
import { Call } from '../framework/call';
import { momentText, writtenDay } from '../framework/days';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { calendarOfEvent } from './calendars';
import { attendeeCount, checkInFormId } from './neighbours';
import { checkInCodeOf, dayOf, Occurrence, spanOf } from './occurrences';

const MORNING: Text = { en: '{time} AM', ar: '{time} ص' };
const AFTERNOON: Text = { en: '{time} PM', ar: '{time} م' };

/** The occurrence as lists and cards get it. */
export function occurrenceCard(call: Call, occurrence: Occurrence): OccurrenceCardVm {
  const { store } = call;
  const { event, schedule } = occurrence;
  const church = store.get(churchServices, event.ChurchServiceId)!;
  const { start, end } = spanOf(occurrence);
  const now = momentText(store.clock.now);
  const freeSeats = event.IsBookingEnabled ? remainingSeats(store, occurrence) : null;
  const isOpen = event.IsBookingEnabled && !schedule?.IsBookingDisabled && now < end;
  return {
    EventId: event.Id,
    ScheduleId: schedule?.Id ?? 0,
    ScrambledScheduleId: schedule?.ScrambledId ?? '',
    EventInstanceScrambledId: checkInCodeOf(occurrence),
    Date: occurrence.StartsOn,
    EndDate: occurrence.EndsOn,
    DateString: writtenDay(dayOf(start), dateFormats[church.DateFormatMode]),
    StartTimeString: writtenTime(occurrence.StartsOn, church),
    EndTimeString: writtenTime(occurrence.EndsOn, church),
    IsAllDayEvent: event.IsAllDay,
    // A card shows both names when it gets both.
    EventName: occurrence.Name === event.Name ? undefined : event.Name,
    Name: occurrence.Name,
    CalendarColor: calendarOfEvent(store, event).Color,
    Privacy: event.Privacy,
    AttendeeType: event.AttendeeType,
    CountOfAttendees: schedule ? attendeeCount(store, schedule) : 0,
    IsRecurrence: event.Repeat !== null,
    IsHappeningNow: start <= now && now <= end,
    IsBookingEvent: event.IsBookingEnabled,
    IsBookingPerSchedule: event.IsBookingPerSchedules,
    IsAllowPayment: event.Payment !== null,
    IsAllowedForBooking: isOpen && freeSeats !== 0,
    IsFullyBooked: isOpen && freeSeats === 0,
    NumberOfAvailableSeats: freeSeats,
    IsBookingDisabled: schedule?.IsBookingDisabled ?? false,
    IsRestrictionRemoved: schedule?.IsRestrictionRemoved ?? false,
    HasMoreDetails: !!(occurrence.Description || occurrence.Photo || event.Location || occurrence.Sessions.length),
    IsSelfCheckInEnabled: occurrence.IsSelfCheckInEnabled,
    IsQRRequiredForSelfCheckIn: occurrence.IsQRRequiredForSelfCheckIn,
    CheckInFormId: checkInFormId(call, event) ?? '',
  };
}

/** Null for no limit. */
export function remainingSeats(store: Store, occurrence: Occurrence): number | null {
  return occurrence.MaxSeats === null ? null : Math.max(0, occurrence.MaxSeats - seatsTaken(store, occurrence));
}

/** "19:30" or "07:30 PM", as the church has chosen. */
export function writtenTime(moment: string, { TimeFormatMode: mode }: Readonly<ChurchService>): string {
  if (mode === TimeFormatMode.TwentyFourHoursFormat) return moment.slice(11, 16);
  const hour = Number(moment.slice(11, 13));
  return `${String(hour % 12 || 12).padStart(2, '0')}${moment.slice(13, 16)} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** As `writtenTime`, with the half of the day in the caller's language. */
export function spokenTime(call: Pick<Call, 'churchService' | 'say'>, moment: string): string {
  const [time, half] = writtenTime(moment, call.churchService).split(' ');
  return half ? call.say(half === 'AM' ? MORNING : AFTERNOON, { time }) : time;
}
