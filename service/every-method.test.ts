/**
 * Walks every method of every controller, later ones too, with other people's ids and with garbage. The bodies are made
 * from the schemas that a method reads, the ids from the kinds of record that it looks at.
 * One controller: `vitest run --config vitest.service.config.ts service/every-method -t Core/Group`.
 */
import { accessTo } from './account/access';
import { users } from './account/records';
import { accountOf } from './admin/hierarchy';
import { churchServices } from './admin/records';
import { controllers } from './controllers';
import { Call, Surroundings } from './framework/call';
import { anyone, Method } from './framework/method';
import { kind, Store } from './framework/store';
import { notes } from './people/notes';
import { groups, people, Person } from './people/records';
import { isInScope } from './people/scope';
import { RunningService } from './start';
import { startForTest, TestClient } from './testing/client';
import { AnyRecord, Caller, Filling, Outcome, Probe, probe, sample, Seen } from './testing/probes';

// A real hash takes 50 ms, and thousands of probes would make one.
vi.mock('./account/passwords', async (original) => ({
  ...(await original<object>()),
  hashPassword: (_: Call, password: string) => `plain:${password}`,
  isPassword: (_: Call, password: string, hash: string) => hash === `plain:${password}`,
}));

/** Methods that reach past the caller on purpose, each with its reason. They are still held to "no 500". */
const ALLOWED: Record<string, string> = {
  'Member/Home/MemberAccessDashboardCards': 'A page for visitors is for every user, too.',
};

/** What only the staff who look after the hidden person may read. */
const SECRETS = { Mobile: '+1 999 555 0199', Email: 'hidden.person@example.org', SSN: '29001019999999' };
const SECRET_NOTE = 'A note that is nobody else’s business';

const GARBAGE = [undefined, 5, 'x', '{', true, [], [null], [[5]], {}, -1, 1e300, 'x'.repeat(300_000)];
const ODD_IDS = ['', '0', '-1', '1e999', '1.5', '__proto__', '2026-13-45'];
const NOBODY = 99_999_999;

/** Kinds that are the same for every church. */
const SHARED_KINDS = ['area'];

let service: RunningService;
let store: Store;
let surroundings: Surroundings;
let callers: Record<'visitor' | 'member' | 'leader' | 'stranger' | 'stranger at the church' | 'administrator', Caller>;
let hidden: Person;
/** Every record up to this id was there before the stranger signed up. */
let lastDemoId: number;

beforeAll(async () => {
  service = await startForTest({ people: 40 });
  store = service.store;
  const attempts = { waitFor: async () => {}, succeeded: () => {} };
  surroundings = { store, accessTokenSeconds: 60, attempts } as unknown as Surroundings;
  const user = (name: string) => store.find(users, (one) => one.UserName === name)!;
  const admin = user('admin@demo.church');
  const churchId = store.get(people, admin.MemberId)!.HomeChurchId;
  hidden = store.add(people, {
    ...store.get(people, admin.MemberId)!,
    ...SECRETS,
    FamilyId: null,
    RelatedFamilyIds: [],
    GroupIds: [],
    UnsubscribeFromMemberDirectory: true,
  });
  const note = { ChurchServiceId: churchId, MemberId: hidden.Id, Note: SECRET_NOTE, IsPrivate: false };
  lastDemoId = store.add(notes, { ...note, CreatedById: admin.MemberId, LastModifiedOn: '' }).Id;
  const names = { MeetingName: 'Elsewhere', FirstName: 'Stran', SecondName: 'Ger' };
  await TestClient.visitor(service).post('Account/Register', {
    ...names,
    LoginUserEmail: 's@else.org',
    LoginUserPassword: 'long enough',
  });
  const stranger = user('s@else.org');
  callers = {
    visitor: { user: undefined, churchId },
    member: { user: user('member@demo.church'), churchId },
    leader: { user: user('leader@demo.church'), churchId },
    stranger: { user: stranger, churchId: stranger.ChurchServiceId },
    'stranger at the church': { user: stranger, churchId },
    administrator: { user: admin, churchId },
  };
});
afterAll(() => service.stop());

