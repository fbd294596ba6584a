import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, onTestFinished } from 'vitest';
import { SenderEmailType } from '@app/communication/records/communication-records';
import { roleAssignments, users } from '../account/records';
import { churchServices } from '../admin/records';
import { bookedPlaces } from '../booking/records';
import { sentMessages } from '../framework/outbox';
import { movePersonRecords } from '../framework/person-fields';
import { customFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { people, Person } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { messages } from './records';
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
const lastId = () => service.store.all(messages).at(-1)!.Id;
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
  expect(sentMessages(service.store, { channel: 'mail' })[0].Html).toBe('<p>&lt;b&gt;</p>');
});

it("sends from a user's own address once it is confirmed", async () => {
  const user = service.store.find(users, ({ Email }) => Email === 'admin@demo.church')!;
  const answers = [];
  for (const IsEmailConfirmed of [false, true]) {
    service.store.save(users, { ...user, IsEmailConfirmed });
    const mail = { Subject: 'S', Body: 'B', ChoosenEmail: SenderEmailType.UserEmail, SelectedIds: [{ MemberId: user.MemberId }] };
    answers.push((await admin.post('Core/Communication/SendEmail', mail)).Type);
  }
  expect(answers).toEqual(['error', 'success']);
  expect(sentMessages(service.store, { channel: 'mail' }).map(({ From }) => From)).toEqual([expect.stringContaining(user.Email)]);
});

it.each([
  ['Hi [First Name], all the best for [BIRTH_DATE]!', 'Hi Ann, all the best for 12/28/1994!'],
  ['[first_name] and [FIRST NAME] of [Birthday] [room 3]', 'Ann and Ann of [Birthday] [room 3]'],
  ['[LAST_NAME]\u2019s', "O'Brien's"],
  ['[الاسم الأول] [Baptism Date]', '[الاسم الأول] 01/09/1995'],
])('fills in %j: dates in the form of the church, placeholders as people type them', async (Message, filled) => {
  const [ann] = two;
  const Name = { ...ann.Name, FirstName: 'Ann', SecondName: 'O\u2019Brien' };
  service.store.save(people, { ...ann, Name, Birthdate: '1994-12-28', BaptismDate: '1995-01-09' });
  await text({ Message }, [ann]);
  expect(sentTexts()).toEqual([filled]);
});

it('writes the number 0 of an own field', async () => {
  const [ann] = two;
  const { Id } = service.store.find(customFields, ({ Alias }) => Alias === 'Years in the Choir')!;
  service.store.save(people, { ...ann, CustomFieldNumbers: [{ ChurchServiceMemberFieldId: Id, FieldKey: Id, Value: 0 }] });
  await text({ Message: `Years in the choir: [FIELD_${Id}]` }, [ann]);
  expect(sentTexts()).toEqual(['Years in the choir: 0']);
});

it('finds a recipient by mobile number, e-mail and name, whichever way the message went', async () => {
  const [{ Id }] = two;
  service.store.save(people, { ...two[0], Mobile: '+1 571 555 0142', Email: 'ann.lee@example.org', UnsubscribeEmails: false });
  const SelectedIds = two.map((person) => ({ MemberId: person.Id }));
  const mail = { Subject: 'S', Body: 'B', SelectedIds };
  const ways = {
    'Core/Communication/GetSmsRecipients': await text().then(lastId),
    'Core/Communication/GetEmailRecipients': await admin.post('Core/Communication/SendEmail', mail).then(lastId),
  };
  for (const [list, sent] of Object.entries(ways)) {
    for (const typed of ['5715550142', 'ANN.Lee@', fullName(two[0].Name, service.store.all(churchServices)[0])]) {
      const { ResultData } = await admin.get(`${list}?CommunicationId=${sent}&SearchText=${encodeURIComponent(typed)}`);
      expect(ResultData.Data, `${list} ${typed}`).toMatchObject([{ MemberId: Id }]);
    }
  }
});

