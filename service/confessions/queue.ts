import { Call } from '../framework/call';
import { waitingEntries, WaitingEntry } from './records';

/** Somebody who arrived late in the evening is still waiting after midnight. */
const LONGEST_WAIT_MINUTES = 6 * 60;

export function minutesWaited(call: Call, arrivedOn: string): number {
  return Math.max(Math.floor((call.now.getTime() - new Date(arrivedOn).getTime()) / 60_000), 0);
}

/** The day in whose queue the entry stands. */
export function dayOf(call: Call, { ArrivedOn, AppointmentOn }: Pick<WaitingEntry, 'ArrivedOn' | 'AppointmentOn'>): string {
  if (ArrivedOn && minutesWaited(call, ArrivedOn) < LONGEST_WAIT_MINUTES) return call.today;
  return (ArrivedOn ?? AppointmentOn!).slice(0, 10);
}

/** Today's queue, followed by the appointments of later days, as far as the caller sees the people. */
export function queueOf(call: Call): Readonly<WaitingEntry>[] {
  return call
    .records(waitingEntries)
    .filter((entry) => dayOf(call, entry) >= call.today && (entry.MemberId === null || call.findPerson(entry.MemberId)))
    .sort((a, b) => dayOf(call, a).localeCompare(dayOf(call, b)) || a.Rank - b.Rank);
}

export function lastRank(call: Call): number {
  return call.records(waitingEntries).reduce((highest, { Rank }) => Math.max(highest, Rank), 0) + 1;
}

/** The rank for an appointment: before the first later one of its day that is still awaited, for which the others make room. */
export function appointmentRank(call: Call, AppointmentOn: string, ownId = 0): number {
  const later = queueOf(call).find(
    (one) =>
      one.Id !== ownId && !one.ArrivedOn && dayOf(call, one) === AppointmentOn.slice(0, 10) && one.AppointmentOn! > AppointmentOn,
  );
  if (!later) return lastRank(call);
  for (const entry of call.records(waitingEntries)) {
    if (entry.Rank >= later.Rank) call.store.save(waitingEntries, { ...entry, Rank: entry.Rank + 1 });
  }
  return later.Rank;
}

export function dropPastEntries(call: Call): void {
  for (const entry of call.records(waitingEntries)) {
    if (dayOf(call, entry) < call.today) call.store.remove(waitingEntries, entry.Id);
  }
}

/** Whoever has confessed waits no longer. An older confession that is entered late ends no wait, and later appointments stay. */
export function leaveQueue(call: Call, personId: number, confessedOn: string): void {
  for (const entry of queueOf(call)) {
    const waitingSince = (entry.ArrivedOn ?? entry.AppointmentOn!).slice(0, 10);
    const isServed = entry.MemberId === personId && dayOf(call, entry) === call.today && confessedOn >= waitingSince;
    if (isServed) call.store.remove(waitingEntries, entry.Id);
  }
}
