import type { Page, Request } from '@playwright/test';
import { EventPrivacy } from '../../src/app/core/enums/enums';
import { formPath } from '../forms/steps';
import { changeAnswers, loseAnswer } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import { pressLast } from '../harness/steps';
import { expect, expectAccessible, moveClock, pictures, signIn, test } from '../harness/test';
import { ANN, choose, demoEvent, figures, fill, payByCard, saveGuest } from './steps';

test.use({ sparse: true });

const RETREAT = 'Weekend Retreat';

test('a visitor books with a donation and pays in two parts, once each though answers are lost', async ({ page, service }) => {
  await page.goto('/events/0123456789abcdef0123');
  await expect(page.getByText('This event is no longer available.')).toBeVisible();
  await page.goto(`/events/${(await demoEvent(service, RETREAT)).id}`);
  await expect(page.getByText('30 Available').first()).toBeVisible();
  await pictures(page, 'public-event');
  await pressLast(page, 'Register');
  await fill(page, { 'First Name': ' Ann ', 'Last Name': 'Lee' });
  await pressLast(page, 'Save');
  await expect(page.getByText('This field is required')).toHaveCount(2);
  await pictures(page, 'booking-guest');
  await saveGuest(page, ANN);
  await choose(page, /Select/, /Adult/);
  const donation = page.getByLabel('Help another family come');
  await donation.fill('20 50/100');
  await pressLast(page, 'Proceed to Payment');
  await expect(donation).toBeFocused();
  await donation.fill('10');
  await expectAccessible(page);
  await loseAnswer(page, /CreateBooking/);
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('CreateBooking'));
  await pressLast(page, 'Proceed to Payment');
  await lost;
  await pressLast(page, 'Proceed to Payment');

  await page.getByRole('switch', { name: 'Partial Payment' }).click();
  await expect(page.getByRole('textbox', { name: 'Card number' })).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'booking-payment');
  const part = page.getByLabel('Amount');
  await part.click();
  await page.keyboard.type('1');
  await expect(part).toHaveValue('1');
  await payByCard(page);
  await expect(part).toBeFocused();
  await part.fill('20/100');
  await pressLast(page, 'Pay Now');
  await expect(part).toBeFocused();
  await page.keyboard.type('50');
  await loseAnswer(page, /ChargeBooking/);
  await pressLast(page, 'Pay Now');
  await expect(page.getByText('look for it in your givings')).toBeVisible();
  await expect(page.locator('pn-part-payment')).toHaveAttribute('inert');
  await pressLast(page, 'Pay Now');
  await pressLast(page, 'Yes');
  const partPaid = /ending with 4242.*\$130.*Paid\s*\$40.*Remaining\s*\$80/s;
  await expect(figures(page)).toHaveText(partPaid);
  await expectAccessible(page);
  await pictures(page, 'booking-made');

  const mails = await sentMessages(service, { to: ANN.Email });
  expect(mails.map(({ Text }) => /received \$50|are registered/.exec(Text)?.[0])).toEqual(['received $50', 'are registered']);
  await page.goto(mails[0].Link!);
  await expect(figures(page)).toHaveText(partPaid);
  await pressLast(page, 'Pay Now');
  await payByCard(page);
  await expect(figures(page)).toHaveText(/Paid\s*\$120.*Remaining\s*\$0/s);

  // A friend to whom this address was passed on.
  await page.getByRole('link', { name: 'Register Another Place' }).click();
  await pressLast(page, 'Register');
  await saveGuest(page, { ...ANN, 'First Name': 'Ben' });
  const asked = page.waitForEvent('dialog');
  await page.evaluate(() => history.back());
  await (await asked).dismiss();
  await expect(page.getByText('Ben Lee')).toBeVisible();
  await signIn(page, 'member', mails[0].Link);
  await page.getByRole('link', { name: 'Register Another Place' }).click();
  await pressLast(page, /^Register/);
  await expect(page.getByText('Ticket Count: 1')).toBeVisible();
});

