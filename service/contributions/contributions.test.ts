import { BulkOperationType, FamilyRole, RoleType } from '@app/core/enums/enums';
import type { ContributorItem } from '@app/giving/contributions/records/contribution';
import { ContributionsEmailFilter } from '@app/giving/contributions/records/enums';
import { roleAssignments, roles, users } from '../account/records';
import { sentMessages } from '../framework/outbox';
import { erasePersonRecords } from '../framework/person-fields';
import { readSpreadsheet } from '../framework/read-spreadsheet';
import { XLSX_TYPE } from '../framework/spreadsheet';
import { recurringGivings } from '../giving/records';
import { people, Person } from '../people/records';
import { RunningService } from '../start';
import { DemoUser, startForTest, TestClient } from '../testing/client';
import { gifts } from './records';

let service: RunningService;
let admin: TestClient;
let [ann, bob]: Readonly<Person>[] = [];
let [general, building, missions]: number[] = [];
let usual: object;

const MARCH = { From: '2031-03-01', To: '2031-03-31' };
const ask = async (method: string, body?: unknown) =>
  (await admin.fetch(`Core/Contribution/${method}`, body)).json() as Promise<any>;
const data = async (method: string, body?: unknown) => (await ask(method, body)).ResultData;
const give = (Date: string, shares: Record<number, number>, more: object = {}) => {
  const ContributionFunds = Object.entries(shares).map(([FundId, Amount]) => ({ FundId, Amount }));
  return ask('SaveContribution', { ...usual, Date, ContributionFunds, MemberId: ann.Id, ...more });
};
const cents = (amounts: unknown[]) =>
  amounts.reduce<number>((sum, one) => sum + Math.round(Number(String(one).replace(/[$,]/g, '')) * 100), 0);

beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  const { Model, Lists } = await data('InitContribution');
  usual = Model;
  [general, building, missions] = Lists.FundsList.map((fund: { Key: number }) => fund.Key);
  const offered = (await ask('ListMembersForContributions?text=')).map((one: any) => service.store.get(people, one.MemberId));
  [ann, bob] = offered.filter((person: Person) => person.Email && !person.UnsubscribeEmails);
  await give('2031-02-28', { [general]: 500 });
  await give('2031-03-01', { [general]: 0.1, [building]: 0.2, [missions]: 1000.07 });
  await give('2031-03-31', { [building]: 19.99 }, { MemberId: bob.Id });
  await give('2031-04-01', { [general]: 700 });
});
afterAll(() => service.stop());

test.each([
  ['all funds', () => ({}), 102036],
  ['one fund of a split gift', () => ({ Funds: [building] }), 2019],
  ['a least amount', () => ({ MinAmount: 20 }), 100037],
])('list, summary, charts, export and statements agree: %s', async (_, more, expected) => {
  const filter = { ...MARCH, ...more() };
  const query = new URLSearchParams(filter as never);
  const summary = await data(`GetContributionsSummary?${query}`);
  const charts = await data(`GetContributionCharts?${query}`);
  const amounts = (items: any[]) => cents(items.map((item) => item.Amount ?? item.ContributionsAmount));
  const exported = async (GroupByOption: number) => {
    const file = await admin.fetch('Core/Contribution/ExportContribution/', { ...filter, GroupByOption });
    const [headings, ...rows] = await readSpreadsheet({
      name: 'a.xlsx',
      type: XLSX_TYPE,
      bytes: new Uint8Array(await file.arrayBuffer()),
    });
    return cents(rows.map((row) => row[headings.indexOf('Amount')]));
  };
  const statements = await (await admin.fetch('Core/Contribution/PrintContributionStatement', filter)).text();
  const sums = [
    cents([(await data('ListContributions', filter)).TotalAmount]),
    cents([summary.TotalAmount]),
    amounts(summary.Funds),
    amounts(summary.Methods),
    amounts(charts.ContributionsOverTime.DetailsViewModels),
    amounts(charts.ContributionFundAmountViewModel.FundsAmount),
    ...(await Promise.all([1, 2, 3, 4].map(exported))),
    cents([...statements.matchAll(/You gave <bdi>([^<]*)/g)].map(([, amount]) => amount)),
  ];
  expect(sums).toEqual(sums.map(() => expected));
});

