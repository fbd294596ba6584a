import { fromCents } from '@app/core/utilities/money';
import { churchServices } from '../admin/records';
import { moneyText } from '../contributions/money-text';
import { Store } from '../framework/store';
import { belongings, dependents, ticketMoney } from './neighbours';
import { Occurrence, schedulesOf } from './occurrences';
import { churchEvents, schedules } from './records';
import { refuse } from './refusals';

export function removeEvent(store: Store, eventId: number): void {
  const cents = ticketMoney(store, (booking) => booking.EventId === eventId);
  if (cents) refusePaid(store, eventId, cents);
  for (const { Id } of schedulesOf(store, eventId)) removeSchedule(store, Id);
  for (const records of [...dependents, ...belongings]) store.removeWhere(records, (record) => record.EventId === eventId);
  store.remove(churchEvents, eventId);
}

/** A one-time event goes with its only occurrence. */
export function removeOccurrence(store: Store, { event, schedule, day }: Occurrence): void {
  if (!event.Repeat) return removeEvent(store, event.Id);
  const cents = schedule ? ticketMoney(store, (booking) => booking.ScheduleId === schedule.Id) : 0;
  if (cents) refusePaid(store, event.Id, cents);
  if (schedule) removeSchedule(store, schedule.Id);
  store.save(churchEvents, { ...event, DeletedDays: [...event.DeletedDays, day] });
}

/** Takes away the record alone; the rule may still put an occurrence on its day. */
export function removeSchedule(store: Store, scheduleId: number): void {
  for (const records of [...dependents, ...belongings]) store.removeWhere(records, (record) => record.ScheduleId === scheduleId);
  store.remove(schedules, scheduleId);
}

/** Whether anything would be lost with the stored occurrence. */
export function hasDependents(store: Store, scheduleId: number): boolean {
  return dependents.some((records) => store.find(records, (record) => record.ScheduleId === scheduleId));
}

function refusePaid(store: Store, eventId: number, cents: number): never {
  const { Name: name, ChurchServiceId } = store.get(churchEvents, eventId)!;
  return refuse('paidPlaces', { name, amount: moneyText(fromCents(cents), store.get(churchServices, ChurchServiceId)!) });
}