/** PayPal sends the payer back and tells the service later: of the oldest payment when the function that this gives is called. */
async function holdNotices(page: Page): Promise<() => Promise<void>> {
  const held: Request[] = [];
  await page.route(/webscr/, (route) => {
    const payment = route.request();
    if (payment.method() !== 'POST') return route.fallback();
    held.push(payment);
    const back = new URL(payment.url()).searchParams.get('return');
    return route.fulfill({ contentType: 'text/html', body: `<script>location.replace(${JSON.stringify(back)})</script>` });
  });
  return async () => {
    const payment = held.shift()!;
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
    await page.request.post(payment.url(), { headers, data: payment.postData()!, maxRedirects: 0 });
  };
}

test('two guests are paid for at PayPal, and the return counts each part once', async ({ page, service }) => {
  const { id, ask } = await demoEvent(service, RETREAT, ({ EventPayment }) => ({
    EventPayment: { ...EventPayment, PaymentAccountId: 'retreat@demo.church' },
  }));
  await page.goto(`/events/${id}`);
  await pressLast(page, 'Register');
  await saveGuest(page, ANN);
  await pressLast(page, 'Add Guest');
  await saveGuest(page, { 'First Name': 'Tim', 'Last Name': 'Lee' });
  // The first who has no ticket stands further up.
  await page.setViewportSize({ width: 390, height: 300 });
  await pressLast(page, 'Proceed to Payment');
  await expect(page.getByText('This field is required').first()).toBeInViewport();
  await expect(page.getByRole('button', { name: 'Tickets: Ann Lee Select' })).toBeFocused();
  await page.setViewportSize({ width: 1400, height: 900 });
  await choose(page, /Select/, /Adult/);
  await expect(page.getByText('This field is required')).toHaveCount(1);
  await pressLast(page, 'Add Guest');
  await saveGuest(page, { 'First Name': 'Ben', 'Last Name': 'Lee' });
  await expect(page.getByText('This field is required')).toHaveCount(1);
  await page.getByRole('button', { name: 'Remove: Ben Lee' }).click();
  await choose(page, /Select/, /Child/);
  await pressLast(page, 'Proceed to Payment');
  await page.getByRole('switch', { name: 'Partial Payment' }).click();
  await page.getByLabel('Amount').fill('60.5');
  await pressLast(page, 'Pay Now $60.50');
  await expect(page.getByText('60.50 USD')).toBeVisible();
  await fill(page, { 'First name': 'Ann', 'Last name': 'Lee', Email: ANN.Email });
  const sendNotice = await holdNotices(page);
  await pressLast(page, 'Pay now');
  await expect(figures(page)).toHaveText(/PayPal.*\$165.*Paid\s*\$60\.50.*Remaining\s*\$104\.50/s);
  await pressLast(page, 'Pay Now');
  await page.getByRole('switch', { name: 'Partial Payment' }).click();
  await page.getByLabel('Amount').fill('50');
  await pressLast(page, 'Pay Now $50.00');
  await fill(page, { 'First name': 'Ann', 'Last name': 'Lee', Email: ANN.Email });
  await pressLast(page, 'Pay now');
  const bothParts = /PayPal.*\$165.*Paid\s*\$110\.50.*Remaining\s*\$54\.50/s;
  await expect(figures(page)).toHaveText(bothParts);
  for (const meanwhile of [() => undefined, sendNotice, sendNotice]) {
    await meanwhile();
    await page.reload();
    await expect(figures(page)).toHaveText(bothParts);
  }
  await expect(page).toHaveURL(/\?bookingId=\w+$/);
  await expect(page.getByRole('button', { name: 'Cancel Registration' })).toBeDisabled();

  // On a site that has embedded the event, in whose frame PayPal doesn't open.
  const booking = page.url();
  await page.goto('/3rdpartylicenses.txt');
  await page.setContent(`<iframe src="${booking}" width="700" height="700"></iframe>`);
  const embedded = page.frameLocator('iframe');
  await embedded.getByRole('button', { name: 'Pay Now' }).click();
  await embedded.getByRole('button', { name: 'Pay Now $54.50' }).click();
  await expect(page.getByText('54.50 USD')).toBeVisible();

  // Somebody else pays while the page stands open.
  await page.goto(booking);
  const BookingId = Number((await page.getByText(/Registration ID: \d/).innerText()).match(/\d+/));
  await pressLast(page, 'Pay Now');
  await expect(page.getByRole('button', { name: 'Pay Now $54.50' })).toBeVisible();
  await ask('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId, Amount: 165 });
  await pressLast(page, 'Pay Now $54.50');
  await expect(figures(page)).toHaveText(/Remaining\s*\$0/);
});

test('a member books the family with its forms, keeps them through a refusal and confirms the card', async ({
  page,
  service,
}) => {
  const { id } = await demoEvent(service, RETREAT, (_, { FormsList }) => ({
    FormId: FormsList.find(({ Value }: { Value: string }) => Value === 'Visitor Card').Key,
  }));
  await signIn(page, 'member', `/event/${id}`);
  await pressLast(page, 'Register Your Place');
  await pressLast(page, 'Required Info needed');
  await pressLast(page, 'Done');
  await page.getByRole('link', { name: 'Events', exact: true }).first().click();
  await pressLast(page, 'Cancel');
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Add People');
  await page.getByRole('checkbox', { checked: false }).first().click();
  await expectAccessible(page);
  await pictures(page, 'booking-family');
  await pressLast(page, 'Add');
  await choose(page, /Select/, /Child/);
  await pressLast(page, 'Next');
  await pressLast(page, 'Done');
  await expect(page.getByText('Required Info done')).toHaveCount(2);

  const refusal = { Type: 'error', Message: 'This event is fully registered.' };
  await page.route(/CreateBooking/, (route) => route.fulfill({ json: refusal }), { times: 1 });
  await pressLast(page, 'Proceed to Payment');
  await expect(page.locator('pn-booking-event').getByText(refusal.Message)).toBeVisible();
  await pressLast(page, 'Proceed to Payment');
  await payByCard(page, '4000002500003155');
  await pressLast(page, 'Refuse');
  await expect(page.getByRole('alert').filter({ hasText: 'The payment was not confirmed.' })).toBeVisible();
  await pressLast(page, 'Pay Now');
  await pressLast(page, 'Confirm');
  await expect(figures(page)).toHaveText(/ending with 3155.*Paid\s*\$165.*Remaining\s*\$0/s);
  await pressLast(page, 'QR Code');
  await expect(page.getByRole('dialog')).toContainText(/Registration ID: \d+/);

  await page.goto(`/event/${id}`);
  await pressLast(page, 'Register Your Place');
  await expect(page.getByText(/Marcos Habib.*: Already registered/)).toBeVisible();
});

test('a member whose own answers are used up still brings a friend, at a form that takes one answer of each member', async ({
  page,
  service,
}) => {
  const path = await formPath(service, 'Visitor Card', { LimitFormToOnlyMembers: true, LimitMemberResponses: 1 });
  const { id } = await demoEvent(service, RETREAT, (_, { FormsList }) => ({
    FormId: FormsList.find(({ Value }: { Value: string }) => Value === 'Visitor Card').Key,
  }));
  await signIn(page, 'member', path);
  await pressLast(page, 'Submit');
  await expect(page.getByText('Thank you!')).toBeVisible();
  await page.goto(`/event/${id}`);
  await pressLast(page, 'Register Your Place');
  await pressLast(page, 'Add Guest');
  await saveGuest(page, ANN);
  await page.getByRole('button', { name: 'Required Info needed' }).last().click();
  await expect(page.getByRole('dialog').getByLabel('First Name')).toHaveValue('Ann');
  await pressLast(page, 'Done');
  await expect(page.getByText('Required Info done')).toBeVisible();
});

test('a member comes back to an unpaid booking, cancels one person and then all', async ({ page, service }) => {
  await signIn(page, 'member', `/event/${(await demoEvent(service, RETREAT)).id}`);
  await pressLast(page, 'Register Your Place');
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Add Guest');
  await saveGuest(page, ANN);
  await choose(page, /Select/, /Child/);
  await pressLast(page, 'Proceed to Payment');
  await expect(page).toHaveURL(/bookingId/);
  await page.goto('/bookings');
  const booking = page.getByRole('link', { name: /Weekend Retreat.*Pending/ });
  await booking.waitFor();
  await expectAccessible(page);
  await pictures(page, 'member-bookings');
  await booking.click();
  await expect(page.getByRole('textbox', { name: 'Card number' })).toBeVisible();
  await expect(page).toHaveURL(/\?bookingId=\w+$/);

  await pressLast(page, 'Registration Details');
  await choose(page, 'Cancel Registration', /Ann Lee/);
  await pressLast(page, 'Confirm');
  await expect(figures(page)).toHaveText(/Remaining\s*\$120/);
  await pressLast(page, 'Cancel Registration');
  await pressLast(page, 'Confirm');
  await expect(page.getByRole('button', { name: 'Register Your Place' })).toBeEnabled();
  await expect(page.getByText('30 Available').first()).toBeVisible();
  await expect(page).not.toHaveURL(/bookingId/);
});

test('a member books for a friend alone, loses the answer, and finds the booking and the way to pay again', async ({
  page,
  service,
}) => {
  await signIn(page, 'member', `/event/${(await demoEvent(service, RETREAT)).id}`);
  await pressLast(page, 'Register Your Place');
  await page.getByRole('button', { name: /^Remove: / }).click();
  await pressLast(page, 'Add Guest');
  await saveGuest(page, { 'First Name': 'Bo', 'Last Name': 'Friend' });
  await choose(page, /Select/, /Adult/);
  await loseAnswer(page, /CreateBooking/);
  await pressLast(page, 'Proceed to Payment');
  await expect(page.locator('pn-load-failure')).toContainText('may have been saved');
  await pressLast(page, 'Proceed to Payment');
  await expect(page.getByRole('textbox', { name: 'Card number' })).toBeVisible();
  await page.goBack();
  await expect(page.locator('pn-stored-booking')).toContainText('Bo Friend');
  await page.goto('/bookings');
  await page.getByRole('link', { name: /Weekend Retreat.*Pending/ }).click();
  await payByCard(page);
  await expect(figures(page)).toHaveText(/Paid\s*\$120/);
  const [mail, ...others] = await sentMessages(service, { text: 'Bo Friend' });
  expect([mail.To, others]).toEqual(['member@demo.church', []]);
});

/** As when somebody looks at another tab or app: a page hears of that once, and not again when it is left there. */
async function hide(page: Page): Promise<void> {
  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true });
    document.dispatchEvent(new Event('visibilitychange'));
    window.addEventListener('visibilitychange', (event) => event.stopImmediatePropagation(), { capture: true });
  });
}