test.each([
  [undefined, ['$700.00', '$19.99', '$1,000.37', '$500.00']],
  [{ Member: 'Amount', SortDirection: 0 }, ['$19.99', '$500.00', '$700.00', '$1,000.37']],
  [{ Member: 'MemberName', SortDirection: 0 }, ['$500.00', '$1,000.37', '$700.00', '$19.99']],
])('the list is in order: %j', async (Sort, amounts) => {
  const { Data } = await data('ListContributions', { From: '2031-01-01', To: '2031-12-31', Sort });
  expect(Data.map((row: { AmountWzCurrency: string }) => row.AmountWzCurrency)).toEqual(amounts);
});

test.each([
  ['no fund', () => give('2032-01-01', {})],
  ['an amount of 0', () => give('2032-01-01', { [general]: 0 })],
  ['an amount below 0', () => give('2032-01-01', { [general]: -5 })],
  ['no giver', () => give('2032-01-01', { [general]: 5 }, { MemberId: null })],
  ['an unknown envelope', () => give('2032-01-01', { [general]: 5 }, { MemberId: null, EnvelopeNumber: 9876 })],
  ['an envelope number that is taken', () => ask('SaveEnvelope', { MemberId: bob.Id, EnvelopeNumber: 101 })],
  ['a fund whose gifts go nowhere', () => ask('DeleteFund', { FundIdToDelete: building })],
])('refuses %s', async (_, request) => {
  expect((await request()).Type).toBe('error');
  expect((await data('ListContributions', { From: '2032-01-01' })).Total).toBe(0);
});

test('a letter to many passes over the archived, who can still be written to alone', async () => {
  const reached = async (...SelectedOrExcludedIds: number[]) => {
    const answer = await ask('ContributorsBulkAction', {
      OperationType: BulkOperationType.CommunicateByEmail,
      SelectedOrExcludedIds,
    });
    return answer.ResultData.MembersList.map(({ Id }: { Id: string }) => Id);
  };
  service.store.save(people, { ...bob, IsArchived: true });
  expect([await reached(ann.Id, bob.Id), await reached(bob.Id)]).toEqual([[`m-${ann.Id}`], [`m-${bob.Id}`]]);
  service.store.save(people, bob);
});

test('two givers of one name are told apart, also father and son who share a number', async () => {
  const shown = async (text = 'Eva%20Bennett') =>
    (await ask(`ListMembersForContributions?text=${text}`)).map((one: ContributorItem) => one.MemberDisplayName);
  expect(new Set(await shown()).size).toBe(2);
  expect((await shown())[0]).toMatch(/^Eva Bennett · ./);

  const { Id: _, ...like } = { ...bob, Name: { ...bob.Name, FirstName: 'Jack', SecondName: 'Whitfield' }, Birthdate: null };
  for (const role of [FamilyRole.Primary, FamilyRole.Child]) service.store.add(people, { ...like, FamilyRole: role });
  expect((await shown('Jack%20Whitfield')).map((name: string) => name.split(' · ')[1])).toEqual(['Primary', 'Child']);
});

test('a late check can be entered for somebody who was archived, who is offered as such where nobody else is found', async () => {
  const offered = async (text: string): Promise<string[]> =>
    (await ask(`ListMembersForContributions?text=${text}`)).map((one: ContributorItem) => one.MemberFullName);
  const name = `${bob.Name.FirstName} ${bob.Name.SecondName}`;
  const shown = `${name} · archived`;
  service.store.save(people, { ...bob, IsArchived: true });
  expect([await offered(''), await offered(name)]).toEqual([expect.not.arrayContaining([shown]), [shown]]);
  service.store.save(people, bob);
});

