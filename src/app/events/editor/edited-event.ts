import dayjs from 'dayjs';
import { AttendeeType, EventPrivacy, FrequencyType } from '@app/core/enums/enums';
import { DateAndTime } from '@app/core/utilities/date-and-time';
import type { EventEditVm, EventSession } from '../records/event-edit-vm';
import type { RepeatSpan } from '../records/repeat-rule';

/** The record while it is edited: its moments are dates, not texts. */
export type EditedEvent = EventEditVm<Date>;
export type EditedSession = EventSession<Date>;

/** What the seats box offers at first. */
export const USUAL_SEATS = 100;

export function newEvent(): EditedEvent {
  const midnight = dayjs().startOf('day').toDate();
  return {
    Id: 0,
    StartDate: midnight,
    StartTime: midnight,
    EndTime: midnight,
    EventPhotoAttachment: { AltText: '' },
    MaxSeats: USUAL_SEATS,
    FormId: 0,
    IsRecurrence: false,
    FrequencyType: FrequencyType.Weekly,
    AttendeeType: AttendeeType.All,
    SelectedGroups: [],
    Privacy: EventPrivacy.Users,
    CheckInFormId: 0,
    Managers: [],
    Sessions: [],
    EventPayment: {
      IsAllowPayment: false,
      IsPayLaterEnabled: true,
      MinAllowedPaymentAmount: 0,
      Tickets: [],
      PaymentAccountId: null,
    },
  };
}

export function readEvent(record: EventEditVm): EditedEvent {
  const start = new DateAndTime(record.StartDate, record.StartTime).dateTime!;
  return {
    ...record,
    StartDate: start,
    StartTime: start,
    EndTime: record.EndTime ? toDate(record.EndTime) : start,
    FormId: record.FormId ?? 0,
    FrequencyType: offeredFrequency(record),
    SelectedGroups: record.SelectedGroups ?? [],
    Managers: record.Managers ?? [],
    Sessions: convertSessions(record.Sessions ?? [], toDate),
  };
}

export function asCopy(event: EditedEvent): EditedEvent {
  const Sessions = event.Sessions.map((session) => ({ ...session, Id: 0 }));
  return { ...event, Id: 0, EventId: 0, RemainingSeats: null, HaveExistingBookings: false, Sessions };
}

/** A record of its own, so that the edited one stays as it is when saving fails. */
export function writeEvent(event: EditedEvent, start: Date, end: Date): EventEditVm {
  return {
    ...event,
    StartDate: toText(start),
    StartTime: toText(start),
    EndTime: toText(end),
    FrequencyType: savedFrequency(event),
    Sessions: convertSessions(event.Sessions, toText),
  };
}

/** A record as it came, with its moments as the editor writes them. */
export function asSent(record: EventEditVm): EventEditVm {
  const event = readEvent(record);
  return writeEvent(event, event.StartDate, event.EndTime);
}

/**
 * The record with what goes along when its event moves: its times, the sessions, and the start of the repeat rule. One date of a
 * series leaves the rule as it came.
 */
export function movedAlong(record: EventEditVm, from: string, to: string, isOneDate: boolean): EventEditVm {
  const days = dayjs(to).startOf('day').diff(dayjs(from).startOf('day'), 'day');
  const moved = (moment: string) => toText(dayjs(moment).add(days, 'day').toDate());
  const rule = <Span extends RepeatSpan>(span?: Span | null) => (span && !isOneDate ? { ...span, StartDateTime: to } : span);
  return {
    ...record,
    StartTime: moved(record.StartTime),
    EndTime: moved(record.EndTime),
    Sessions: convertSessions(record.Sessions, moved),
    DailyRecurrentEvent: rule(record.DailyRecurrentEvent),
    WeeklyRecurrentEvent: rule(record.WeeklyRecurrentEvent),
    MonthlyRecurrentEvent: rule(record.MonthlyRecurrentEvent),
  };
}

/** Every two weeks is a choice of its own in the editor, and the copy of a one-time event may get a rule. */
function offeredFrequency({ FrequencyType: kind, WeeklyRecurrentEvent: weekly }: EventEditVm): FrequencyType {
  if (kind === FrequencyType.Weekly && weekly?.WeeksInterval === 2) return FrequencyType.Every2Weeks;
  return kind || FrequencyType.Weekly;
}

function savedFrequency({ IsRecurrence, FrequencyType: kind }: EditedEvent): FrequencyType {
  if (!IsRecurrence) return FrequencyType.None;
  return kind === FrequencyType.Every2Weeks ? FrequencyType.Weekly : kind;
}

/** A session may lack its start or end, and stays without. */
export function convertSessions<From, To>(sessions: EventSession<From>[], convert: (moment: From) => To): EventSession<To>[] {
  const converted = (moment: From) => (moment && convert(moment)) as To;
  return sessions.map((session) => ({
    ...session,
    StartDateTime: converted(session.StartDateTime),
    EndDateTime: converted(session.EndDateTime),
  }));
}

const toDate = (text: string): Date => dayjs(text).toDate();
const toText = (date: Date): string => dayjs(date).format('YYYY-MM-DDTHH:mm');