/** A phone that drops a page in the background tells it nothing more, so nothing that it would still do counts. */
async function drop(page: Page): Promise<void> {
  await hide(page);
  await page.evaluate(() => {
    Storage.prototype.setItem = Storage.prototype.removeItem = () => undefined;
  });
}

test('a phone that drops the page still knows the guests, unless they may be booked already or somebody left it', async ({
  page,
  service,
}) => {
  page.on('dialog', (question) => question.accept());
  await page.goto(`/events/${(await demoEvent(service, RETREAT)).id}`);
  await pressLast(page, 'Register');
  await saveGuest(page, ANN);
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Add Guest');
  await saveGuest(page, { 'First Name': 'Tim', 'Last Name': 'Lee' });
  await choose(page, /Select/, /Child/);
  await page.route(/CreateBooking/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await pressLast(page, 'Proceed to Payment');
  await expect(page.getByText('Not now')).toBeVisible();
  await drop(page);
  await page.reload();
  await pressLast(page, 'Register');
  await expect(page.getByRole('listitem')).toHaveText([/Ann Lee.*Adult/s, /Tim Lee.*Child/s]);
  await loseAnswer(page, /CreateBooking/);
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('CreateBooking'));
  await pressLast(page, 'Proceed to Payment');
  await lost;
  await drop(page);
  await page.reload();
  await pressLast(page, 'Register');
  await expect(page.getByRole('dialog', { name: 'Add Guest' })).toBeVisible();
  await expect(page.getByText('Tim Lee')).toHaveCount(0);
  for (const lookAway of [() => undefined, hide]) {
    await saveGuest(page, ANN);
    await lookAway(page);
    await page.reload();
    await pressLast(page, 'Register');
    await expect(page.getByRole('dialog', { name: 'Add Guest' })).toBeVisible();
  }
});

