import { FrequencyType } from '@app/core/enums/enums';
import type { EventEditVm } from '@app/events/records/event-edit-vm';
import type { RepeatRule } from '@app/events/records/repeat-rule';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import { Store } from '../framework/store';
import { fullName } from '../people/names';
import { groups, people } from '../people/records';
import { calendarOfEvent } from './calendars';
import { formsOf, isBookedForFree, takenSeats } from './neighbours';
import { remainingSeats } from './occurrence-card';
import { dayOf, Occurrence, schedulesOf } from './occurrences';
import { ChurchEvent, OccurrenceSettings } from './records';
import { hasDependents } from './remove';

/** The whole event as the editor loads it. */
export function eventForm(call: Call, event: Readonly<ChurchEvent>): EventEditVm {
  const { store } = call;
  return {
    ...form(call, event, event),
    Id: event.Id,
    RemainingSeats: event.MaxSeats === null ? null : Math.max(0, event.MaxSeats - mostSeatsTaken(store, event)),
    IsEmptyEvent: schedulesOf(store, event.Id).length === 0,
  };
}

/** One occurrence as the editor loads it. It can move to another day until people are recorded for it. */
export function occurrenceForm(call: Call, occurrence: Occurrence): EventEditVm {
  const { event, schedule } = occurrence;
  return {
    ...form(call, event, occurrence),
    Id: schedule?.Id ?? 0,
    RemainingSeats: remainingSeats(call.store, occurrence),
    IsEmptyEvent: !schedule || !hasDependents(call.store, schedule.Id),
  };
}

/** Of the occurrences that follow the event's number of seats and are not over, the fullest. */
export function mostSeatsTaken(store: Store, event: Readonly<ChurchEvent>): number {
  const following = schedulesOf(store, event.Id).filter(({ Changes }) => !('MaxSeats' in Changes));
  const coming = event.Repeat ? following.filter(({ Day }) => Day >= dayText(store.clock.now)) : following;
  return Math.max(0, ...coming.map((schedule) => takenSeats(store, schedule)));
}

/** Groups, forms and managers that have gone since are left out, so that the record can be saved as it comes. */
function form(call: Call, event: Readonly<ChurchEvent>, settings: Readonly<OccurrenceSettings>): Omit<EventEditVm, 'Id'> {
  const { store, churchService } = call;
  const formOrNone = (id: number) => (formsOf(store, event.ChurchServiceId).some(({ Key }) => Key === id) ? id : 0);
  const managers = event.ManagerIds.flatMap((id) => store.get(people, id) ?? []).filter((person) => !person.IsDeleted);
  return {
    ...repeatFields(event),
    EventId: event.Id,
    Name: settings.Name,
    CalendarId: event.CalendarId,
    StartDate: settings.StartsOn,
    StartTime: settings.StartsOn,
    EndTime: settings.EndsOn,
    DayString: dayOf(settings.StartsOn),
    IsAllDayEvent: event.IsAllDay,
    Description: settings.Description,
    EventPhotoAttachment: settings.Photo,

    IsBookingEnabled: event.IsBookingEnabled,
    IsBookingPerSchedules: event.IsBookingPerSchedules,
    MaxSeats: settings.MaxSeats,
    SeatsType: event.SeatsType,
    IsCancelDisabled: settings.CancelLimitHours !== null,
    CancelLimitPeriod: settings.CancelLimitHours,
    IsAnonymousBookingAllowed: settings.IsAnonymousBookingAllowed,
    FormId: formOrNone(event.FormId),
    LimitDaysPerCalendar: calendarOfEvent(store, event).LimitDays,
    // Whoever switches the payment off by mistake can switch it on again.
    HaveExistingBookings: isBookedForFree(store, event.Id),
    EventPayment: event.Payment,
    EventDonation: event.Donation,

    AttendeeType: event.AttendeeType,
    SelectedGroups: event.GroupIds.filter((id) => store.get(groups, id)),
    Privacy: event.Privacy,
    CheckInFormId: formOrNone(event.CheckInFormId),
    IsSelfCheckInEnabled: settings.IsSelfCheckInEnabled,
    IsQRRequiredForSelfCheckIn: settings.IsQRRequiredForSelfCheckIn,
    IsCheckOutEnabled: event.IsCheckOutEnabled,
    IsFamilyCheckinEnabled: event.IsFamilyCheckinEnabled,
    IsNameTagEnabled: event.IsNameTagEnabled,
    ChurchServiceMemberFieldId: event.NameTagFieldId,

    Managers: managers.map(({ Id, Name }) => ({ MemberId: Id, MemberName: fullName(Name, churchService) })),
    Location: event.Location,
    Sessions: settings.Sessions,
  };
}

function repeatFields({ Repeat: repeat, StartsOn }: Readonly<ChurchEvent>): RepeatRule {
  if (!repeat) return { IsRecurrence: false, FrequencyType: FrequencyType.None };
  const kind = { IsRecurrence: true, FrequencyType: repeat.Frequency };
  const span = { StartDateTime: StartsOn.slice(0, 16), EndDateTime: repeat.LastDay };
  switch (repeat.Frequency) {
    case FrequencyType.Daily:
      return { ...kind, DailyRecurrentEvent: { ...span, DaysInterval: 1 } };
    case FrequencyType.Weekly:
      return { ...kind, WeeklyRecurrentEvent: { ...span, WeeksInterval: repeat.WeeksInterval, SelectedDays: repeat.Days } };
    case FrequencyType.Monthly:
      return {
        ...kind,
        MonthlyRecurrentEvent: { ...span, MonthInterval: 1, DatePartOne: repeat.Index, DatePartTwo: repeat.Day },
      };
  }
}
