/** Asks every method of every controller, later ones too, as people who aren't to know that a hidden ministry exists. */
import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilyRole, GroupSearchType, RoleType } from '@app/core/enums/enums';
import { permissionMatrix } from './account/default-roles';
import { addUser } from './account/new-user';
import { roles, users } from './account/records';
import { churchServices } from './admin/records';
import { controllers } from './controllers';
import { Call, Surroundings } from './framework/call';
import { laterCall } from './framework/later-call';
import type { Cell } from './framework/spreadsheet';
import { filtered } from './people/filter';
import { MemberFilter } from './people/filter-fields';
import { customFields, fieldSections } from './people/member-fields';
import { groups, people } from './people/records';
import { revisions } from './people/revisions';
import { RunningService } from './start';
import { startForTest, TestClient } from './testing/client';
import { Caller, probe, sample, Seen } from './testing/probes';

// The rows of a sheet can be read, its file can't.
vi.mock('./framework/spreadsheet', async (original) => ({
  ...(await original<object>()),
  spreadsheet: (_: Call, __: unknown, rows: Cell[][]) => rows,
}));

const { Account, AccountOwner, Members, Confessions, WaitingList } = Constants.Security.Constructs;
const [MINISTRY, GROUP, FIELD] = ['Addiction Support', 'Tuesday Evening Circle', 'Sober Since'];

let service: RunningService;
let surroundings: Surroundings;
let churchId: number;
let ministryId: number;
let groupId: number;
let childId: number;
let callers: Record<'creator' | 'second administrator' | 'secretary' | 'priest' | 'leader' | 'father' | 'visitor', Caller>;

const userOf = (name: string) => service.store.find(users, ({ UserName }) => UserName === `${name}@demo.church`)!;

/** Somebody with a role in the church that covers its ministries, too. */
function staff(UserName: string, Permissions: Readonly<Record<string, readonly string[]>>): Caller {
  const { store } = service;
  const administrator = store.find(roles, ({ AccountId, Name }) => AccountId === churchId && Name === 'Administrator')!;
  const rights = Object.fromEntries(Object.entries(Permissions).map(([construct, slugs]) => [construct, [...slugs]]));
  const role = store.add(roles, { ...administrator, Slug: 'custom', RoleType: RoleType.CustomRole, Permissions: rights });
  const person = store.add(people, { ...store.get(people, userOf('admin').MemberId)!, FamilyId: null });
  const known = { UserName, Email: '', PasswordHash: '', MemberId: person.Id };
  return { user: addUser(store, known, store.get(churchServices, churchId)!, role), churchId };
}

/** The whole church is in the ministry, so that whoever is named anywhere could give it away. */
beforeAll(async () => {
  service = await startForTest({ people: 40 });
  const { store } = service;
  surroundings = { store, accessTokenSeconds: 60, attempts: { waitFor: async () => {}, succeeded: () => {} } } as never;
  churchId = userOf('admin').ChurchServiceId;
  const { [Account]: _, [AccountOwner]: __, ...ofOffice } = permissionMatrix;
  const ofPriest = { [Members]: ['read', 'advancedSearch'], [Confessions]: ofOffice[Confessions], [WaitingList]: ['read'] };
  callers = {
    creator: { user: userOf('admin'), churchId },
    'second administrator': staff('second', { ...ofOffice, [Account]: permissionMatrix[Account] }),
    secretary: staff('secretary', ofOffice),
    priest: staff('priest', ofPriest),
    leader: { user: userOf('leader'), churchId },
    father: { user: userOf('member'), churchId },
    visitor: { user: undefined, churchId },
  };
  const [father, leader] = ['member', 'leader'].map((name) => store.get(people, userOf(name).MemberId)!);
  childId = store.add(people, { ...father, FamilyRole: FamilyRole.Child, GroupIds: leader.GroupIds }).Id;

  const admin = await TestClient.signedIn(service, 'admin');
  await admin.post('Account/AddUpdateMinistry', { MinistryName: MINISTRY, ParentMinistryId: churchId, IsPrivateService: true });
  ministryId = store.find(churchServices, ({ Name }) => Name === MINISTRY)!.Id;
  await admin.post(`${ministryId}/Core/Group/Create`, { Name: GROUP });
  groupId = store.find(groups, ({ Name }) => Name === GROUP)!.Id;
  const ExtraInfo = JSON.stringify({ data: { churchServiceId: ministryId, churchServiceGroupId: groupId } });
  await admin.post('Core/Member/ListMembers', { OperationType: BulkOperationType.Copy, SelectAll: true, ExtraInfo });
  const section = store.add(fieldSections, { ...store.all(fieldSections)[0], ChurchServiceId: ministryId });
  store.add(customFields, { ...store.all(customFields)[0], SectionId: section.Id, Alias: FIELD });
});
afterAll(() => service.stop());