test('guests who were left on a tablet are not shown to the next person, who comes by the address or the list', async ({
  page,
  service,
}) => {
  page.on('dialog', (question) => question.accept());
  const address = `/events/${(await demoEvent(service, RETREAT)).id}`;
  await page.goto(address);
  await moveClock(page, '2026-06-24T12:00');
  for (const time of ['first', 'next']) {
    await page.goto(address);
    await expect(page.getByRole('button', { name: 'Register' }).last()).toBeVisible();
    await page.reload();
    await pressLast(page, 'Register');
    await expect(page.getByRole('dialog', { name: 'Add Guest' }), time).toBeVisible();
    await expect(page.getByText('Ann Lee'), time).toHaveCount(0);
    await saveGuest(page, ANN);
    await drop(page);
    await page.goto('/events');
  }
  // Such a tablet loads a page anew from time to time.
  await page.reload();
  const register = async () => {
    await expect(page.getByText('Upcoming events')).toBeVisible();
    await page.getByText(RETREAT).first().click();
    await pressLast(page, 'Register');
    await expect(page.getByRole('dialog', { name: 'Add Guest' })).toBeVisible();
  };
  await register();
  await saveGuest(page, ANN);
  await drop(page);
  await page.reload();
  await expect(page.getByRole('button', { name: 'Register' }).last()).toBeVisible();
  await page.goBack();
  await register();
  // It has slept for half an hour.
  await saveGuest(page, ANN);
  await drop(page);
  await moveClock(page, '2026-06-24T12:30');
  await page.reload();
  await pressLast(page, 'Register');
  await expect(page.getByRole('dialog', { name: 'Add Guest' })).toBeVisible();
});

