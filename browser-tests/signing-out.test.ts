import type { Page } from '@playwright/test';
import { choose, demoEvent, payByCard } from './booking/steps';
import { formPath } from './forms/steps';
import { hurryTimers } from './harness/clock';
import { sentMessages } from './harness/outbox';
import type { RunningService } from './harness/service';
import { dialog, press, pressInDialog, pressLast, read } from './harness/steps';
import { accounts, expect, expectAccessible, pictures, signIn, signInByForm, test } from './harness/test';

const LOGIN = /\/Account\/Login/;
const signOut = (page: Page) => page.getByRole('button', { name: 'Log Out' });
const stored = (page: Page) =>
  page.evaluate(() =>
    Object.keys({ ...localStorage, ...sessionStorage }).filter((key) => /token|expires|smartFollowUp/.test(key)),
  );

/** Nothing that is sent gets an answer any more, good or bad; what it gives lets all of it through. */
async function losesLine(page: Page): Promise<() => Promise<void>> {
  let back!: () => void;
  const isBack = new Promise<void>((resolve) => (back = resolve));
  const hold = async (route: { continue(): Promise<void> }) => {
    await isBack;
    await route.continue().catch(() => undefined);
  };
  await page.route(/\/api\//, hold);
  return async () => {
    back();
    await page.unroute(/\/api\//, hold);
  };
}

/** As after a night, or when an administrator has signed the person out. */
async function endSession(page: Page): Promise<void> {
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('preferences.refresh_token')!));
  await page.request.post('/api/Account/DeleteRefreshToken', { data: { Key: token, Value: '' } });
}

async function signInHere(page: Page, who: keyof typeof accounts): Promise<void> {
  await dialog(page).getByLabel('Username').fill(accounts[who].name);
  // Copied from a note.
  await dialog(page).getByRole('textbox', { name: 'Password' }).fill(`${accounts[who].password} `);
  await pressInDialog(page, 'Log In');
  await expect(page.getByText('You have been signed out')).toHaveCount(0);
}

async function writeToChoir(page: Page): Promise<void> {
  await page.getByRole('row').filter({ hasText: 'Choir' }).getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Text People' }).click();
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('Practice is at seven');
}

test('on a dead line a tablet forgets who signs out at the press, and late answers do nothing to the next one', async ({
  page,
}) => {
  await signIn(page, 'administrator', '/Core/Group');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await page.evaluate(() => {
    localStorage.setItem('smartFollowUpObj', JSON.stringify({ fullName: 'Ann' }));
    localStorage.setItem('preferences.expires_in', JSON.stringify(new Date(0)));
  });
  const lineIsBack = await losesLine(page);
  await page.getByRole('link', { name: 'People', exact: true }).click();
  await signOut(page).click();
  await expect(page.getByLabel('Username')).toBeVisible({ timeout: 3000 });
  expect(await stored(page)).toEqual([]);
  await lineIsBack();
  await page.getByLabel('Username').fill(accounts.member.name);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts.member.password);
  await press(page, 'Log In');
  await expect(page).toHaveURL(/\/home$/);
  await page.reload();
  await expect(page).toHaveURL(/\/home$/);
});

test('without any line, signing out ends on the login page', async ({ page, context }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await page.route(/\/api\//, (route) => route.abort());
  await signOut(page).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await context.setOffline(false);
});

test('whose session ends over a half-written text is told so there, signs in again and sends it', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await writeToChoir(page);
  await endSession(page);
  await pressInDialog(page, 'Send');
  await expect(dialog(page)).toContainText('You have been signed out');
  await expectAccessible(page);
  await pictures(page, 'signed-out');
  await signInHere(page, 'administrator');
  await expect(dialog(page).getByRole('textbox', { name: 'Message' })).toHaveValue('Practice is at seven');
  await pressInDialog(page, 'Send');
  await expect(page.getByText('Sent. Recipients:')).toBeVisible();
});

for (const who of ['administrator', 'member'] as const) {
  test(`a half-written text waits for its own writer: the ${who} signs in beside it`, async ({ page, context }) => {
    await signIn(page, 'administrator', '/Core/Group');
    await writeToChoir(page);
    await endSession(page);
    await pressInDialog(page, 'Send');
    await expect(dialog(page)).toContainText('You have been signed out');
    const sent: string[] = [];
    page.on('request', (request) => request.url().includes('Sms') && sent.push(request.url()));
    const other = await context.newPage();
    await signInByForm(other, who);
    if (who === 'administrator') {
      await expect(dialog(page).getByRole('textbox', { name: 'Message' })).toHaveValue('Practice is at seven');
      await pressInDialog(page, 'Send');
      await expect(page.getByText('Sent. Recipients:')).toBeVisible();
    } else {
      await expect(page).toHaveURL(/\/home$/);
      expect(sent).toEqual([]);
    }
  });
}

