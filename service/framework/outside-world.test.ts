import { controllers } from '../controllers';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { Refusal } from './answer';
import { Listen, publish } from './live';
import { administrator, listen, post } from './method';
import { OutboxMessage, sendMessage, sentMessages } from './outbox';

let service: RunningService;

beforeAll(async () => {
  controllers['Door'] = {
    Listen: listen(administrator, (call) => new Listen(`door/${call.rest}`, ['closed'])),
    Ring: post(administrator, ({ store, rest }) => {
      publish(store, 'door/front', rest);
      sendMessage(store, 'push', { To: 'doorman', Text: rest });
      if (rest === 'refused') throw new Refusal({ en: 'No.', ar: 'لا.' });
    }),
  };
  service = await startForTest();
});
afterAll(async () => {
  delete controllers['Door'];
  await service.stop();
});

test('only those with the right listen; they hear their own channel, and nothing of a refused method leaves', async () => {
  const [admin, member] = await Promise.all([TestClient.signedIn(service, 'admin'), TestClient.signedIn(service, 'member')]);
  expect((await member.get('Door/Listen/front')).Type).toBe('error');
  const [front, back] = [await admin.listen('Door/Listen/front'), await admin.listen('Door/Listen/back')];

  await admin.post('Door/Ring/refused', {});
  await admin.post('Door/Ring/welcome', {});
  publish(service.store, 'door/back', 'parcel');

  expect([await front(), await front()]).toEqual(['closed', 'welcome']);
  expect([await back(), await back()]).toEqual(['closed', 'parcel']);
  expect(sentMessages(service.store, { to: 'doorman' }).map((message) => message.Text)).toEqual(['welcome']);
});

test('the outbox is searched, and shows what users wrote without running it', async () => {
  sendMessage(service.store, 'text', { To: '+15550100', Text: 'Picnic <script>' });
  sendMessage(service.store, 'mail', { To: 'a@example.org', Subject: 'Picnic', Text: '', Html: '"><script>alert(1)</script>' });

  const found: OutboxMessage[] = await (await fetch(`${service.url}/service/outbox/messages?channel=text&text=picnic`)).json();
  expect(found.map((message) => message.To)).toEqual(['+15550100']);
  const page = await (await fetch(`${service.url}/service/outbox?text=picnic`)).text();
  expect(page).toContain('2 messages');
  expect(page).not.toContain('<script');
});
