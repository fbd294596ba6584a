import { FrequencyType } from '@app/core/enums/enums';
import { dayText, momentText, timeText } from '../framework/days';
import { ChurchEvent } from './records';

const WEEK = 7;

/** The start of the next occurrence after a given one, by the event's rule. */
const steps: Partial<Record<FrequencyType, (date: Date) => void>> = {
  [FrequencyType.Daily]: (date) => date.setDate(date.getDate() + 1),
  [FrequencyType.Weekly]: (date) => date.setDate(date.getDate() + WEEK),
  [FrequencyType.Every2Weeks]: (date) => date.setDate(date.getDate() + 2 * WEEK),
  [FrequencyType.Monthly]: (date) => date.setMonth(date.getMonth() + 1),
  [FrequencyType.Yearly]: (date) => date.setFullYear(date.getFullYear() + 1),
};

/** The event's occurrences that end after `from` and start before `until`, as cards show them. */
export function occurrences(event: Readonly<ChurchEvent>, from: Date, until: Date, language: string) {
  const length = new Date(event.EndsOn).getTime() - new Date(event.StartsOn).getTime();
  const step = steps[event.RecurrenceType];
  const found = [];
  const start = new Date(event.StartsOn);
  while (start < until) {
    const end = new Date(start.getTime() + length);
    if (end > from) found.push(card(event, start, end, from, language));
    if (!step) break;
    step(start);
  }
  return found;
}

function card(event: Readonly<ChurchEvent>, start: Date, end: Date, now: Date, language: string) {
  return {
    EventId: event.Id,
    ScheduleId: 0,
    ScrambledScheduleId: '',
    EventInstanceScrambledId: `${event.Id}-${dayText(start)}`,
    Date: momentText(start),
    EndDate: momentText(end),
    DateString: start.toLocaleDateString(language || 'en', { dateStyle: 'medium' }),
    StartTimeString: timeText(start, language),
    EndTimeString: timeText(end, language),
    IsAllDayEvent: false,
    EventName: event.Name,
    Name: event.Name,
    CalendarColor: event.CalendarColor,
    Privacy: event.Privacy,
    AttendeeType: event.AttendeeType,
    CountOfAttendees: 0,
    IsRecurrence: event.RecurrenceType !== FrequencyType.None,
    IsHappeningNow: start <= now,
    IsBookingEvent: false,
    IsBookingPerSchedule: false,
    IsAllowPayment: false,
    IsAllowedForBooking: false,
    IsFullyBooked: false,
    NumberOfAvailableSeats: null,
    IsBookingDisabled: false,
    IsRestrictionRemoved: false,
    HasMoreDetails: false,
    IsSelfCheckInEnabled: false,
    IsQRRequiredForSelfCheckIn: false,
    CheckInFormId: '',
  };
}
