/*
 * Fills a store with a whole demo church. The churches, the people, the groups and the users are
 * made in that order, and then one shared world goes through the areas, each of which adds its own
 * records. The order matters: users are picked from the people and lead some of the groups, and
 * areas such as events and elections count on an owner being there. Random draws start from a
 * fixed seed, and days are counted from the clock of the store.
 */
import { GroupPrivacy } from '@app/core/enums/enums';
import { addDefaultRoles, DefaultRole } from '../account/default-roles';
import { addUser, assignRole } from '../account/new-user';
import { hashAtOnce } from '../account/passwords';
import { User } from '../account/records';
import { ChurchService } from '../admin/records';
import { ageOn } from '../framework/days';
import { Store } from '../framework/store';
import { Group, groups, people, Person } from '../people/records';
import { DEMO_PASSWORD, demoAccounts } from './accounts';
import { addArticles } from './articles';
import { addAttendance } from './attendance';
import { addBookings } from './bookings';
import { addChurches, DemoChurches, nameChurchOfNumber } from './churches';
import { addConfessions } from './confessions';
import { addContributions } from './contributions';
import { addDoubleEntries } from './double-entries';
import { addElections } from './elections';
import { addEvents } from './events';
import { addFields } from './fields';
import { addFollowUps } from './follow-ups';
import { addForms } from './forms';
import { addMemberAccess } from './member-access';
import { addMessages } from './messages';
import { addNationalIds } from './national-ids';
import { addNotifications } from './notifications';
import { addOnlineGiving } from './online-giving';
import { addPages } from './pages';
import { addPeople, Population } from './people';
import { addPersonNotes } from './person-notes';
import { Random } from './random';
import { addReports } from './reports';
import { addVolunteers } from './volunteers';

/** The demo church as far as it stands; each area adds its own records to it. */
export interface DemoWorld extends Population, DemoChurches {
  /** The people of the church, families together. */
  people: Person[];
  /**
   * The groups of the main church, in the order of `GROUPS`. Other code takes them by place or by
   * name, so both matter.
   */
  groups: Group[];
  /** The users that can sign in, by their role. */
  users: Partial<Record<DefaultRole, User>>;
}

/** What the areas add, each after those that it stands on. */
const areas: ((world: DemoWorld) => void)[] = [
  // One line for each area.
  addNotifications,
  addMessages,
  addFollowUps,
  addConfessions,
  addContributions,
  addOnlineGiving,
  addEvents,
  addAttendance,
  addNationalIds,
  addYouthCamp,
  addVolunteers,
  addPersonNotes,
  addElections,
  addForms,
  addBookings,
  addArticles,
  addPages,
  addReports,
  addMemberAccess,
  addDoubleEntries,
  nameChurchOfNumber,
];

/**
 * The people and then the groups draw from one source in turn, so another number of people also
 * shifts who joins which group.
 */
const SEED = 7;
const PEOPLE_OF_PARISH = 24;

/**
 * Both ages are included, and a person can fit several rows: somebody of 17 may be in the Youth
 * Group and in the Choir. The rows at places 1 and 2 go to the group leader, and the events look
 * for their groups by name, so a new order or name has effects elsewhere.
 */
const GROUPS: [name: string, fromAge: number, toAge: number, share: number, description: string][] = [
  ['Sunday School', 5, 11, 0.9, 'After the service, downstairs'],
  ['Youth Group', 12, 18, 0.9, 'Fridays at 18:30\nThe garden room\nBring a friend\nParents come on the last Friday'],
  ['Choir', 16, 80, 0.15, 'Sings on feasts and every first Sunday of the month; new voices are always welcome'],
  ['Welcome Team', 18, 70, 0.12, ''],
  ['Seniors', 65, 120, 0.8, ''],
  ['Bible Study', 20, 90, 0.2, 'Reads one book of the Bible each season'],
];

