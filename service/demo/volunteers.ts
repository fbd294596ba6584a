import { VolunteerStatus } from '@app/core/enums/enums';
import { addDays } from '@app/events/repeat/day-number';
import { ensureStored, occurrencesOf } from '../events/occurrences';
import { churchEvents } from '../events/records';
import { ageOn, dayText } from '../framework/days';
import { eventRoles } from '../volunteers/records';
import { addVolunteer, ensureScheduleRoles } from '../volunteers/roles';
import type { DemoWorld } from './demo';

const { Pending, Accepted, Refused } = VolunteerStatus;

const ROLES: Record<string, Record<string, number>> = {
  'Sunday Service': { Welcome: 3, Reader: 2, 'Sound Desk': 1, Coffee: 4 },
  'Church Picnic': { 'Setting Up': 4, Grill: 2, Games: 0 },
};
const DAYS_BACK = 25 * 7;
const DAYS_AHEAD = 13;

/** Half a year of Sundays that were served, and two weeks ahead with gaps. The demo member has the first role each time. */
export function addVolunteers({ store, random, today, church, people, users }: DemoWorld): void {
  const day = dayText(today);
  const memberId = users.member!.MemberId;
  const adults = people.filter(({ Id, Birthdate, Email }) => Id !== memberId && Email && ageOn(today, Birthdate!) >= 18);
  for (const [eventName, needs] of Object.entries(ROLES)) {
    const event = store.find(churchEvents, ({ Name }) => Name === eventName)!;
    const counts = Object.values(needs);
    Object.keys(needs).forEach((Name, index) => {
      const LeaderId = index === 0 ? users.groupLeader!.MemberId : null;
      store.add(eventRoles, {
        ChurchServiceId: church.Id,
        EventId: event.Id,
        Name,
        Count: counts[index],
        LeaderId,
        Order: index + 1,
      });
    });
    for (const occurrence of occurrencesOf(store, event, addDays(day, -DAYS_BACK), addDays(day, DAYS_AHEAD))) {
      const isOver = occurrence.day < day;
      const free = [...adults];
      ensureScheduleRoles(store, ensureStored(store, occurrence).schedule).forEach((role, index) => {
        if (index === 0) addVolunteer(store, role, memberId, isOver ? Accepted : Pending);
        const others = counts[index] - (index === 0 || !isOver ? 1 : 0);
        for (let count = 0; count < others && free.length; count++) {
          const [person] = free.splice(free.indexOf(random.pick(free)), 1);
          addVolunteer(store, role, person.Id, isOver ? Accepted : random.pick([Pending, Accepted, Accepted, Refused]));
        }
      });
    }
  }
}