test('a double click removes one guest, and not the next one, who has moved up', async ({ page, service }) => {
  // The rows of a page that is scrolled to its end move down instead.
  await page.setViewportSize({ width: 1400, height: 1800 });
  await page.goto(`/events/${(await demoEvent(service, RETREAT)).id}`);
  await pressLast(page, 'Register');
  await saveGuest(page, ANN);
  for (const name of ['Bo', 'Cy']) {
    await pressLast(page, 'Add Guest');
    await saveGuest(page, { 'First Name': name, 'Last Name': 'Lee' });
  }
  await page.getByRole('button', { name: 'Remove: Ann Lee' }).dblclick({ delay: 80 });
  await expect(page.getByRole('button', { name: /^Remove: / })).toHaveCount(2);
});

test('who goes back before the answer comes still reads that there is no place', async ({ page, service }) => {
  await moveClock(page, '2026-06-20T12:00');
  let refuse!: () => void;
  await page.route(/CreateBooking/, async (route) => {
    await new Promise<void>((resolve) => (refuse = resolve));
    await route.fulfill({ json: { Type: 'error', Message: 'This event is fully registered.' } });
  });
  const goBackAfterBooking = async (to: RegExp) => {
    await pressLast(page, /^Register Your Place/);
    const sent = page.waitForRequest(/CreateBooking/);
    await pressLast(page, 'Confirm Registration');
    await sent;
    await page.goBack();
    await expect(page).toHaveURL(to);
    refuse();
    await expect(page.getByText('This event is fully registered.')).toBeVisible();
  };
  await signIn(page, 'member', '/events');
  await page.getByRole('button', { name: 'Community Supper' }).first().click();
  await expect(page).toHaveURL(/\/event\//);
  const supper = new URL(page.url()).pathname;
  await goBackAfterBooking(/\/events$/);

  // From one event to another the page stays the same.
  const picnic = await demoEvent(service, 'Church Picnic', () => ({ Description: `<a href="${supper}">Supper</a>` }));
  await page.goto(`/event/${picnic.id}`);
  await page.getByRole('link', { name: 'Supper' }).click();
  await goBackAfterBooking(new RegExp(picnic.id));
});

test('on a phone, too, whoever pays stays until it is known whether the card was taken', async ({ page, service }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn(page, 'member', `/event/${(await demoEvent(service, RETREAT)).id}`);
  await pressLast(page, /^Register Your Place/);
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Proceed to Payment');
  let answer!: () => void;
  const isPressed = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/ChargeBooking/, (route) => isPressed.then(() => route.continue()));
  const sent = page.waitForRequest(/ChargeBooking/);
  await payByCard(page, '4000000000000002');
  await sent;
  await page.locator('app-menu-tabs').getByRole('button', { name: 'Events' }).click();
  answer();
  await expect(page.getByText('Your card was declined')).toBeVisible();
});