/**
 * The count has to yield enough people of 25 or more for `addUsers`, which takes every third of
 * them.
 */
export function buildDemo(store: Store, peopleCount: number): void {
  const churches = addChurches(store);
  // The time is read once, so that all areas count their days from the same moment.
  const population = { store, random: new Random(SEED), today: store.clock.now, fields: addFields(store, churches) };
  const world: DemoWorld = {
    ...population,
    ...churches,
    people: addPeople(population, churches.church, churches.youth, peopleCount),
    groups: [],
    users: {},
  };
  // These people go to the store alone. They stay out of `world.people`, so the groups and
  // accounts made below pass them by.
  for (const parish of churches.parishes) addPeople(population, parish, null, PEOPLE_OF_PARISH);
  addGroups(world);
  addUsers(world);
  // Each area draws from a fresh source, so that a change to one leaves the records of the others as they were.
  for (const add of areas) add(Object.assign(world, { random: new Random(SEED) }));
}

function addGroups(world: DemoWorld): void {
  const { store, random, today, church } = world;
  for (const [Name, from, to, share, Description] of GROUPS) {
    const Privacy = Name === 'Welcome Team' ? GroupPrivacy.Users : GroupPrivacy.Members;
    const group = addGroup(store, church, {
      Name,
      Description,
      Privacy,
      IsVisibleOnMemberAccess: Privacy === GroupPrivacy.Members,
    });
    world.groups.push(group);
    for (const person of world.people) {
      const age = ageOn(today, person.Birthdate!);
      // The draw comes last, so only people of a fitting age use one up. A changed age range
      // therefore moves the draws of the groups after it.
      if (age < from || age > to || !random.chance(share)) continue;
      person.GroupIds.push(group.Id);
      store.save(people, person);
    }
  }
}

/** A ministry has groups of its own; this one waits for people. */
function addYouthCamp({ store, youth }: DemoWorld): void {
  // This group isn't put into `world.groups`, so nothing that goes through that list by place or
  // name meets it.
  addGroup(store, youth, { Name: 'Summer Camp', Description: '', Privacy: GroupPrivacy.Members });
}

function addGroup(
  store: Store,
  service: ChurchService,
  parts: Pick<Group, 'Name' | 'Description' | 'Privacy'> & Partial<Group>,
): Group {
  // The parts come last and win over the defaults: `addGroups` sets the visibility itself, while
  // the camp keeps `false`.
  return store.add(groups, { ChurchServiceId: service.Id, ImagePath: '', IsVisibleOnMemberAccess: false, ...parts });
}

function addUsers(world: DemoWorld): void {
  const { store, today, church, diocese } = world;
  const roles = addDefaultRoles(store, church.Id);
  const rolesOfDiocese = addDefaultRoles(store, diocese.Id);
  const PasswordHash = hashAtOnce(DEMO_PASSWORD);
  const adults = world.people.filter((person) => ageOn(today, person.Birthdate!) >= 25);
  demoAccounts.forEach(({ UserName, role }, index) => {
    // Relatives stand next to each other, so steps of three spread the accounts over the families:
    // the first three go to the adults at 0, 3 and 6. For n accounts there have to be at least 3n
    // - 2 adults, or `person` is undefined and the build stops.
    const person = adults[index * 3];
    // Places 1 and 2 are the Youth Group and the Choir; the other roles lead nothing.
    const led = role === 'groupLeader' ? world.groups.slice(1, 3).map((group) => group.Id) : [];
    const known = { UserName, Email: UserName, PasswordHash, MemberId: person.Id, IsEmailConfirmed: true };
    const user = addUser(store, known, church, roles[role], led);
    world.users[role] = user;
    Object.assign(person, { Email: UserName });
    store.save(people, person);
    // The owner already has the role in the church from `addUser`, and gets the one in the diocese
    // on top.
    if (role === 'owner') assignRole(store, user, diocese, rolesOfDiocese.owner);
  });
}