it('leaves out whoever was deleted since the recipients were listed, and says how many', async () => {
  service.store.save(people, { ...two[1], IsDeleted: true });
  expect((await text()).Message).toBe('Sent. Recipients: 1. No longer reachable: 1.');
  expect(sentTexts()).toEqual([`Hi ${two[0].Name.FirstName}`]);
  expect((await text({}, [two[1]])).Type).toBe('error');
});

it('sends at the hour to who was archived before it was written, and not to who has been since', async () => {
  service.store.save(people, { ...two[0], IsArchived: true });
  await text(later);
  service.store.save(people, { ...two[1], IsArchived: true });
  service.moveClock(later.SendDate);
  expect(sentTexts()).toEqual([`Hi ${two[0].Name.FirstName}`]);
});

it('sends at the hour, not to who has asked for no texts since, and not what was deleted', async () => {
  await text(later);
  await text({ ...later, Message: 'Never mind' });
  await admin.get(`Core/Communication/DeleteSMS?Id=${lastId()}`);
  service.store.save(people, { ...two[1], UnsubscribeSms: true });
  service.moveClock('2026-06-11T13:59');
  expect(sentTexts()).toEqual([]);
  service.moveClock('2026-06-11T14:00');
  expect(sentTexts()).toEqual([`Hi ${two[0].Name.FirstName}`]);
});

it('gives a phone the same words once: one that two people share, and one whose two records were merged', async () => {
  service.store.save(people, { ...two[0], Mobile: '+1 555 010 0001' });
  service.store.save(people, { ...two[1], Mobile: '+15550100001', Name: { ...two[1].Name, FirstName: 'Other' } });
  await text({ Message: 'Picnic' });
  const [row] = (await admin.get('Core/Communication/List')).ResultData.Data;
  expect(row).toMatchObject({ Id: lastId(), RecipientCount: 2, SMSTotalCountString: '1', StatusString: 'Sent' });
  await text();
  const greeting = `Hi ${two[0].Name.FirstName}`;
  expect(sentTexts()).toEqual(['Hi Other', greeting, 'Picnic']);

  // A text for later is paid at once.
  service.store.add(textCredits, { AccountId: two[0].AccountId, SmsCredit: 1, HasSmsIntegration: false });
  const waiting = await text({ ...later, Message: 'Supper' });
  expect(waiting.Type).toBe('success');
  await admin.get(`Core/Communication/DeleteSMS?Id=${lastId()}`);
  service.store.removeWhere(textCredits, () => true);

  await text(later);
  movePersonRecords(service.store, two[1].Id, two[0].Id);
  service.moveClock(later.SendDate);
  expect(sentTexts()).toEqual([greeting, 'Hi Other', greeting, 'Picnic']);
});

it('sends a waiting text once after a restart, filled in although its writer has left, and knows a repeated request', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'messages-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const restart = async (today: string) => {
    await service.stop();
    service = await startForTest({ data: join(folder, 'church.sqlite'), today });
  };
  await restart('2026-06-10');
  const [person] = await textable(await TestClient.signedIn(service, 'admin'));
  const Guest = { FirstName: 'Nils', LastName: 'Holm', Email: '', Mobile: '571 555 0142' };
  const { Id: SubmissionId } = service.store.add(bookedPlaces, {
    ...service.store.all(bookedPlaces)[0],
    MemberId: null,
    Guest,
  });
  const schedule = async () =>
    (await TestClient.signedIn(service, 'admin')).post('Core/Communication/SendSms?requestMark=one', {
      ...later,
      Message: 'Is [MOBILE] yours?',
      SelectedIds: [{ MemberId: person.Id }, { SubmissionId }],
    });
  const first = await schedule();
  await restart('2026-06-10T12:30');
  expect(await schedule()).toEqual(first);
  const writer = service.store.find(users, ({ UserName }) => UserName === 'admin@demo.church')!;
  service.store.removeWhere(roleAssignments, ({ UserId }) => UserId === writer.Id);
  service.store.remove(users, writer.Id);
  expect(sentTexts()).toEqual([]);

  for (const today of ['2026-06-11T15:00', '2026-06-12']) {
    await restart(today);
    expect(sentTexts()).toEqual([Guest, person].map(({ Mobile }) => `Is ${Mobile} yours?`));
  }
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
