import { Constants } from '@app/core/constants/constants';
import { GroupPrivacy } from '@app/core/enums/enums';
import { addDefaultRoles, DefaultRole } from '../account/default-roles';
import { hashPassword } from '../account/passwords';
import { roleAssignments, User, users } from '../account/records';
import { ageOn } from '../framework/days';
import { Store } from '../framework/store';
import { Group, groups, people, Person } from '../people/records';
import { demoAccounts, DEMO_PASSWORD } from './accounts';
import { addChurches, DemoChurches } from './churches';
import { addEvents } from './events';
import { addFields } from './fields';
import { addFollowUps } from './follow-ups';
import { addNotifications } from './notifications';
import { addPeople, Population } from './people';
import { Random } from './random';

/** The demo church as far as it stands; each area adds its own records to it. */
export interface DemoWorld extends Population, DemoChurches {
  /** The people of the church, families together. */
  people: Person[];
  groups: Group[];
  /** The users that can sign in, by their role. */
  users: Partial<Record<DefaultRole, User>>;
}

/** What later areas add, in order. */
const areas: ((world: DemoWorld) => void)[] = [addNotifications, addFollowUps, addEvents];

const SEED = 7;
const PEOPLE_OF_PARISH = 24;

const GROUPS: [name: string, fromAge: number, toAge: number, share: number][] = [
  ['Sunday School', 5, 11, 0.9],
  ['Youth Group', 12, 18, 0.9],
  ['Choir', 16, 80, 0.15],
  ['Welcome Team', 18, 70, 0.12],
  ['Seniors', 65, 120, 0.8],
  ['Bible Study', 20, 90, 0.2],
];

export function buildDemo(store: Store, peopleCount: number): void {
  const churches = addChurches(store);
  const population = { store, random: new Random(SEED), today: new Date(), fields: addFields(store, churches) };
  const world: DemoWorld = {
    ...population,
    ...churches,
    people: addPeople(population, churches.church, churches.youth, peopleCount),
    groups: [],
    users: {},
  };
  for (const parish of churches.parishes) addPeople(population, parish, null, PEOPLE_OF_PARISH);
  addGroups(world);
  addUsers(world);
  for (const add of areas) add(world);
}

function addGroups(world: DemoWorld): void {
  const { store, random, today, church } = world;
  for (const [Name, from, to, share] of GROUPS) {
    const group = store.add(groups, {
      ChurchServiceId: church.Id,
      Name,
      Description: '',
      Privacy: GroupPrivacy.Members,
      ImagePath: '',
      LeaderIds: [],
    });
    world.groups.push(group);
    for (const person of world.people) {
      const age = ageOn(today, person.Birthdate!);
      if (age < from || age > to || !random.chance(share)) continue;
      person.GroupIds.push(group.Id);
      store.save(people, person);
    }
  }
}

function addUsers(world: DemoWorld): void {
  const { store, today, church, diocese } = world;
  const roles = addDefaultRoles(store, church.Id);
  const rolesOfDiocese = addDefaultRoles(store, diocese.Id);
  const PasswordHash = hashPassword(DEMO_PASSWORD);
  const adults = world.people.filter((person) => ageOn(today, person.Birthdate!) >= 25);
  demoAccounts.forEach(({ UserName, role }, index) => {
    const person = adults[index * 3];
    const user = store.add(users, {
      UserName,
      Email: UserName,
      PasswordHash,
      MemberId: person.Id,
      IsEmailConfirmed: true,
      IsChangingPasswordRequired: false,
      ChurchServiceId: church.Id,
      LastAccessDate: null,
    });
    world.users[role] = user;
    Object.assign(person, { Email: UserName });
    store.save(people, person);
    const led = role === 'groupLeader' ? world.groups.slice(1, 3) : [];
    for (const group of led) store.save(groups, Object.assign(group, { LeaderIds: [person.Id] }));
    assign(store, user, church.Id, roles[role].Id, led);
    if (role === 'owner') assign(store, user, diocese.Id, rolesOfDiocese.owner.Id);
  });
}

function assign(store: Store, user: User, serviceId: number, roleId: number, led: Group[] = []): void {
  store.add(roleAssignments, {
    UserId: user.Id,
    ChurchServiceId: serviceId,
    RoleId: roleId,
    GroupIds: led.map((group) => group.Id),
    Status: Constants.UserStatus.Active,
    InvitedBy: '',
  });
}
