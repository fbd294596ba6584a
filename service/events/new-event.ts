import { AttendeeType, EventPrivacy, SeatsType, SystemCalendar } from '@app/core/enums/enums';
import { Store } from '../framework/store';
import { dayOf, ensureStored } from './occurrences';
import { ChurchEvent, churchEvents } from './records';
import { newScrambledId } from './scrambled-id';

export type EventParts = Pick<ChurchEvent, 'ChurchServiceId' | 'Name' | 'StartsOn' | 'EndsOn'> & Partial<Omit<ChurchEvent, 'Id'>>;

/** Stores an event that has nothing but what is named, and the occurrence of a one-time event with it. */
export function addEvent(store: Store, parts: EventParts): ChurchEvent {
  const event = store.add(churchEvents, {
    CalendarId: SystemCalendar.MeetingDates,
    ScrambledId: newScrambledId(),
    IsAllDay: false,
    Repeat: null,
    DeletedDays: [],
    Description: '',
    Photo: null,
    Sessions: [],
    Privacy: EventPrivacy.Users,
    AttendeeType: AttendeeType.All,
    GroupIds: [],
    FormId: 0,
    CheckInFormId: 0,
    NameTagFieldId: 0,
    IsSelfCheckInEnabled: false,
    IsQRRequiredForSelfCheckIn: false,
    IsCheckOutEnabled: false,
    IsFamilyCheckinEnabled: false,
    IsNameTagEnabled: false,
    IsBookingEnabled: false,
    IsBookingPerSchedules: false,
    IsAnonymousBookingAllowed: false,
    MaxSeats: null,
    SeatsType: SeatsType.Individual,
    CancelLimitHours: null,
    Payment: null,
    Donation: null,
    LastPartId: 0,
    ManagerIds: [],
    CreatedById: 0,
    Location: null,
    ...parts,
  });
  if (!event.Repeat) ensureStored(store, { event, day: dayOf(event.StartsOn) });
  return event;
}
