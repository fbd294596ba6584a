import { afterEach, beforeEach, expect, it } from 'vitest';
import { sentMessages } from '../framework/outbox';
import { people, Person } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { textCredits } from './text-credit';

let service: RunningService;
let admin: TestClient;
let two: Person[];

const textable = async (by: TestClient): Promise<Person[]> => {
  const { ResultData } = await by.post('Core/Member/ListMembers', { OperationType: 3, SelectAll: true });
  return ResultData.MemberList.map(({ Id }: { Id: string }) => service.store.get(people, Number(Id.slice(2))));
};
const text = (more: object = {}, to = two, by = admin) =>
  by.post('Core/Communication/SendSms', {
    Message: 'Hi [FIRST_NAME]',
    SelectedIds: to.map(({ Id }) => ({ MemberId: Id })),
    ...more,
  });
const sentTexts = () => sentMessages(service.store, { channel: 'text' }).map(({ Text }) => Text);
const later = { IsScheduled: true, SendDate: '2026-06-11T14:00' };

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  two = (await textable(admin)).slice(0, 2);
});
afterEach(() => service.stop());

it('texts each person once with their own name, and never writes a name into a mail as markup', async () => {
  await text({}, [...two, two[0]]);
  expect(sentTexts()).toEqual(two.map(({ Name }) => `Hi ${Name.FirstName}`).reverse());
  service.store.save(people, {
    ...two[0],
    Email: 'a@example.org',
    UnsubscribeEmails: false,
    Name: { ...two[0].Name, FirstName: '<b>' },
  });
  await admin.post('Core/Communication/SendEmail', {
    Subject: 'S',
    Body: '<p>[FIRST_NAME]</p>',
    SelectedIds: [{ MemberId: two[0].Id }],
  });
  expect(sentMessages(service.store, { channel: 'mail' })[0].Html).toBe('<p>&#60;b&#62;</p>');
});

it('sends at the hour, not to who has asked for no texts since, and not what was deleted', async () => {
  await text(later);
  const { ResultData: deleted } = await text({ ...later, Message: 'Never mind' });
  await admin.get(`Core/Communication/DeleteSMS?Id=${deleted}`);
  service.store.save(people, { ...two[1], UnsubscribeSms: true });
  service.moveClock('2026-06-11T13:59');
  expect(sentTexts()).toEqual([]);
  service.moveClock('2026-06-11T14:00');
  expect(sentTexts()).toEqual([`Hi ${two[0].Name.FirstName}`]);
});

it.each([
  [{ SelectedIds: [] }, 'nobody'],
  [{ IsScheduled: true, SendDate: '2026-06-10T09:00' }, 'has passed'],
  [{ Type: 2, VoiceAttachment: { AttachmentId: '' } }, 'not found'],
  [{ Message: 'x'.repeat(161) }, 'needed: 4. Available: 3'],
])('refuses %j and sends nothing', async (more, words) => {
  service.store.add(textCredits, { AccountId: two[0].AccountId, SmsCredit: 3, HasSmsIntegration: false });
  expect(await text(more)).toMatchObject({ Type: 'error', Message: expect.stringContaining(words) });
  expect(sentMessages(service.store)).toEqual([]);
});

it("refuses a leader's text that names somebody beyond their groups", async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const own = await textable(leader);
  const other = (await textable(admin)).findLast(({ Id }) => !own.some((one) => one.Id === Id))!;
  expect((await text({}, [own[0], other], leader)).Type).toBe('error');
  expect(sentTexts()).toEqual([]);
  expect((await text({}, own, leader)).Type).toBe('success');
});