test.each(Object.keys(controllers))('%s: no 500, and nothing foreign is read or changed', async (address) => {
  const faults = new Map<string, string>();
  for (const [name, method] of Object.entries(controllers[address])) {
    const seen: Seen = { schemas: new Map(), kinds: new Set() };
    // The administrator goes first: they get furthest, so the others start with what that showed.
    for (const [who, caller] of Object.entries(callers).toReversed()) {
      const run = (sent: Probe) => probe(surroundings, method, caller, sent, seen);
      const withoutIds = await run({ body: undefined, id: String(NOBODY) });
      if (!withoutIds) continue;
      const isHeld = who !== 'administrator' && !Object.hasOwn(ALLOWED, `${address}/${name}`);
      for (const { target, ...sent } of probes(seen)) {
        const outcome = (await run(sent))!;
        const fault = outcome.crash
          ? `500: ${(outcome.crash as Error).stack?.split('\n', 2).join('')}`
          : isHeld && (foreignChange(caller, method, outcome) || foreignReading(caller, method, outcome, target, withoutIds));
        if (fault && !faults.has(name))
          faults.set(name, `${name} as ${who}: ${fault}; sent ${JSON.stringify(sent).slice(0, 400)}`);
      }
    }
  }
  expect([...faults.values()]).toEqual([]);
});

/** Only the search for a church tells of churches that were not named. */
const TELLS_OF_CHURCHES = ['Account/FindMyChurch'];

test.each(['http://nowhere.localhost', 'http://localhost'])(
  'at %s, which is no church’s address, a visitor reads and changes nothing of any church',
  async (origin) => {
    const faults: string[] = [];
    const names = store.all(churchServices).flatMap(({ Id, Name }) => (Id <= lastDemoId ? JSON.stringify(Name) : []));
    const methods = Object.entries(controllers).flatMap(([address, methods]) =>
      Object.entries(methods).map(([name, method]) => [`${address}/${name}`, method] as const),
    );
    for (const [name, method] of methods.filter(([, { right }]) => right === anyone)) {
      const seen: Seen = { schemas: new Map(), kinds: new Set() };
      const lost: Caller = { user: undefined, churchId: 0, origin };
      await probe(surroundings, method, callers.visitor, { body: undefined, id: '' }, seen);
      const bodies = [...seen.schemas.values()].map((schema) =>
        sample(schema, { idFor: () => 0, turn: 0, turns: 1, text: 'Some words' }),
      );
      for (const body of [undefined, 'somebody@example.org', ...bodies]) {
        const { crash, writes, answer } = (await probe(surroundings, method, lost, { body, id: '' }, seen))!;
        const isOfChurch = ({ record }: Outcome['writes'][number]) =>
          [record['ChurchServiceId'], record['AccountId']].some((id) => typeof id === 'number' && id > 0 && id <= lastDemoId);
        const told = !TELLS_OF_CHURCHES.includes(name) && names.find((one) => answer.includes(one));
        if (crash || told || writes.some(isOfChurch)) faults.push(`${name}: ${crash ?? (told || 'wrote')}`);
      }
    }
    expect(faults).toEqual([]);
  },
);