test('a gift that is refused since its session has ended can be sent after signing in again', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await page.locator('#giver').focus();
  await endSession(page);
  await page.keyboard.type('101\n7.15\n');
  await expect(dialog(page)).toContainText('You have been signed out');
  await expect(page.getByText('This may have been saved already')).toHaveCount(0);
  await signInHere(page, 'administrator');
  await press(page, 'Try Again');
  await expect(page.getByText('The contribution was saved.')).toBeVisible();
});

test('a gift goes out in its giver’s name or not at all, also after "Cancel" and in a second tab', async ({ page, context }) => {
  const give = (tab: Page) => tab.getByRole('button', { name: 'Give $60.00' }).click();
  const charges: number[] = [];
  context.on('response', (answer) => answer.url().includes('ChargeAccount') && charges.push(answer.status()));
  await signIn(page, 'member', '/Giving');
  const other = await context.newPage();
  await other.goto('/Giving');
  for (const tab of [page, other]) {
    await tab.getByLabel('Amount').fill('60');
    await press(tab, 'Add Fund');
    await tab.getByRole('textbox', { name: 'Card number' }).fill('4242424242424242');
    await tab.getByRole('textbox', { name: 'Expiry date' }).fill('1240');
    await tab.getByRole('textbox', { name: 'Security code' }).fill('123');
  }
  await endSession(page);
  await give(page);
  await pressInDialog(page, 'Cancel');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  for (const tab of [page, other]) {
    await give(tab);
    await expect(dialog(tab)).toContainText('You have been signed out');
    await expect(tab.getByText('look for it in your givings')).toHaveCount(0);
  }
  expect(charges).toEqual([401]);
  await signInHere(page, 'member');
  // It was refused, so nobody asks whether it may count twice.
  await give(page);
  await expect(page.getByText('Thank you for your gift!')).toBeVisible();
  await expect(other.getByRole('dialog')).toHaveCount(0);
  expect(charges).toEqual([401, 200]);
  await page.goto('/givings');
  await expect(page.getByText('$60.00').first()).toBeVisible();
});

test('whose session has ended elsewhere opens the pages for everybody as a visitor', async ({ page }) => {
  await signIn(page, 'member', '/home');
  await endSession(page);
  for (const [address, shown] of [
    ['/Giving', 'Amount'],
    ['/events', 'Church Picnic'],
  ]) {
    await page.goto(address);
    await expect(page.getByText(shown).first()).toBeVisible();
    await expect(page).toHaveURL(new RegExp(address));
    await page.evaluate(() => localStorage.setItem('preferences.access_token', '"of a session that has ended"'));
  }
});

test('a file for a form that was refused since the session has ended is sent after signing in', async ({ page, service }) => {
  await signIn(page, 'member', await formPath(service, 'Camp Registration'));
  const buffer = Buffer.from('%PDF');
  await endSession(page);
  await page.locator('input[type=file]').setInputFiles({ name: 'card.pdf', mimeType: 'application/pdf', buffer });
  await expect(dialog(page)).toContainText('You have been signed out');
  await signInHere(page, 'member');
  await press(page, 'Try again');
  await expect(page.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  await expect(page.getByText('card.pdf')).toBeVisible();
});

test('a text to everybody that was refused since the session has ended comes back after signing in, and goes once', async ({
  page,
  service,
}) => {
  await hurryTimers(page);
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Text People' }).click();
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('No service today');
  await endSession(page);
  await pressInDialog(page, 'Send');
  await expect(dialog(page)).toContainText('You have been signed out');
  await signInHere(page, 'administrator');
  await expect(dialog(page).getByRole('textbox', { name: 'Message' })).toHaveValue('No service today');
  await expect(page.getByText('may have gone out already')).toHaveCount(0);
  await pressInDialog(page, 'Send');
  await expect.poll(async () => (await sentMessages(service, { channel: 'text' })).length).toBeGreaterThan(50);
});

test('what a page asks for by itself brings a cancelled sign-in back only after a press, and is loaded after signing in', async ({
  page,
}) => {
  await hurryTimers(page);
  await signIn(page, 'administrator', '/Confessions/ConfessionsWaiting');
  await press(page, 'Arrived Member');
  await dialog(page).getByRole('combobox', { name: 'Person' }).fill('Xavier, a guest');
  const refused = () => page.waitForResponse((answer) => answer.url().includes('comingDate') && answer.status() === 401);
  await endSession(page);
  await expect(dialog(page)).toContainText('You have been signed out');
  await pressInDialog(page, 'Cancel');
  await refused();
  await refused();
  await expect(dialog(page).getByRole('combobox', { name: 'Person' })).toHaveValue('Xavier, a guest');
  await expect(page.getByText('This could not be loaded.').first()).toBeAttached();
  await dialog(page).getByRole('combobox', { name: 'Person' }).press('ArrowLeft');
  await expect(dialog(page)).toContainText('You have been signed out');
  await signInHere(page, 'administrator');
  await expect(page.getByText('This could not be loaded.')).toHaveCount(0);
});

test('a gift on a dead line holds nobody back who signs out', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await page.locator('#giver').focus();
  const lineIsBack = await losesLine(page);
  await page.keyboard.type('101\n7.15\n');
  await expect(page.getByText('101 · $7.15')).toBeVisible();
  await signOut(page).click();
  await expect(dialog(page)).toContainText('Changes you made may not be saved');
  await pressInDialog(page, 'OK');
  await expect(page.getByLabel('Username')).toBeVisible();
  expect(await stored(page)).toEqual([]);
  await lineIsBack();
});

