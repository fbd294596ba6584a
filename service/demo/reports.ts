/*
 * Gives the reports and logs a past to show: homes in other towns, archived and deleted people,
 * sign-ins and a change of home church. Each part is a function of its own that works on the same
 * store. They rest on people, areas, parishes and users that must be there already, and changes
 * are recorded in the owner's name.
 */
import { Gender } from '@app/core/enums/enums';
import { UserAccessLogStatus, UserAccessLogType } from '@app/reports/logs/log-records';
import { accessLog } from '../account/access-log';
import { daysFrom, momentText } from '../framework/days';
import { homeChurchChanges } from '../people/moved-home';
import { emptyPerson } from '../people/new-person';
import { areas } from '../people/places';
import { people } from '../people/records';
import { RevisionAction, revisions } from '../people/revisions';
import type { DemoWorld } from './demo';

const FORMER: [first: string, last: string, gender: Gender, action: RevisionAction, daysAgo: number][] = [
  ['Wilfred', 'Upjohn', Gender.Male, 'archive', 40],
  ['Winifred', 'Upjohn', Gender.Female, 'archive', 40],
  ['Ulric', 'Quennell', Gender.Male, 'archive', 5],
  ['Odile', 'Yelverton', Gender.Female, 'delete', 12],
  ['Quentin', 'Yelverton', Gender.Male, 'delete', 3],
];

const { Login, Logout } = UserAccessLogType;
const { Success, Failed } = UserAccessLogStatus;

const VISITS = [
  ['owner', 6, Login, Success],
  ['member', 4, Login, Failed],
  ['member', 4, Login, Success],
  ['groupLeader', 2, Login, Success],
  ['groupLeader', 2, Logout, Success],
] as const;

/** What the reports and logs look back on. */
export function addReports(world: DemoWorld): void {
  spreadOverTowns(world);
  addFormerPeople(world);
  addVisits(world);
  addHomeChurchChange(world);
}

/** Some families live in the neighbouring towns. */
function spreadOverTowns({ store, people: everybody }: DemoWorld): void {
  const towns = [
    ['Arlington', '22202'],
    ['Fairfax', '22030'],
  ].map(([name, ZipCode]) => ({ AreaId: store.find(areas, ({ Name }) => Name === name)!.Id, AreaName: name, ZipCode }));
  // People without a family have no Id here and are dropped, so they stay where they live. The set
  // leaves each family once.
  const familyIds = [...new Set(everybody.map(({ FamilyId }) => FamilyId).filter(Boolean))];
  // Moves every fourth family. The positions are counted anew after the filter, and every third of
  // the moved families goes to Fairfax: of 24 families six move, four to Arlington and two to
  // Fairfax.
  const townOf = new Map(familyIds.filter((_, at) => at % 4 === 3).map((id, at) => [id, towns[Number(at % 3 === 2)]]));
  for (const { Id, FamilyId } of everybody) {
    // The person is read from the store again, so that the save builds on the stored record.
    const [town, person] = [townOf.get(FamilyId), store.get(people, Id)!];
    if (!town) continue;
    // An empty map address stays empty, so a home that nobody has looked up does not seem to be
    // found.
    const GeoFormattedAddress = person.Address.GeoFormattedAddress && `${person.Address.AddressLine}, ${town.AreaName}`;
    store.save(people, { ...person, Address: { ...person.Address, ...town, GeoFormattedAddress } });
  }
}

function addFormerPeople({ store, today, church, users, random }: DemoWorld): void {
  const ChangedById = users.owner!.MemberId;
  for (const [FirstName, SecondName, gender, Action, daysAgo] of FORMER) {
    const empty = emptyPerson(store, church);
    // This name hides the global `Date` inside the loop, where it is a string. New dates therefore
    // have to come from `daysFrom`.
    const Date = daysFrom(today, -daysAgo).toISOString();
    // Everybody was created 400 days ago, well before the earliest change, 40 days ago.
    const { Id: MemberId } = store.add(people, {
      ...empty,
      Name: { ...empty.Name, FirstName, SecondName },
      Gender: gender,
      Mobile: `202 555 ${random.digits(4)}`,
      IsArchived: Action === 'archive',
      IsDeleted: Action === 'delete',
      CreatedOn: daysFrom(today, -400).toISOString(),
      LastModifiedOn: Date,
      LastModifiedById: ChangedById,
    });
    // The revision needs the Id of the person just stored, and its action matches the flag set
    // above.
    const Members = [{ MemberId, MainFields: [], CustomFields: [] }];
    store.add(revisions, { AccountId: church.Id, ChurchServiceId: church.Id, ChangedById, Date, Action, Members });
  }
}

function addVisits({ store, today, church, users }: DemoWorld): void {
  VISITS.forEach(([role, daysAgo, LogType, Status], at) => {
    const moment = daysFrom(today, -daysAgo);
    // The position in the list sets the minute, from 9:00 to 9:28 in steps of seven. The member's
    // failed login at 9:07 so comes before the successful one at 9:14.
    moment.setHours(9, 7 * at);
    const { MemberId } = users[role]!;
    // The block is one reserved for documentation. Its last part follows the day, so visits on the
    // same day share a location.
    const Location = `203.0.113.${10 + daysAgo}`;
    store.add(accessLog, { ChurchServiceId: church.Id, MemberId, Date: momentText(moment), LogType, Status, Location });
  });
}

/**
 * Uses the first two parishes. The person chosen already has the second as home church, so only
 * the record of the change is added and the person stays as is.
 */
function addHomeChurchChange({ store, today, parishes: [from, to], users }: DemoWorld): void {
  store.add(homeChurchChanges, {
    MemberId: store.all(people).findLast(({ HomeChurchId }) => HomeChurchId === to.Id)!.Id,
    Date: momentText(daysFrom(today, -200)),
    ChangedById: users.owner!.MemberId,
    FromChurchId: from.Id,
    ToChurchId: to.Id,
    Reason: 'Moved across the river',
  });
}
