/** Follows a person who has records in every area through merging, deleting, restoring and erasing. */
import { users } from '../account/records';
import { controllers } from '../controllers';
import { Surroundings } from '../framework/call';
import { daysFrom } from '../framework/days';
import { kind, Store } from '../framework/store';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { AnyRecord, Caller, probe, sample, Seen } from '../testing/probes';
import { people } from './records';

const AREAS = [
  'gift',
  'envelope',
  'recurringGiving',
  'attendance',
  'bookedPlace',
  'formSubmission',
  'followUp',
  'confession',
  'confessionWaitingEntry',
  'volunteer',
  'electionNomination',
  'electionBallot',
  'electionCandidate',
  'messageDelivery',
  'textReply',
  'memberNote',
  'postComment',
];
/** Two records for the same occasion become one. */
const OCCASIONS: Record<string, string> = {
  attendance: 'ScheduleId',
  volunteer: 'ScheduleRoleId',
  electionCandidate: 'ElectionChurchId',
  eventParticipant: 'EventId',
  postLike: 'PostId',
};
/** Of two votes in one election the first stays; the elections' tests hold that. */
const PAPERS = ['electionNomination', 'electionBallot'];
/** What the very requests of the test write. */
const TRACES = ['person', 'revision', 'job', 'session', 'accessLog'];
const READING = /^(List|Get|Init|Export|Print|Edit)|Report|Dashboard|Details/i;

let service: RunningService;
let store: Store;
let admin: TestClient;
beforeAll(async () => {
  service = await startForTest();
  store = service.store;
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

const all = (name: string) => store.all(kind<AnyRecord>(name));
const userOf = (name: string) => store.find(users, ({ UserName }) => UserName === `${name}@demo.church`)!;
/** Asks the file, so that a kind which has forgotten to say where it names people is found, too. */
const kindNames = () =>
  store['database']
    .prepare('SELECT DISTINCT kind FROM documents')
    .all()
    .map((row) => String(row['kind']));
const everything = () => Object.fromEntries(kindNames().flatMap((name) => (TRACES.includes(name) ? [] : [[name, all(name)]])));
const change = async (method: string, body: unknown = null) =>
  expect(await admin.post(method, body)).toMatchObject({ Type: 'success' });

function names(value: unknown, id: number, field = ''): boolean {
  if (Array.isArray(value)) return value.some((one) => names(one, id, field));
  if (value && typeof value === 'object') return Object.entries(value).some(([name, part]) => names(part, id, name));
  return value === id && /Ids?$/.test(field);
}

/** How many records there are of each kind, when those of the people named count as one person's. */
function counts(asOne: number[]) {
  const keyOf = (name: string, record: AnyRecord) =>
    OCCASIONS[name] && asOne.includes(Number(record['MemberId'])) ? `at ${record[OCCASIONS[name]]}` : record.Id;
  return Object.keys(everything())
    .filter((name) => !PAPERS.includes(name))
    .map((name) => `${name}: ${new Set(all(name).map((one) => keyOf(name, one))).size}`);
}

async function money(To: string) {
  const { Total, TotalAmount } = (await admin.post('Core/Contribution/ListContributions', { From: '2000-01-01', To })).ResultData;
  return { Total, TotalAmount, paid: all('booking').map((booking) => booking['PaidCents']) };
}

/** Calls every method that reads, about the person and about whatever their records hang on. */
async function crashes(caller: Caller, personId: number, own: AnyRecord[]): Promise<string[]> {
  const ids = own.flatMap((record) => Object.entries(record).flatMap(([name, id]) => (/Id$/.test(name) ? Number(id) : [])));
  const byField = Object.assign({}, ...own, { Id: undefined, MemberId: personId });
  const found = new Set<string>();
  for (const [address, methods] of Object.entries(controllers)) {
    for (const [name, method] of Object.entries(methods).filter(([name]) => READING.test(name))) {
      const seen: Seen = { schemas: new Map(), kinds: new Set() };
      const run = async (id: number, body?: unknown) => {
        const outcome = await probe({ store } as Surroundings, method, caller, { id: String(id), body }, seen);
        if (outcome?.crash) found.add(`${address}/${name}: ${(outcome.crash as Error).stack?.split('\n', 2).join('')}`);
      };
      await run(personId);
      const targets = [...seen.kinds].flatMap((one) => ids.find((id) => store.get(kind(one), id)) ?? []);
      for (const id of new Set([0, personId, ...targets])) {
        await run(id, {});
        const filling = { idFor: (field: string) => byField[field] || id, turn: 0, turns: 1, text: '' };
        for (const schema of [...seen.schemas.values()]) await run(id, sample(schema, filling));
      }
    }
  }
  return [...found];
}

test('nothing is lost, no total changes and no list breaks', async () => {
  const owner = userOf('admin');
  const caller = { user: owner, churchId: store.get(people, owner.MemberId)!.HomeChurchId };
  const isFree = (id: unknown) => {
    const person = store.get(people, Number(id));
    const isHere = person?.ChurchServiceIds.includes(caller.churchId) && !person.IsPendingApproval && !person.IsDeleted;
    return isHere && (person!.Id === userOf('member').MemberId || !store.find(users, ({ MemberId }) => MemberId === id));
  };
  const holders = AREAS.map((name) => Number(all(name).find(({ MemberId }) => isFree(MemberId))?.['MemberId']));
  expect(AREAS.filter((_, index) => !holders[index])).toEqual([]);
  const gone = [...new Set([userOf('member').MemberId, ...holders])];
  for (const Id of gone) await change('Core/Member/ToggleArchiveMember', { Id, Option: 2 });
  const kept = store.add(people, { ...store.get(people, gone[0])!, FamilyId: null }).Id;
  const today = store.clock.now.toLocaleDateString('sv');
  const before = { counts: counts(gone), money: await money(today) };

  for (const from of gone) await change('Core/Member/FixMergeMemberManually', { from, to: kept });
  expect(kindNames().filter((name) => gone.some((id) => names(all(name), id)))).toEqual([]);
  expect({ counts: counts([]), money: await money(today) }).toEqual(before);
  const own = AREAS.map((name) => all(name).find(({ MemberId }) => MemberId === kept)!);
  expect(own).not.toContain(undefined);
  const signsIn = () => TestClient.signedIn(service, 'member').then(Boolean, () => false);
  expect([userOf('member').MemberId, await signsIn()]).toEqual([kept, true]);
  expect(await crashes(caller, kept, own)).toEqual([]);

  const merged = everything();
  await change(`Core/Member/Delete/${kept}`);
  expect([await money(today), await signsIn()]).toEqual([before.money, false]);
  expect(await crashes(caller, kept, own)).toEqual([]);
  await change(`Core/Member/RestoreDeletedMember/${kept}`);
  expect(everything()).toEqual(merged);
  expect(await signsIn()).toBe(true);

  await change(`Core/Member/Delete/${kept}`);
  await service.moveClock(daysFrom(store.clock.now, 31).toLocaleDateString('sv'));
  admin = await TestClient.signedIn(service, 'admin');
  expect([store.get(people, kept), userOf('member')]).toEqual([undefined, undefined]);
  expect(await money(today)).toEqual(before.money);
  expect(all('electionBallot')).toHaveLength(merged['electionBallot'].length);
  expect(await crashes(caller, kept, own)).toEqual([]);
});