test('whoever still asks to join is offered as such', async () => {
  const known = service.store.find(people, ({ Name }) => Name.FirstName === 'Eva' && Name.SecondName === 'Bennett')!;
  const { Id } = service.store.add(people, { ...known, IsPendingApproval: true });
  const offered: ContributorItem[] = await ask('ListMembersForContributions?text=Eva%20Bennett');
  const asking = offered.filter(({ MemberDisplayName }) => MemberDisplayName.endsWith('still asks to join'));
  expect(asking.map(({ MemberId }) => MemberId)).toEqual([Id]);
  service.store.remove(people, Id);
});

test('whoever enters gifts into a batch that a colleague has closed is told so, and not for a later correction', async () => {
  const { Id: BatchId } = await data('SaveBatch', { Name: 'Sunday', Date: '2026-06-07' });
  const giveToday = (more: object = {}) => give('2026-06-10', { [general]: 5 }, { BatchId, ...more });
  expect((await giveToday()).Message).toBe('The contribution was saved.');
  await ask(`SaveBatch?batchNeedToCloseId=${BatchId}`, { Name: '', Date: '2026-06-10' });
  expect(await giveToday()).toMatchObject({ Type: 'success', Message: expect.stringContaining('its batch is closed') });
  const { Id } = service.store.find(gifts, (gift) => gift.BatchId === BatchId)!;
  expect((await giveToday({ Id, Note: 'Thanked' })).Message).toBe('The contribution was saved.');
  expect((await data(`GetBatchContributionsSummary?batchId=${BatchId}`)).TotalEntries).toBe(2);
});

test('a gift by envelope belongs to its owner, and loses the number with another giver', async () => {
  await ask('SaveEnvelope', { MemberId: ann.Id, EnvelopeNumber: 777 });
  await give('2030-01-01', { [general]: 5 }, { MemberId: null, EnvelopeNumber: 777 });
  const [{ Id }] = (await data('ListContributions', { From: '2030-01-01', To: '2030-01-01' })).Data;
  const stored = async () => (await data(`EditContribution?contributionId=${Id}`)).Model;
  expect(await stored()).toMatchObject({ MemberId: ann.Id, EnvelopeNumber: 777 });
  await ask('SaveContribution', { ...(await stored()), MemberId: bob.Id });
  expect(await stored()).toMatchObject({ MemberId: bob.Id, EnvelopeNumber: 0 });
});

test('each giver is mailed their own statement and nobody else’s', async () => {
  await ask('SendContributionStatementEmail', { ...MARCH, EmailSubject: 'March', EmailBody: '<p>Hello</p>' });
  const [toAnn, toBob] = [ann, bob].map(
    ({ Email }) => sentMessages(service.store, { to: Email }).find((mail) => mail.Subject === 'March')!.Html,
  );
  expect([toAnn, toBob].map((html) => [html!.includes('$1,000.37'), html!.includes('$19.99')])).toEqual([
    [true, false],
    [false, true],
  ]);
});

test('a deleted fund hands its gifts over, and no total changes', async () => {
  await ask('DeleteFund', { FundIdToDelete: missions, FundIdToMoveTo: general });
  const list = await data('ListContributions', MARCH);
  expect(list.TotalAmount).toBe('$1,020.36');
  expect(list.Data[1].Funds.map((line: { Amount: number }) => line.Amount)).toEqual([1000.17, 0.2]);
});

test('a deleted method hands its gifts over, and a built-in one stays', async () => {
  const idOf = async (name: string) => (await data(`ListPaymentMethods?SearchText=${name}`)).Data[0].Model.Id;
  const [transfer, card] = [await idOf('Transfer'), await idOf('Card')];
  const totalBy = async (id: number) => (await data('ListContributions', { Methods: [id] })).TotalAmount;
  const given = await totalBy(transfer);
  const remove = async (PaymentMethodIdToDelete: number, PaymentMethodIdToMoveTo?: number) =>
    (await ask('DeletePaymentMethod', { PaymentMethodIdToDelete, PaymentMethodIdToMoveTo })).Type;
  expect([await remove(card, transfer), await remove(transfer), await remove(transfer, card)]).toEqual([
    'error',
    'error',
    'success',
  ]);
  expect([await totalBy(transfer), await totalBy(card)]).toEqual(['$0.00', given]);
});

