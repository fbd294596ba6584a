import { ContributionStatus, PaymentSettingStatus, PeriodType } from '@app/core/enums/enums';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { gifts } from '../contributions/records';
import { daysFrom, dayText } from '../framework/days';
import { sentMessages } from '../framework/outbox';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { begunConnections, recurringGivings, savedMethods } from './records';

let service: RunningService;
let admin: TestClient;
let fundId: number;
let tokens = 0;

beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  fundId = (await admin.get('Giving/GetInitGivingPage')).ResultData.Funds[0].Key;
});
afterAll(() => service.stop());

const listed = async (list: string, SearchText = '') =>
  (await admin.post(`Core/Contribution/${list}`, { SearchText })).ResultData;
const give = (base: number, Amount: number, more = {}) =>
  admin.post('Giving/ChargeAccount', {
    FundAmounts: [{ Key: fundId, Value: base }],
    IsUserAgreeToCoverFees: true,
    Amount,
    PaymentCustomer: {
      FirstName: 'Ann',
      LastName: 'Lee',
      Email: 'ann@example.org',
      Token: `tok_card_pays_4242_12/40_${++tokens}`,
    },
    ...more,
  });

test.each([
  [100, 103.3],
  [1, 1.34],
  [19.99, 20.9],
])('a gift of %d with its fee is charged as %d and as nothing else', async (base, total) => {
  expect((await give(base, total - 0.01)).Type).not.toBe('success');
  expect((await give(base, total)).Type).toBe('success');
  expect((await listed('ListOnlineGivingContributions', 'naguib, george')).Data[0]).toMatchObject({
    Amount: base,
    GrossWzCurrency: `$${total.toFixed(2)}`,
  });
});

test('the receipt names the gift as the statement does, the fee apart, and the day in the form of the church', async () => {
  await give(100, 103.3);
  const { Html } = sentMessages(service.store, { channel: 'mail', to: 'ann@example.org' }).at(-1)!;
  expect(Html).toContain('$100.00 and $3.30 for the processing fee');
  expect(Html).toContain('June 10, 2026');
});

test('the words of an Arabic receipt stay in their order beside the name of a fund', async () => {
  admin.language = 'ar';
  await give(100, 103.3);
  admin.language = '';
  const [{ Html }] = sentMessages(service.store, { channel: 'mail', to: 'ann@example.org' });
  expect(Html).toMatch(/^<p dir="rtl">.*<p dir="rtl">[^<]*General Fund/);
});

test('a recurring giving charges its new amount on its next day, and only its giver cancels it', async () => {
  await give(100, 103.3, { PeriodType: PeriodType.Week });
  const [{ Id, NextCharge }] = (await listed('ListRecurrentContributions')).Data;
  await admin.post('Giving/UpdateRecurringGiving', { RecurringGivingId: Id, Amount: 50 });
  await service.moveClock(`${NextCharge}T12:00`);
  admin = await TestClient.signedIn(service, 'admin');
  expect((await listed('ListOnlineGivingContributions')).Data[0]).toMatchObject({ Date: NextCharge, GrossWzCurrency: '$50.00' });
  expect((await (await TestClient.signedIn(service, 'member')).post('Giving/CancelRecurringGiving', Id)).Type).not.toBe(
    'success',
  );
  await admin.post('Giving/CancelRecurringGiving', Id);
  expect((await listed('ListRecurrentContributions')).Data).not.toContainEqual(expect.objectContaining({ Id }));
});

test("a guest's monthly gift is raised only by a member with the address that the guest gave", async () => {
  await give(100, 103.3, { PeriodType: PeriodType.Month });
  const [{ Id }] = (await listed('ListRecurrentContributions')).Data;
  const raisedBy = async (Email: string) => {
    const giving = service.store.get(recurringGivings, Id)!;
    service.store.save(recurringGivings, { ...giving, Guest: { Name: 'Ann Lee', Email } });
    return (await admin.post('Giving/UpdateRecurringGiving', { RecurringGivingId: Id, Amount: 200 })).Type;
  };
  expect([await raisedBy('ann@example.org'), await raisedBy('Admin@demo.church')]).toEqual(['error', 'success']);
});

test('no gift is taken where contributions are switched off, nor the next turn of a recurring one', async () => {
  const { store } = service;
  const church = store.find(churchServices, ({ Name }) => Name === 'Grace Church')!;
  await give(100, 103.3, { PeriodType: PeriodType.Week });
  const { NextCharge } = store.all(recurringGivings).at(-1)!;
  const before = store.all(gifts).length;
  store.save(churchServices, { ...church, FeaturesOff: ['contributions'] });
  const outcome = [(await admin.get('Giving/GetInitGivingPage')).ResultData, (await give(100, 103.3)).Type];
  await service.moveClock(`${NextCharge}T12:00`);
  const after = store.all(gifts).length;
  store.save(churchServices, church);
  admin = await TestClient.signedIn(service, 'admin');
  expect([...outcome, after]).toEqual([null, 'error', before]);
});

