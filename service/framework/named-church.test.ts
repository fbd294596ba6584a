import { request } from 'node:http';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { churchServices } from '../admin/records';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest } from '../testing/client';

let service: RunningService;
beforeEach(async () => {
  service = await startForTest();
});
afterEach(() => service.stop());

/** As a browser asks that has opened a page at this host. */
function ask(host: string, path: string, body?: unknown): Promise<JsonActionResult<any>> {
  const { port } = service;
  return new Promise((resolve, reject) => {
    const headers = { host: `${host}:${port}`, 'content-type': 'application/json' };
    const method = body === undefined ? 'GET' : 'POST';
    request({ host: '127.0.0.1', port, path: `/api/${path}`, method, headers }, async (answer) => {
      resolve(JSON.parse((await answer.toArray()).join('')));
    })
      .on('error', reject)
      .end(body === undefined ? undefined : JSON.stringify(body));
  });
}

const idOf = (name: string) => service.store.find(churchServices, ({ Name }) => Name === name)!.Id;
const somebody = { LoginUserEmail: 'nora@example.org', FirstName: 'Nora', SecondName: 'Lund', Mobile: null, Gender: 2 };

test.each([
  ['grace.localhost', '', 'Grace Church'],
  ['127.0.0.1', '', 'Grace Church'],
  ['riverside.localhost', 'stmark/', 'St. Mark'],
  ['localhost', 'stmary/', 'St. Mary'],
  ['grace.localhost', 'stmark/', 'St. Mark'],
  ['localhost', '', undefined],
  ['nowhere.localhost', '', undefined],
  ['grace.localhost', '99999/', undefined],
])('at %s, a registration with %s/… reaches %s', async (host, church, reached) => {
  const ChurchId = reached ? idOf(reached) : null;
  const { Type, Message } = await ask(host, `${church}Member/Accounts/RegisterNewMember`, { ...somebody, ChurchId });
  const added = service.store.find(people, ({ Email }) => Email === somebody.LoginUserEmail);
  expect([Type, added?.HomeChurchId]).toEqual([reached ? 'success' : 'error', ChurchId ?? undefined]);
  if (!reached) expect(Message).toContain('names no church');
});

test('links to pass on begin with the address of the church that they belong to', async () => {
  const site = async (host: string, church: string) =>
    (await ask(host, `Account/GetUserStateVm?pnId=${church}`)).ResultData.ApplicationSettings.FullDomainName;
  const at = (host: string) => `http://${host}:${service.port}/`;
  expect(await site('localhost', 'grace')).toBe(at('grace.localhost'));
  expect(await site('127.0.0.1', 'grace')).toBe(at('127.0.0.1'));
  expect(await site('127.0.0.1', 'stmark')).toBe(at('stmark.localhost'));
  expect(await site('riverside.localhost', 'stmark')).toBe(at('stmark.localhost'));
  expect(await site('app.localhost', String(idOf('Youth Ministry')))).toBe(at('grace.localhost'));
});