test('a monthly guest becomes one contact, who also gets the gifts to come', async () => {
  const rows = async () => (await data('ListContributions', { SearchText: 'Quinlan' })).Data;
  const giving = { Id: (await rows())[0].RecurringId, IsRecurringGiving: true };
  const MemberId = await data('AddContributionContact', giving);
  expect(await rows()).toMatchObject([1, 2, 3].map(() => ({ MemberId, IsContact: true })));
  expect(service.store.get(recurringGivings, giving.Id)).toMatchObject({ MemberId });
  expect(await data('AddContributionMember', giving)).toBe(MemberId);
  expect((await ask('LinkContributionToMember', { ...giving, MemberId: ann.Id })).Type).toBe('error');
});

test('a guest who gives again and again is one person, but linking one gift links no other', async () => {
  const { store } = service;
  const guestGift = store.find(gifts, ({ Guest, MemberId, RecurringId }) => !!Guest && !MemberId && !RecurringId)!;
  const giveAs = (Name: string, Email: string) => store.add(gifts, { ...guestGift, Guest: { Name, Email } }).Id;
  const first = giveAs('Wren Abbot', 'wren@example.org');
  const others = [giveAs('wren abbot', 'Wren@example.org'), giveAs('Jay Abbot', 'wren@example.org'), giveAs('Wren Abbot', '')];
  const addPerson = (Id: number) => data('AddContributionMember', { Id, IsRecurringGiving: false });
  const id = await addPerson(first);
  expect(others.map((one) => store.get(gifts, one)!.MemberId)).toEqual([id, null, null]);
  expect(await addPerson(others[0])).toBe(id);
  expect(await addPerson(giveAs('Wren Abbot', 'wren@example.org'))).toBe(id);
  expect(await addPerson(others[1])).not.toBe(id);
  // A couple writes both first names into the field for one.
  const couple = await addPerson(giveAs('Tom, Ann Abbot', 'tom@example.org'));
  expect(store.get(people, couple)!.Name).toMatchObject({ FirstName: 'Tom, Ann', SecondName: 'Abbot' });
  expect(await addPerson(giveAs('Tom, Ann Abbot', 'tom@example.org'))).toBe(couple);

  // The father, who had the same name and mailbox, has died.
  const { Id: _, ...wren } = store.get(people, id)!;
  store.save(people, { ...wren, Id: id, IsArchived: true });
  const son = store.add(people, wren).Id;
  expect(await addPerson(giveAs('Wren Abbot', 'wren@example.org'))).toBe(son);

  const [linked, other] = [giveAs('Bo Abbot', 'bo@example.org'), giveAs('Bo Abbot', 'bo@example.org')];
  await ask('LinkContributionToMember', { Id: linked, IsRecurringGiving: false, MemberId: ann.Id });
  expect([linked, other].map((one) => store.get(gifts, one)!.MemberId)).toEqual([ann.Id, null]);
});

