import type { KeyValue } from '@app/core/data/key-value';
import { Call } from '../framework/call';
import { groups } from '../people/records';
import { AnyCalendar, calendarsOf, takesEvents } from './calendars';
import { isGroupLeader } from './scope';

export function calendarChoices(call: Call): AnyCalendar[] {
  return calendarsOf(call.store, call.churchService.Id, call.language).filter(takesEvents);
}

/** A group leader plans for their own groups. */
export function groupChoices(call: Call): KeyValue<number, string>[] {
  return call
    .records(groups)
    .filter(({ Id }) => !isGroupLeader(call) || call.access!.assignment.GroupIds.includes(Id))
    .map(({ Id, Name }) => ({ Key: Id, Value: Name }))
    .sort((a, b) => a.Value.localeCompare(b.Value));
}