test('a refusal goes with the person whom it was about', async ({ page, service }) => {
  const { id, ScheduleId, ask } = await demoEvent(service, RETREAT);
  const GuestDto = { FirstName: 'Ann', LastName: 'Lee', Email: ANN.Email };
  await ask('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries: [{ TicketId: 1, GuestDto }] });
  // A church in Egypt has visitors from abroad, too.
  await changeAnswers(page, /GetUserStateVm/, { IsInsideEgypt: true });
  await page.goto(`/events/${id}`);
  await pressLast(page, 'Register');
  await saveGuest(page, ANN);
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Add Guest');
  await saveGuest(page, { ...ANN, 'First Name': 'Bo' });
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Proceed to Payment');
  const refusal = page.getByText('Ann Lee is already registered');
  await expect(refusal).toBeVisible();
  await page.getByRole('button', { name: /^Remove: Ann/ }).click();
  await expect(refusal).toBeHidden();
});

test('a cancelled booking says so where its holder may not see the event itself', async ({ page, service }) => {
  await page.goto(`/events/${(await demoEvent(service, RETREAT)).id}`);
  await pressLast(page, 'Register');
  await saveGuest(page, ANN);
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Proceed to Payment');
  await expect(page).toHaveURL(/bookingId/);
  await demoEvent(service, RETREAT, () => ({ Privacy: EventPrivacy.Users }));
  await page.reload();
  await pressLast(page, 'Cancel Registration');
  await pressLast(page, 'Confirm');
  for (const isReload of [false, true]) {
    if (isReload) await page.reload();
    await expect(page.getByText('This registration is cancelled.')).toBeVisible();
    await expect(page.getByText('Registration ID')).toHaveCount(0);
  }
});

test('the lists of coming events lead a visitor and a member to an occurrence that is not stored yet', async ({ page }) => {
  const supper = page.locator('.occurrence', { hasText: 'Community Supper' });
  await moveClock(page, '2026-06-20T12:00');
  await page.goto('/events');
  await expect(page.getByRole('heading', { name: 'Upcoming events in 14 days' })).toBeVisible();
  await expect(supper).toBeVisible();
  await expect(page.getByText('Youth Meeting')).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'public-events');
  await page.goto('/events?isEmbed=true&title=false&logo=false');
  const opening = page.waitForEvent('popup');
  await supper.getByRole('button', { name: /^Register/ }).click();
  await expect(page.getByRole('heading')).toHaveCount(0);
  const tab = await opening;
  await pressLast(tab, 'Log In to your account');
  await expect(tab).toHaveURL(/Login\?returnUrl=.*events/i);
  await tab.close();

  await signIn(page, 'member', '/home');
  await page.getByRole('link', { name: 'Events', exact: true }).first().click();
  await expect(page.getByText('Youth Meeting').first()).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'member-events');
  await supper.getByRole('button', { name: /^Register/ }).click();
  await pressLast(page, 'Register Your Place');
  await pressLast(page, 'Confirm Registration');
  await expect(page.getByText('Event registered successfully!')).toBeVisible();

  await moveClock(page, '2026-06-26T12:00');
  await signIn(page, 'member', new URL(page.url()).pathname);
  await expect(page.getByRole('button', { name: 'Registration Closed' })).toBeDisabled();
});