describe('a guest is the member with the same name', () => {
  const guest = { Name: 'Sol Marin', Email: 'sol@example.org', Mobile: '703 555 0188' };
  const ownerAfter = async (by: 'admin' | 'leader' | 'secretary' | 'member', written: Partial<Person>, isConfirmed = false) => {
    const { store } = service;
    const user = store.find(users, ({ Email }) => Email === 'member@demo.church')!;
    const before = store.get(people, user.MemberId)!;
    const Name = { ...before.Name, FirstName: 'Sol', SecondName: 'Marin' };
    // Neither may open accounts.
    const leader = store.find(users, ({ Email }) => Email === 'leader@demo.church')!;
    const held = store.find(roleAssignments, ({ UserId }) => UserId === leader.Id)!;
    const role = store.get(roles, held.RoleId)!;
    store.save(roles, { ...role, RoleType: by === 'secretary' ? RoleType.CustomRole : RoleType.GroupLeader });
    store.save(roleAssignments, { ...held, GroupIds: before.GroupIds });
    const client = await TestClient.signedIn(service, by === 'secretary' ? 'leader' : by);
    const area = by === 'member' ? 'Member/Profile' : 'Core/Member';
    const { Model } = (await client.get(`${area}/Edit?id=${before.Id}`)).ResultData;
    expect((await client.post(`${area}/Update`, { ...Model, Name, ...written })).Type).toBe('success');
    if (isConfirmed) store.save(users, { ...user, Email: guest.Email });
    const guestGift = store.find(gifts, (one) => !!one.Guest && !one.MemberId && !one.RecurringId)!;
    const { Id } = store.add(gifts, { ...guestGift, Guest: guest });
    const MemberId = await data('AddContributionMember', { Id, IsRecurringGiving: false });
    store.save(people, before);
    store.save(users, user);
    if (MemberId !== before.Id) store.remove(people, MemberId);
    return MemberId === before.Id;
  };

  test.each([
    ['the office has entered the address', 'admin', { Email: guest.Email }, true],
    ['the office has entered the number', 'admin', { Mobile: guest.Mobile }, true],
    ['a secretary has entered the address', 'secretary', { Email: guest.Email }, true],
    ['a secretary has entered the number', 'secretary', { Mobile: guest.Mobile }, true],
    ['a group leader has entered the address', 'leader', { Email: guest.Email }, false],
    ['the member has typed the address', 'member', { Email: guest.Email }, false],
    ['the member has typed the number', 'member', { Mobile: guest.Mobile }, false],
  ] as const)('if %s', async (_, by, written, isSame) => {
    expect(await ownerAfter(by, written)).toBe(isSame);
  });

  test('if the member has confirmed the address', async () => {
    expect(await ownerAfter('member', { Email: guest.Email }, true)).toBe(true);
  });
});

test('what a provider charged cannot be edited, but its note can', async () => {
  const row = async () => (await data('ListContributions', { SearchText: 'Underhill' })).Data[0];
  const before = await row();
  const { Model } = await data(`EditContribution?contributionId=${before.Id}`);
  const ContributionFunds = [{ ...Model.ContributionFunds[0], Amount: 999 }];
  await ask('SaveContribution', { ...Model, IsOnlineGiving: false, Date: '2020-01-01', ContributionFunds, Note: 'Thanked' });
  expect(await row()).toEqual({ ...before, Note: 'Thanked' });
});

const REFUSED = { Type: 'error', ResultData: null };
test.each<[DemoUser, Record<string, string[]>, object]>([
  ['member', {}, REFUSED],
  ['leader', {}, REFUSED],
  ['leader', { contributions: ['read'] }, { ResultData: { Data: [{ AmountWzCurrency: '$19.99' }] } }],
])('a %s who is also given the rights %j gets no amounts but those of the own groups', async (who, added, answer) => {
  const { store } = service;
  const { Id } = store.find(users, ({ Email }) => Email === 'leader@demo.church')!;
  const held = store.find(roleAssignments, ({ UserId }) => UserId === Id)!;
  const BOBS_GROUP = 987;
  store.save(people, { ...store.get(people, bob.Id)!, GroupIds: [BOBS_GROUP] });
  store.save(roleAssignments, { ...held, GroupIds: [BOBS_GROUP] });
  const role = store.get(roles, held.RoleId)!;
  store.save(roles, { ...role, RoleType: RoleType.GroupLeader, Permissions: { ...role.Permissions, ...added } });
  const client = await TestClient.signedIn(service, who);
  const year = { From: '2031-01-01', To: '2031-12-31' };
  expect(await client.post('Core/Contribution/ListContributions', year)).toMatchObject(answer);
});