async function openPayment(page: Page, service: RunningService): Promise<void> {
  await signIn(page, 'member', `/event/${(await demoEvent(service, 'Weekend Retreat')).id}`);
  await pressLast(page, /^Register Your Place/);
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Proceed to Payment');
}

test('nor does a booking that is being charged', async ({ page, service }) => {
  await openPayment(page, service);
  const charging = page.waitForRequest(/ChargeBooking/);
  const lineIsBack = await losesLine(page);
  await payByCard(page);
  await charging;
  // The menu shows its icons alone, with their names under the mouse.
  await page.setViewportSize({ width: 1000, height: 900 });
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  await expect(page).toHaveURL(/bookingId/);
  await signOut(page).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await lineIsBack();
});

test('a card that is read only after its person has signed out is not charged, nor saved for whoever comes next', async ({
  page,
  service,
}) => {
  // The provider's script puts its function there.
  await page.addInitScript(() => {
    const late = (open: (...values: unknown[]) => { createToken(): Promise<unknown> }) => {
      const value = (...values: unknown[]) => {
        const client = open(...values);
        const createToken = () => new Promise((done) => Object.assign(window, { readCard: () => done(client.createToken()) }));
        return { ...client, createToken };
      };
      Object.defineProperty(window, 'Stripe', { value });
    };
    Object.defineProperty(window, 'Stripe', { configurable: true, set: late });
  });
  const sent: string[] = [];
  page.on('request', (request) => request.url().includes('ChargeBooking') && sent.push(request.url()));
  await openPayment(page, service);
  await payByCard(page);
  await page.waitForFunction(() => 'readCard' in window);
  await signOut(page).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await page.evaluate(() => (window as unknown as { readCard(): void }).readCard());
  await read(page);
  expect(sent).toEqual([]);
});

test('a gift that waits is not sent in nobody’s name when its person signs out beside it', async ({ page, context }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await page.locator('#giver').focus();
  const lineIsBack = await losesLine(page);
  await page.keyboard.type('101\n7.15\n102\n8.15\n', { delay: 80 });
  await expect(page.getByText('102 · $8.15')).toBeVisible();
  const sent: string[] = [];
  page.on('request', (request) => request.url().includes('/Contribution/') && sent.push(request.url()));
  const other = await context.newPage();
  await other.goto('/Core/Dashboard');
  await signOut(other).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await lineIsBack();
  expect(sent).toEqual([]);
});

test('a service that is busy for a moment signs nobody out', async ({ page }) => {
  await page.route(/GetUserStateVm/, async (route) => {
    const isFirst = !(await page.locator('.app-page').count()) || new URL(page.url()).pathname === '/Account/Login';
    if (isFirst) return route.continue();
    return route.fulfill({ json: { Type: 'error', Message: 'Busy', ResultData: null } });
  });
  await signInByForm(page, 'administrator');
  await expect(signOut(page)).toBeVisible();
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  expect(await stored(page)).toContain('preferences.access_token');
});

test('a tab that is left open with typed text leaves with its person, dialogs and all', async ({ page, context }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await writeToChoir(page);
  const other = await context.newPage();
  await other.goto('/Core/Dashboard');
  await signOut(other).click();
  await expect(page).toHaveURL(LOGIN);
  await expect(page.getByLabel('Username')).toBeVisible();
  await expect(page.getByText('Practice is at seven')).toHaveCount(0);
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('what is on its way when its person signs out beside it still arrives, and its answer is shown to nobody', async ({
  page,
  context,
  service,
}) => {
  await signIn(page, 'administrator', '/Core/Group');
  await writeToChoir(page);
  const lineIsBack = await losesLine(page);
  const sending = page.waitForRequest((request) => request.method() === 'POST' && /Sms/i.test(request.url()));
  await pressInDialog(page, 'Send');
  await sending;
  const other = await context.newPage();
  // Otherwise the service would already know that they have left.
  await other.route(/LogOff/, (route) => route.abort());
  await other.goto('/Core/Dashboard');
  await signOut(other).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await lineIsBack();
  await expect.poll(async () => (await sentMessages(service, { channel: 'text' })).length).toBeGreaterThan(0);
  await expect(page.getByText('Sent. Recipients:')).toHaveCount(0);
});