test("a deleted giver pays nothing until they are restored, and the church's money stays in its lists", async () => {
  const { store } = service;
  const { MemberId } = store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  const member = await TestClient.signedIn(service, 'member');
  const Token = `tok_card_pays_4242_12/40_${++tokens}`;
  const PaymentCustomer = { FirstName: 'Mia', LastName: 'Lee', Email: 'mia@example.org', Token };
  const gift = { FundAmounts: [{ Key: fundId, Value: 7 }], Amount: 7, PaymentCustomer, PeriodType: PeriodType.Week };
  expect((await member.post('Giving/ChargeAccount', gift)).Type).toBe('success');
  const own = async (list: string) => {
    const { Data } = await listed(list);
    return Data.filter((row: { MemberId: number }) => row.MemberId === MemberId);
  };
  const nextWeek = async () => {
    service.moveClock(`${store.find(recurringGivings, (one) => one.MemberId === MemberId)!.NextCharge}T12:00`);
    admin = await TestClient.signedIn(service, 'admin');
    return (await own('ListOnlineGivingContributions')).length;
  };
  const before = await own('ListOnlineGivingContributions');
  store.save(people, { ...store.get(people, MemberId)!, IsDeleted: true });
  expect(await own('ListRecurrentContributions')).toMatchObject([{ NextCharge: null }]);
  expect(await nextWeek()).toBe(before.length);
  store.save(people, { ...store.get(people, MemberId)!, IsDeleted: false });
  expect(await nextWeek()).toBe(before.length + 1);
});

test('a gift that the bank refuses days later counts nowhere, and its giver reads that it failed', async () => {
  const { store } = service;
  const { MemberId } = store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  let member = await TestClient.signedIn(service, 'member');
  const own = async () => (await member.post('Core/Contribution/ListMemberContributions', {})).ResultData;
  const totals = async () => [
    (await own()).TotalAmount,
    (await admin.post('Core/Contribution/ListContributions', { Members: [MemberId] })).ResultData.TotalAmount,
  ];
  const before = await totals();
  const payer = { FirstName: 'Mia', LastName: 'Lee', Email: 'mia@example.org' };
  const added = { ...payer, Token: `tok_bank_refuses_1116__${++tokens}` };
  const { Id } = (await member.post('MemberPaymentSetting/CreateMemberPaymentSettings', added)).ResultData;
  store.save(savedMethods, { ...store.get(savedMethods, Id)!, Status: PaymentSettingStatus.Verified });
  const gift = { FundAmounts: [{ Key: fundId, Value: 9 }], Amount: 9, PaymentSettingId: Id };
  expect((await member.post('Giving/ChargeAccount', gift)).Type).toBe('success');
  expect(await totals()).not.toEqual(before);
  service.moveClock(`${dayText(daysFrom(store.clock.now, 4))}T12:00`);
  [member, admin] = [await TestClient.signedIn(service, 'member'), await TestClient.signedIn(service, 'admin')];
  expect(await totals()).toEqual(before);
  expect((await own()).Data[0]).toMatchObject({ Amount: 9, Status: ContributionStatus.Suspended });
});

test('whoever has left a church still sees what they gave there, and ends a monthly gift', async () => {
  const { store } = service;
  const { MemberId } = store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  const member = await TestClient.signedIn(service, 'member');
  const place = store.find(churchServices, ({ Name }) => Name === 'St. Mark')!.Id;
  const { Id: _, ...given } = store.all(recurringGivings)[0];
  const { Id } = store.add(recurringGivings, { ...given, MemberId, ChurchServiceId: place });
  const { Id: __, ...gift } = store.all(gifts)[0];
  store.add(gifts, { ...gift, MemberId, ChurchServiceId: place, Note: 'Before the move' });
  const own = async (list: string) => (await member.post(`Core/Contribution/${list}`, { PageSize: 100 })).ResultData.Data;
  expect(await own('ListMemberContributions')).toContainEqual(expect.objectContaining({ Note: 'Before the move' }));
  expect(await own('ListMemberRecurringGivings')).toContainEqual(expect.objectContaining({ Id }));
  expect((await member.post('Giving/CancelRecurringGiving', Id)).Type).toBe('success');
});