test("the phone app's link signs the member in and opens the payment, which says when its script is missing", async ({
  page,
  service,
}) => {
  const { id, ScheduleId } = await demoEvent(service, RETREAT);
  const ask = await serviceClient(service, 'member');
  const [{ MemberId }] = (await ask(`Member/Event/InitializeBookingPage?scheduleId=${ScheduleId}`)).BookingMembers;
  const booked = await ask('Member/Event/CreateBooking', { ScheduleId, MembersEntries: [{ MemberId, TicketId: 1 }] });
  const query = new URLSearchParams({
    bookingId: booked.ScrambledBookingId,
    op: 'true',
    stt: await ask('Account/GetSingleTimeToken'),
  });
  await page.route(/stripe\/v3/, (route) => route.abort());
  await page.goto(`/event/${id}?${query}`);
  await page.waitForURL(/\?bookingId=\w+$/);
  await expect(page.getByText('The card form could not be loaded.')).toBeVisible();
  await pressLast(page, 'Registration Details');
  await expect(figures(page)).toHaveText(/Remaining\s*\$120/);
});

for (const PaymentAccountId of [undefined, 'retreat@demo.church'])
  test(`a price that is raised while somebody registers is said before they pay ${PaymentAccountId ? 'all at PayPal' : 'by card'}`, async ({
    page,
    service,
  }) => {
    const { id } = await demoEvent(service, RETREAT, ({ EventPayment }) => ({
      EventPayment: { ...EventPayment, MinAllowedPaymentAmount: 0, ...(PaymentAccountId && { PaymentAccountId }) },
    }));
    await page.goto(`/events/${id}`);
    await pressLast(page, 'Register');
    await saveGuest(page, ANN);
    await choose(page, /Select/, /Adult/);
    await demoEvent(service, RETREAT, ({ EventPayment }) => ({
      EventPayment: {
        ...EventPayment,
        Tickets: EventPayment.Tickets.map((ticket: { Price: number }) => ({ ...ticket, Price: ticket.Price + 5 })),
      },
    }));
    await pressLast(page, 'Proceed to Payment');
    const notice = page.getByRole('alert').filter({ hasText: 'The price has changed. This registration now costs $125' });
    await expect(notice).toBeVisible();
    await expect(page.locator('pn-booking-payment')).toContainText('$125.00');
    if (PaymentAccountId) {
      await pressLast(page, 'Pay Now $125.00');
      await expect(page.getByText('125.00 USD')).toBeVisible();
      return;
    }
    await payByCard(page);
    await expect(figures(page)).toHaveText(/Paid\s*\$125/);
    await expect(notice).toHaveCount(0);
  });