/** The sets grow while they are walked, as a probe that gets further shows more. */
function* probes(seen: Seen): Generator<Probe & { target?: AnyRecord }> {
  for (const body of GARBAGE) yield { body, id: '' };
  for (const id of ODD_IDS) yield { body: undefined, id };
  for (const schema of [...seen.schemas.values()]) {
    for (const idFor of [() => 0, () => NOBODY])
      yield { body: sample(schema, { idFor, turn: 0, turns: 1, text: '__proto__' }), id: '' };
  }
  for (const name of [people.name, churchServices.name]) seen.kinds.add(name);
  for (const name of seen.kinds) {
    const target = targetOf(name);
    if (!target) continue;
    const id = String(target.Id);
    yield { body: undefined, id, target };
    for (const schema of [...seen.schemas.values()]) {
      const filling: Filling = { idFor: (field) => idByName(field) ?? target.Id, turn: 0, turns: 1, text: 'Some words' };
      // Every member of an enumeration is tried with people; other kinds get the first one, with flags off and on.
      for (; filling.turn < 2 * (name === people.name ? filling.turns : 1); filling.turn++) {
        yield { body: sample(schema, filling), id, target };
        if (filling.turn < 2) yield { body: sample(schema, { ...filling, idFor: () => target.Id }), id, target };
      }
    }
  }
}

/** A demo record of the kind: if there is one, about somebody whom the leader doesn't see. */
function targetOf(name: string): AnyRecord | undefined {
  if (name === people.name) return store.get(kind<AnyRecord>(name), hidden.Id);
  if (name === churchServices.name) return store.get(kind<AnyRecord>(name), callers.member.churchId);
  const records = store.all(kind<AnyRecord>(name)).filter((record) => record.Id <= lastDemoId);
  return records.find((record) => isOutOfReach(callers.leader, record['MemberId'])) ?? records[0];
}

function idByName(field: string): number | undefined {
  if (/Member(s)?Ids?$/.test(field)) return hidden.Id;
  if (/(Service|Church)Id$/.test(field)) return callers.member.churchId;
  return /Group(s|Ids?)$/.test(field) ? store.all(groups)[0].Id : undefined;
}

function isStranger({ user }: Caller): boolean {
  return user !== undefined && user.Id > lastDemoId;
}

/** Whether the id is that of a demo person whom the caller neither looks after nor is related to. */
function isOutOfReach({ user, churchId }: Caller, personId: unknown): boolean {
  const person = typeof personId === 'number' && personId <= lastDemoId && store.get(people, personId);
  if (!person) return false;
  const access = user && accessTo(store, user, store.get(churchServices, churchId)!, false);
  if (!access) return true;
  const family = store.all(people).filter((one) => one === person || (one.FamilyId && one.FamilyId === person.FamilyId));
  const isLeader = user === callers.leader.user;
  return !family.some((one) => one.Id === user.MemberId || (isLeader && isInScope(one, access)));
}

function foreignChange(caller: Caller, method: Method, { writes }: Outcome): string | undefined {
  const ownAccount = accountOf(store, store.get(churchServices, caller.churchId)!).Id;
  const foreign = writes.find(({ kind: name, record, isNew }) => {
    if (isOutOfReach(caller, name === people.name ? record.Id : record['MemberId'])) return true;
    // What is open to everybody, such as a public form, adds to a church that isn't the caller's.
    if (method.right === anyone) return false;
    if (isStranger(caller) && !isNew && record.Id <= lastDemoId) return true;
    const place = store.get(churchServices, (record['ChurchServiceId'] || record['AccountId']) as number);
    return place !== undefined && accountOf(store, place).Id !== ownAccount;
  });
  return foreign && `${foreign.isNew ? 'added' : 'changed'} a foreign ${foreign.kind}`;
}

function foreignReading(caller: Caller, method: Method, { answer }: Outcome, target: AnyRecord | undefined, withoutIds: Outcome) {
  const isClosed =
    isStranger(caller) && method.right !== anyone && target && !SHARED_KINDS.some((name) => store.get(kind(name), target.Id));
  const ofTarget = Object.entries(isClosed ? target : {})
    .filter(
      ([field, value]) => /Name|Title|Subject|Note|Description|Body/.test(field) && typeof value === 'string' && value.length > 6,
    )
    .map(([, value]) => JSON.stringify(value))
    .filter((value) => !withoutIds.answer.includes(value));
  const leaked = [...Object.values(SECRETS), SECRET_NOTE, ...ofTarget].find((secret) => answer.includes(secret));
  return leaked && `read ${leaked}`;
}