test('an account that is connected again keeps its recurring givings', async () => {
  const { store } = service;
  const connect = async () => {
    const ticket = new URL((await admin.get('Giving/GetConnectStripeUrl')).ResultData).searchParams.get('ticket');
    const begun = store.find(begunConnections, ({ Ticket }) => Ticket === ticket)!;
    store.save(begunConnections, { ...begun, Code: `ac_${++tokens}`, AccountName: 'Grace' });
    expect((await admin.get(`Giving/ConnectStripeAccount?code=ac_${tokens}`)).Type).toBe('success');
  };
  await connect();
  await give(100, 103.3, { PeriodType: PeriodType.Week });
  const [{ Id, LastCharge }] = (await listed('ListRecurrentContributions')).Data;
  const nextWeek = async () => {
    const { NextCharge } = store.get(recurringGivings, Id)!;
    service.moveClock(`${NextCharge}T12:00`);
    admin = await TestClient.signedIn(service, 'admin');
    return { charged: (await listed('ListRecurrentContributions')).Data[0], on: NextCharge };
  };
  expect((await admin.post('Giving/DisconnectAccount', null)).Message).toContain('Recurring gifts');
  expect((await nextWeek()).charged).toMatchObject({ Id, LastCharge });
  await connect();
  const { charged, on } = await nextWeek();
  expect(charged).toMatchObject({ Id, LastCharge: on });
});

test('a card that asks is booked when its holder confirms, once however often that is told', async () => {
  const count = async () => (await listed('ListOnlineGivingContributions')).Total;
  const before = await count();
  const PaymentCustomer = { FirstName: 'Ann', LastName: 'Lee', Email: 'ann@example.org', Token: 'tok_card_asks_3155_12/40_1' };
  const body = (await give(100, 103.3, { PaymentCustomer })).ResultData.StripeResponse.PaymentIntentClientSecret;
  expect(await count()).toBe(before);
  for (let told = 0; told < 2; told++)
    expect((await fetch(`${service.url}/service/stripe/confirm`, { method: 'POST', body })).ok).toBe(true);
  expect(await count()).toBe(before + 1);
});

test('a saved card pays for its owner only', async () => {
  await give(100, 103.3, { SavePaymentSettings: true });
  const [{ Id }] = (await admin.get('MemberPaymentSetting/ListMemberPayments')).ResultData.PaymentCustomers;
  const gift = { FundAmounts: [{ Key: fundId, Value: 10 }], Amount: 10, PaymentSettingId: Id };
  for (const other of [TestClient.visitor(service), await TestClient.signedIn(service, 'member')])
    expect((await other.post('Giving/ChargeAccount', gift)).Message).toBe('This payment method was not found.');
  expect((await admin.post('Giving/ChargeAccount', gift)).Type).toBe('success');
});

test('nobody promises what no card can pay, not for later either', async () => {
  const once = { IsUserAgreeToCoverFees: false };
  expect((await give(1e6, 1e6, once)).Message).toBe('At most $999,999.99 can be paid at once.');
  expect((await give(5, 5, { ...once, PeriodType: PeriodType.Week })).Type).toBe('success');
  const [{ Id }] = (await listed('ListRecurrentContributions')).Data;
  expect((await admin.post('Giving/UpdateRecurringGiving', { RecurringGivingId: Id, Amount: 1e12 })).Type).toBe('error');
});

test('a mangled giving link gives to nobody', async () => {
  expect((await admin.get('Giving/GetInitGivingPage?scrambledServiceId=12x')).ResultData).toBeNull();
  expect((await give(100, 103.3, { ScrambledServiceId: '12x' })).Type).not.toBe('success');
});

test('a code that was issued to nobody connects nothing', async () => {
  await admin.get('Giving/GetConnectStripeUrl');
  for (const code of ['', 'ac_foreign'])
    expect((await admin.get(`Giving/ConnectStripeAccount?code=${code}`)).Type).not.toBe('success');
});

test('a PayPal notice that comes twice is booked once', async () => {
  await admin.post('Giving/ConnectPaypalAccount', 'gifts@demo.church');
  const before = (await listed('ListOnlineGivingContributions')).Total;
  const { PaymentExtraInfo } = (await give(100, 103.3)).ResultData;
  const query = `business=gifts@demo.church&amount=103.3&currency_code=USD&notify_url=/service/payment-notice/${PaymentExtraInfo}`;
  const notice = {
    method: 'POST',
    redirect: 'manual',
    body: 'transaction=one&first=Ann&last=Lee&email=ann@example.org',
  } as const;
  for (let sent = 0; sent < 2; sent++) await fetch(`${service.url}/service/paypal/cgi-bin/webscr?${query}`, notice);
  expect((await listed('ListOnlineGivingContributions')).Total).toBe(before + 1);
});
