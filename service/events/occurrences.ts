import { addDays, daysBetween } from '@app/events/repeat/day-number';
import { expandRule } from '@app/events/repeat/expand-rule';
import { Store } from '../framework/store';
import { ChurchEvent, churchEvents, OccurrenceSettings, Schedule, schedules } from './records';
import { ruleText } from './repeat';
import { newScrambledId } from './scrambled-id';

// Nothing here asks who is calling: a method finds its event or occurrence through `scope.ts`.

/** One date of an event, with the settings that hold for it. */
export interface Occurrence extends Readonly<OccurrenceSettings> {
  event: Readonly<ChurchEvent>;
  /** None while the occurrence exists only through the repeat rule. */
  schedule?: Readonly<Schedule>;
  /** The day of the rule that it stands for; a moved occurrence starts on another. */
  day: string;
}

export type StoredOccurrence = Required<Occurrence>;

export const dayOf = (moment: string): string => moment.slice(0, 10);

/** The days on which the rule puts an occurrence that was not deleted. */
export function ruleDays(event: Readonly<ChurchEvent>, from: string, to: string): string[] {
  const { Repeat: repeat, StartsOn, DeletedDays } = event;
  if (!repeat) return [dayOf(StartsOn)].filter((day) => from <= day && day <= to);
  return expandRule({ rule: ruleText(repeat), start: repeat.FirstDay, exceptions: DeletedDays }, from, to);
}

/** The event's occurrences that touch the days from `from` to `to`, stored or not, by their start. */
export function occurrencesOf(store: Store, event: Readonly<ChurchEvent>, from: string, to: string): Occurrence[] {
  return occurrencesOfAll(store, [event], from, to);
}

/** The same for many events at once. The work grows with the span, so a caller limits one that was sent. */
export function occurrencesOfAll(store: Store, events: readonly Readonly<ChurchEvent>[], from: string, to: string): Occurrence[] {
  const storedByEvent = Map.groupBy(store.all(schedules), (schedule) => schedule.EventId);
  return events
    .flatMap((event) => {
      const stored = storedByEvent.get(event.Id) ?? [];
      const storedDays = new Set(stored.map(({ Day }) => Day));
      const earliestStart = addDays(from, -daysBetween(event.StartsOn, event.EndsOn));
      const virtualDays = ruleDays(event, earliestStart, to).filter((day) => !storedDays.has(day));
      return [...stored.map((schedule) => withChanges(event, schedule)), ...virtualDays.map((day) => byRule(event, day))];
    })
    .filter(({ StartsOn, EndsOn }) => dayOf(StartsOn) <= to && dayOf(EndsOn) >= from)
    .sort((a, b) => a.StartsOn.localeCompare(b.StartsOn));
}

/** The occurrence that stands for this day of the rule, also when it was moved to another. */
export function occurrenceOn(store: Store, event: Readonly<ChurchEvent>, day: string): Occurrence | undefined {
  const schedule = schedulesOf(store, event.Id).find(({ Day }) => Day === day);
  if (schedule) return withChanges(event, schedule);
  return ruleDays(event, day, day).length ? byRule(event, day) : undefined;
}

/** Gives the occurrence a record, and so an id, unless it has one. Asked twice, it gives the same. */
export function ensureStored(store: Store, { event, day }: Pick<Occurrence, 'event' | 'day'>): StoredOccurrence {
  const schedule =
    store.find(schedules, ({ EventId, Day }) => EventId === event.Id && Day === day) ??
    store.add(schedules, {
      ChurchServiceId: event.ChurchServiceId,
      EventId: event.Id,
      Day: day,
      ScrambledId: newScrambledId(),
      Changes: {},
      IsBookingDisabled: false,
      IsRestrictionRemoved: false,
    });
  return withChanges(event, schedule);
}

export function occurrenceOfSchedule(store: Store, schedule: Readonly<Schedule>): StoredOccurrence {
  return withChanges(store.get(churchEvents, schedule.EventId)!, schedule);
}

export function schedulesOf(store: Store, eventId: number): Readonly<Schedule>[] {
  return store.all(schedules).filter((schedule) => schedule.EventId === eventId);
}

/** The occurrence as its event alone would have it on that day. */
export function byRule(event: Readonly<ChurchEvent>, day: string): Occurrence {
  const moved = (moment: string) => addDays(moment, daysBetween(event.StartsOn, day));
  return {
    event,
    day,
    Name: event.Name,
    StartsOn: moved(event.StartsOn),
    EndsOn: moved(event.EndsOn),
    Description: event.Description,
    Photo: event.Photo,
    MaxSeats: event.MaxSeats,
    CancelLimitHours: event.CancelLimitHours,
    IsAnonymousBookingAllowed: event.IsAnonymousBookingAllowed,
    IsSelfCheckInEnabled: event.IsSelfCheckInEnabled,
    IsQRRequiredForSelfCheckIn: event.IsQRRequiredForSelfCheckIn,
    Sessions: event.Sessions.map((session) => ({
      ...session,
      StartDateTime: moved(session.StartDateTime),
      EndDateTime: moved(session.EndDateTime),
    })),
  };
}

/** From when to when it really lasts: an all-day occurrence fills its days. */
export function spanOf({ event, StartsOn, EndsOn }: Occurrence): { start: string; end: string } {
  return event.IsAllDay
    ? { start: `${dayOf(StartsOn)}T00:00:00`, end: `${dayOf(EndsOn)}T23:59:59` }
    : { start: StartsOn, end: EndsOn };
}

/** What the check-in code holds. It is the same before and after the occurrence is stored or moved, so it can be printed early. */
export function checkInCodeOf({ event, day }: Occurrence): string {
  return event.Repeat ? event.ScrambledId + day.replaceAll('-', '') : event.ScrambledId;
}

function withChanges(event: Readonly<ChurchEvent>, schedule: Readonly<Schedule>): StoredOccurrence {
  return { ...byRule(event, schedule.Day), ...schedule.Changes, schedule };
}
