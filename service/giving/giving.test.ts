import { PeriodType } from '@app/core/enums/enums';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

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

const listed = async (list: string) => (await admin.post(`Core/Contribution/${list}`, {})).ResultData;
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
  expect((await listed('ListOnlineGivingContributions')).Data[0]).toMatchObject({
    Amount: base,
    GrossWzCurrency: `$${total.toFixed(2)}`,
  });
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
  expect((await listed('ListRecurrentContributions')).Total).toBe(0);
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