test('only who has a role in a hidden ministry is told of it, its groups and its fields', async () => {
  // Not within one of the random ids.
  const idOfMinistry = new RegExp(`(?<!\\w)(${ministryId}|${groupId})(?!\\w)`);
  const told: string[] = [];
  for (const [address, methods] of Object.entries(controllers)) {
    for (const [name, method] of Object.entries(methods)) {
      for (const [who, caller] of Object.entries(callers)) {
        const seen: Seen = { schemas: new Map(), kinds: new Set() };
        const tells = async (body: unknown, id: number | string, at = churchId) => {
          const outcome = await probe(surroundings, method, { ...caller, churchId: at }, { body, id: String(id) }, seen);
          const answer = outcome?.answer ?? '';
          // An id that was sent may come back.
          const isIdTold = idOfMinistry.test(answer) && !idOfMinistry.test(JSON.stringify([body, id, at]));
          // Whoever has a link into the ministry gets its own registration form.
          const names = at === ministryId ? [MINISTRY, GROUP] : [MINISTRY, GROUP, FIELD];
          return isIdTold || names.some((one) => answer.includes(one));
        };
        const answers = [await tells(undefined, ministryId)];
        for (const id of ['', childId]) answers.push(await tells(undefined, id), await tells(undefined, id, ministryId));
        for (const schema of [...seen.schemas.values()]) {
          for (const place of [churchId, ministryId]) {
            const idFor = (field: string) =>
              /Member(s)?Ids?$/.test(field) ? childId : /(Service|Church|Ministry)Id$/.test(field) ? place : 0;
            for (const turn of [0, 1]) answers.push(await tells(sample(schema, { idFor, turn, turns: 1, text: '' }), childId));
          }
        }
        if (answers.includes(true)) told.push(`${who}: ${address}/${name}`);
      }
    }
  }
  const [ofCreator, ofOthers] = [true, false].map((isCreator) => told.filter((one) => one.startsWith('creator') === isCreator));
  expect(ofOthers).toEqual([]);
  expect(ofCreator).toContain('creator: Core/Member/ListMinistries');
  const log = service.store.all(revisions).filter(({ ChurchServiceId }) => ChurchServiceId === churchId);
  expect(JSON.stringify(log)).not.toContain(GROUP);
});

test.each(['creator', 'second administrator', 'secretary', 'priest'] as const)(
  'a search by the ministry or its group, by the %s',
  (who) => {
    const by = { ChurchServiceId: churchId, UserId: callers[who].user!.Id, Language: '', Origin: service.url };
    const call = laterCall(surroundings, by)!;
    const child = [service.store.get(people, childId)!];
    const isFound = (filter: Partial<MemberFilter>) => filtered(call, child, { IsAdvancedSearch: true, ...filter }).length > 0;
    const { In, Out } = GroupSearchType;
    const found = [In, Out].flatMap((search) => [
      isFound({ MinistrySearchType: search, Ministries: [ministryId] }),
      isFound({ GroupSearchType: search, Groups: [groupId] }),
    ]);
    expect(found).toEqual(who === 'creator' ? [true, true, false, false] : [false, false, true, true]);
  },
);