describe('a family’s statement', () => {
  const year = { From: '2033-01-01', To: '2033-12-31', IncludeFamilyMembers: true };
  let [head, spouse, child]: Readonly<Person>[] = [];
  const printed = async (more: object = {}) => {
    const html = await (await admin.fetch('Core/Contribution/PrintContributionStatement', { ...year, ...more })).text();
    return [/<strong><bdi>(.*?)<\/bdi>/, /You gave <bdi>([^<]*)/].map((part) => part.exec(html)?.[1]);
  };
  beforeAll(async () => {
    const everybody = service.store.all(people);
    const family = (FamilyId: number | null) =>
      [FamilyRole.Primary, FamilyRole.Spouse, FamilyRole.Child].map((role) =>
        everybody.find((one) => one.FamilyId === FamilyId && one.FamilyRole === role)!,
      );
    const isWhole = ({ FamilyId, Email }: Readonly<Person>) => !!Email && !!FamilyId && family(FamilyId).every(Boolean);
    [head, spouse, child] = family(everybody.find((one) => one.FamilyRole === FamilyRole.Spouse && isWhole(one))!.FamilyId);
    service.store.save(people, (head = { ...head, Email: '' }));
    await give('2033-01-01', { [general]: 5 }, { MemberId: child.Id });
    await give('2033-02-01', { [general]: 10 }, { MemberId: spouse.Id });
    await give('2033-03-01', { [general]: 20 }, { MemberId: head.Id });
  });

  test('holds what all of them gave, whomever of them the filter finds', async () => {
    const whole = [`${head.Name.FirstName} &amp; ${spouse.Name.FirstName} ${head.Name.SecondName}`, '$35.00'];
    expect(await printed()).toEqual(whole);
    expect(await printed({ Members: [head.Id] })).toEqual(whole);
    expect(await printed({ Email: ContributionsEmailFilter.HasEmail })).toEqual(whole);
    // The spouse is mailed the statement, so nobody needs it on paper.
    const onPaper = { Email: ContributionsEmailFilter.DoNotEmail };
    expect(await printed(onPaper)).toEqual([undefined, undefined]);
    service.store.save(people, { ...spouse, UnsubscribeEmails: true });
    expect(await printed(onPaper)).toEqual(whole);
    expect((await printed({ ...onPaper, IncludeFamilyMembers: false, Members: [spouse.Id] }))[1]).toBe('$10.00');
    service.store.save(people, spouse);
  });

  test('goes to the spouse once the head is archived, not to the child who gave', async () => {
    service.store.save(people, { ...head, IsArchived: true });
    const january = { ...year, To: '2033-01-31' };
    expect(await printed(january)).toEqual([`${spouse.Name.FirstName} ${spouse.Name.SecondName}`, '$5.00']);
    await ask('SendContributionStatementEmail', { ...january, EmailSubject: 'Family', EmailBody: '<p>Hello</p>' });
    expect(sentMessages(service.store, { to: spouse.Email! })[0].Subject).toBe('Family');
  });
});

test('the labels of families come in the order of their statements', async () => {
  const filter = { From: '2026-01-01', To: '2026-06-30', IncludeFamilyMembers: true };
  const html = await (await admin.fetch('Core/Contribution/PrintContributionStatement', filter)).text();
  const names = [...html.matchAll(/<strong><bdi>(.*?)<\/bdi>/g)].map(([, name]) => name.replace('&amp;', '&'));
  const ExtraInfo = JSON.stringify({ data: { groupByFamily: true } });
  const { Data } = await ask('PrintContributionStatementMembersLabels', { ...filter, ExtraInfo });
  const labels = Data.map(({ Name }: { Name: string }) => Name);
  expect(labels).toEqual(names.filter((name) => labels.includes(name)));
});

test('the books still name a giver who was erased, and hold nothing else of them', async () => {
  const names = async () => (await data('ListContributions', MARCH)).Data.map((row: { MemberName: string }) => row.MemberName);
  const before = await names();
  expect(before).toContain(`${ann.Name.FirstName} ${ann.Name.SecondName}`);
  erasePersonRecords(service.store, ann.Id);
  service.store.remove(people, ann.Id);
  expect(await names()).toEqual(before);
  expect(service.store.find(gifts, ({ Guest }) => Guest?.Name === before[1])).toMatchObject({
    MemberId: null,
    Guest: { Email: '' },
  });
});
