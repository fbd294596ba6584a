import { afterAll, beforeAll, expect, it } from 'vitest';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

let service: RunningService;
let staff: TestClient;

beforeAll(async () => {
  service = await startForTest();
  staff = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

const write = (Path: string, Value: unknown, by = staff) => by.post('Core/Realtime/Write', { Path, Value });
const read = async (Path: string) => (await staff.post('Core/Realtime/Read', { Path })).ResultData;

it('tells a listener what is there, then every change in order, and "added" again after a removal', async () => {
  await write('/Door/7/member', { data: { memberId: 1, date: null } });
  const leader = await TestClient.signedIn(service, 'leader');
  const next = await leader.listen('Core/Realtime/Children?Path=/Door/7/member');
  await write('/Door/8/member', { data: { memberId: 99 } });
  await write('/Door/7/member', { data: { memberId: 2 } });
  await write('/Door/7/member', { data: { memberId: 3 } }, leader);
  await write('/Door/7/member', { data: { memberId: 3 } });
  await write('/Door/7', null);
  await write('/Door/7/member', { data: { memberId: 4 } });
  for (const [kind, memberId] of [
    ['added', 1],
    ['changed', 2],
    ['changed', 3],
    ['changed', 3],
    ['removed', 3],
    ['added', 4],
  ]) {
    expect(await next()).toEqual({ kind, key: 'data', value: { memberId } });
  }
});

it('keeps an empty text, and drops a node with its last child', async () => {
  await write('/Door/9/users/5', '');
  expect(await read('/Door/9')).toEqual({ users: { 5: '' } });
  await write('/Door/9/users/5', null);
  expect(await read('/Door/9')).toBeNull();
});

it('takes any name as a child and nothing more, and no write of a member', async () => {
  await write('/__proto__/polluted', true);
  expect(await read('/__proto__')).toEqual({ polluted: true });
  expect(await read('/constructor')).toBeNull();
  expect({}).not.toHaveProperty('polluted');
  expect((await write('/Door/1', 'x', await TestClient.signedIn(service, 'member'))).Type).toBe('error');
});
