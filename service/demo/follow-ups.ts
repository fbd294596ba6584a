import { followUps } from '../follow-up/records';
import { daysFrom, dayText } from '../framework/days';
import type { DemoWorld } from './demo';

const NOTES = [
  'Was ill last week',
  'New in town',
  'Asked about baptism',
  'Has not been seen for a while',
  'Needs help with moving',
];
const BY_PHONE = 2;

/** Some people to look after this month, for everybody who signs in as staff. */
export function addFollowUps({ store, random, today, church, people, users }: DemoWorld): void {
  for (const user of [users.owner, users.groupLeader]) {
    NOTES.forEach((Notes, index) => {
      const day = dayText(daysFrom(today, index - 2));
      const hour = index % 2 === 0 ? '00:00' : '17:30';
      store.add(followUps, {
        ChurchServiceId: church.Id,
        MemberId: random.pick(people).Id,
        Date: `${day}T00:00`,
        StartTime: `${day}T${hour}`,
        EndTime: `${day}T${hour}`,
        FollowTypeId: BY_PHONE,
        FollowerId: user!.MemberId,
        ActionId: null,
        IsDone: false,
        Notes,
        CreatedById: users.owner!.MemberId,
        CreatedOn: today.toISOString(),
      });
    });
  }
}
