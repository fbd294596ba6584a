/*
 * Adds follow-ups in two rounds: open ones around today for the owner and the group leader, then a
 * longer history with actions and mixed results. The group leader is matched with people of the
 * groups that he or she leads, as far as there are any, and the owner with the rest in the
 * history.
 */
import { FollowUpType } from '@app/follow-up/records/follow-up-records';
import { followUpActions, followUps } from '../follow-up/records';
import { daysFrom, dayText } from '../framework/days';
import type { DemoWorld } from './demo';

const NOTES = [
  'Was ill last week',
  'New in town',
  'Asked about baptism',
  'Has not been seen for a while',
  'Needs help with moving',
];
const ACTIONS = ['Invited to the service', 'Needs a second visit', 'Prayed together'];
const PAST_COUNT = 60;

/** Some people to look after this month, for everybody who signs in as staff, and what was done in the months before. */
export function addFollowUps({ store, random, today, church, people, groups, users }: DemoWorld): void {
  // Has to take the same two places as `addUsers` in the demo builder, or the leader would look
  // after people of other groups.
  const led = people.filter(({ GroupIds }) => groups.slice(1, 3).some(({ Id }) => GroupIds.includes(Id)));
  for (const user of [users.owner, users.groupLeader]) {
    NOTES.forEach((Notes, index) => {
      // Five notes give the days from two before today to two after it.
      const day = dayText(daysFrom(today, index - 2));
      // Notes 0, 2 and 4 begin at midnight, the other two at 17:30.
      const hour = index % 2 === 0 ? '00:00' : '17:30';
      store.add(followUps, {
        ChurchServiceId: church.Id,
        MemberId: random.pick(user === users.groupLeader && led.length ? led : people).Id,
        Date: `${day}T00:00`,
        StartTime: `${day}T${hour}`,
        EndTime: `${day}T${hour}`,
        FollowTypeId: FollowUpType.Phone,
        FollowerId: user!.MemberId,
        ActionId: null,
        IsDone: false,
        Notes,
        CreatedById: users.owner!.MemberId,
        CreatedOn: today.toISOString(),
      });
    });
  }

  // Stored first, since the history refers to the actions by id.
  const actionIds = ACTIONS.map((Name) => store.add(followUpActions, { ChurchServiceId: church.Id, Name }).Id);
  for (let count = 0; count < PAST_COUNT; count++) {
    // Goes back from 3 days ago to 103: the last count is 59, and 59 * 1.7 rounds down to 100. As
    // this is well under a year, comparing months alone is enough below to tell this month, where
    // all are done.
    const date = daysFrom(today, -3 - Math.floor(count * 1.7));
    const [day, person] = [dayText(date), random.pick(people)];
    const hour = random.pick(['10', '16', '18']);
    const { MemberId: FollowerId } = (led.includes(person) ? users.groupLeader : users.owner)!;
    store.add(followUps, {
      ChurchServiceId: church.Id,
      MemberId: person.Id,
      Date: `${day}T00:00`,
      StartTime: `${day}T${hour}:00`,
      EndTime: `${day}T${hour}:30`,
      FollowTypeId: random.pick([FollowUpType.Visit, FollowUpType.Phone, FollowUpType.Message]),
      FollowerId,
      ActionId: random.pick([null, ...actionIds]),
      IsDone: date.getMonth() === today.getMonth() || random.chance(0.8),
      Notes: random.pick(['', ...NOTES]),
      CreatedById: FollowerId,
      CreatedOn: date.toISOString(),
    });
  }
}
