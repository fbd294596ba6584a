import { holdsTyped } from '@app/core/utilities/spelling.utility';
import { addDays } from '@app/events/repeat/day-number';
import { describer } from '../attendance/rows';
import { dayOf, Occurrence, occurrenceOn, occurrencesOf } from '../events/occurrences';
import { ChurchEvent } from '../events/records';
import { findEvent, findSchedule, staffSees } from '../events/scope';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { cleanText } from '../people/search';
import { staffCancels } from './scope';

const YEAR = 366;

/** What the two lists of an occurrence, its people and its payments, are asked by. */
export const listedFields = { ...is.listFields, EventId: is.id, ScheduleId: is.id, ScheduleDate: is.day };
type Asked = { EventId: number; ScheduleId: number; ScheduleDate: string | null };

export interface Listed {
  event: Readonly<ChurchEvent>;
  /** None when the event doesn't take place on the day asked for. */
  occurrence?: Occurrence;
}

/** Without an id or a day it is the next occurrence or, when there is none, the last. */
export function listedOccurrence(call: Call, { EventId, ScheduleId, ScheduleDate }: Asked): Listed {
  const { store, today } = call;
  if (ScheduleId) {
    const occurrence = findSchedule(call, ScheduleId, staffSees);
    return { event: occurrence.event, occurrence };
  }
  const event = findEvent(call, EventId, staffSees);
  if (!event.Repeat) return { event, occurrence: occurrenceOn(store, event, dayOf(event.StartsOn)) };
  const between = (from: string, to: string) => occurrencesOf(store, event, from, to);
  if (ScheduleDate) return { event, occurrence: between(ScheduleDate, ScheduleDate).at(-1) };
  return { event, occurrence: between(today, addDays(today, YEAR))[0] ?? between(addDays(today, -YEAR), today).at(-1) };
}

export function listHead(call: Call, { event, occurrence }: Listed) {
  return {
    IsCancelAllowed: event.IsBookingEnabled && staffCancels(call, event),
    ScheduleId: occurrence?.schedule?.Id ?? 0,
    ScrambledScheduleId: occurrence?.schedule?.ScrambledId ?? '',
  };
}

/** By a part of the name or the e-mail address, or by the registration's number, with or without the "b" of its QR code. */
export function matches(text: string, { name, email }: ReturnType<ReturnType<typeof describer>>, bookingId?: number): boolean {
  const wanted = text.toLowerCase();
  return (
    holdsTyped(cleanText(name), cleanText(text)) ||
    email.toLowerCase().includes(wanted) ||
    wanted.replace(/^b/, '') === String(bookingId)
  );
}
