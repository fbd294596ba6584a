import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { BulkOperationType } from '@app/core/enums/enums';
import { DEMO_PASSWORD } from '../demo/accounts';
import { groups } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

const folder = mkdtempSync(join(tmpdir(), 'first-answers-'));
const start = () => startForTest({ data: join(folder, 'church.db') });

let service: RunningService;
let admin: TestClient;
beforeAll(async () => {
  service = await start();
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(async () => {
  await service.stop();
  rmSync(folder, { recursive: true });
});

const addGroup = (mark: string, Name: string) => admin.post(`Core/Group/Create?requestMark=${mark}`, { Name });
const addPerson = (mark: string, FirstName: string) =>
  admin.post(`Core/Member/Create?requestMark=${mark}`, { Name: { FirstName, SecondName: 'Twice' } });

test('the same request is carried out once, also when both come at once or the service was restarted', async () => {
  const [first, second] = await Promise.all([addPerson('a', 'Ada'), addPerson('a', 'Ada')]);
  await service.stop();
  service = await start();
  admin = await TestClient.signedIn(service, 'admin');
  expect(first.Type).toBe('success');
  expect([second, await addPerson('a', 'Ada')]).toEqual([first, first]);
});

test.each([
  ['another mark', ['b', 'Bea'], ['c', 'Bea']],
  ['other content', ['d', 'Dan'], ['d', 'Don']],
  ['no mark', ['', 'Eve'], ['', 'Eve']],
])('with %s it is another request', async (_, [mark, name], [nextMark, nextName]) => {
  expect((await addPerson(mark, name)).ResultData.Key).not.toBe((await addPerson(nextMark, nextName)).ResultData.Key);
});

test('a deletion by GET gets its first answer again, and nobody else gets it', async () => {
  await addGroup('', 'Short-lived');
  const path = `Core/Group/Delete?Id=${service.store.find(groups, ({ Name }) => Name === 'Short-lived')!.Id}&requestMark=e`;
  const member = await TestClient.signedIn(service, 'member');
  const answers = [await admin.get(path), await admin.get(path), await member.get(path)];
  expect(answers.map(({ Type }) => Type)).toEqual(['success', 'success', 'error']);
});

test('a request that only read is answered afresh', async () => {
  const list = { OperationType: BulkOperationType.List, SelectAll: true, Page: 1, PageSize: 1 };
  const count = async () => (await admin.post<{ Total: number }>('Core/Member/ListMembers?requestMark=f', list)).Total;
  const before = await count();
  await addPerson('', 'Fay');
  expect(await count()).toBe(before + 1);
});

test('the next morning it is still the same request, and a day later another', async () => {
  const first = await addPerson('h', 'Gus');
  service.moveClock('2026-06-11T08:00');
  expect(await addPerson('h', 'Gus')).toEqual(first);
  service.moveClock('2026-06-11T13:00');
  expect((await addPerson('h', 'Gus')).ResultData.Key).not.toBe(first.ResultData.Key);
});

test('the tokens in a kept answer cannot be read from the file', async () => {
  const signIn = () =>
    TestClient.visitor(service).post('Account/Login?requestMark=g', { UserName: 'admin@demo.church', Password: DEMO_PASSWORD });
  const first = await signIn();
  expect(await signIn()).toEqual(first);
  const stored = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'latin1'));
  expect(stored.join('')).not.toContain(JSON.parse(first.ResultData.Token).refresh_token);
});
