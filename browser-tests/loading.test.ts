import type { Page } from '@playwright/test';
import { fillSignUp } from './admin/steps';
import { formPath } from './forms/steps';
import { serviceClient } from './harness/client';
import { button, dialog, press } from './harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from './harness/test';
import { openDialog } from './people/open-dialog';

const API = /\/api\//;
const notice = (page: Page) => page.getByRole('alert').filter({ hasText: 'This could not be loaded.' });
const goTo = (page: Page, name: string) => page.getByRole('navigation', { name: 'Menu' }).getByRole('link', { name }).click();

const loseConnection = (page: Page) => page.route(API, (route) => route.abort());
async function findConnection(page: Page): Promise<void> {
  await page.unroute(API);
  await page.evaluate(() => dispatchEvent(new Event('online')));
}

/** Holds the requests to these methods until the function that it gives is called. */
async function hold(page: Page, methods: RegExp): Promise<() => void> {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(methods, (route) => released.then(() => route.continue()));
  return release;
}

for (const [name, user, content] of [
  ['Groups', 'administrator', 'Choir'],
  ['Events', 'administrator', 'Youth Meeting'],
  ['Follow Up', 'administrator', 'Done'],
  ['Groups', 'member', 'Choir'],
] as const) {
  test(`${name} of the ${user}: opened without a connection it says so, and loads by itself later`, async ({ page }) => {
    await signIn(page, user);
    await page.waitForLoadState('networkidle');
    await loseConnection(page);
    await goTo(page, name);
    await expect(notice(page)).toBeVisible();
    await expect(page.getByText('No results found')).toBeHidden();
    await expectAccessible(page);
    await pictures(page, `not-loaded-${name}-${user}`);
    await findConnection(page);
    await expect(page.getByText(content).first()).toBeVisible();
    await expect(notice(page)).toBeHidden();
  });
}

test('what visitors open offers another try when it could not be loaded', async ({ page, service }) => {
  await signIn(page);
  const church = new URL(page.url()).pathname.split('/')[1];
  for (const [address, asked, content] of [
    [await formPath(service, 'Visitor Card'), /GetFormData/, 'Submit'],
    ['/Giving', /GetInitGivingPage/, 'Add Fund'],
    [`/Calendar/${church}`, /ListCalendars/, 'Today'],
  ] as const) {
    await page.route(asked, (route) => route.abort());
    await page.goto(address);
    await expect(notice(page)).toBeVisible({ timeout: 20_000 });
    await page.unroute(asked);
    await press(page, 'Try Again');
    await expect(button(page, content)).toBeVisible();
    await expect(notice(page)).toBeHidden();
  }
});

test('a dialog without its record offers another try and nothing to save', async ({ page, service }) => {
  const [group] = await (await serviceClient(service))('Core/Member/ListGroups');
  await signIn(page);
  await page.route(/Group\/Edit/, (route) => route.abort());
  const editor = await openDialog(page, 'ManageGroup', `/Core/Group/Edit/${group.Key}`);
  await expect(notice(page)).toBeVisible({ timeout: 20_000 });
  await expect(button(editor, 'Save')).toBeHidden();
  await pictures(page, 'not-loaded-dialog');
  await page.unroute(/Group\/Edit/);
  await press(editor, 'Try Again');
  await expect(editor.getByRole('textbox', { name: 'Group Name' })).toHaveValue(group.Value);
  await expect(button(editor, 'Save')).toBeVisible();
});

test('on a slow line the agenda waits for its events before it says that there are none', async ({ page }) => {
  await signIn(page);
  const release = await hold(page, /CalendarData|Calendar\/Read/);
  await goTo(page, 'Calendar');
  await expect(button(page, 'Today')).toBeVisible();
  await expect(page.getByText('Nothing takes place on these days.')).toBeHidden();
  release();
  await expect(page.locator('.calendar-entry').first()).toBeVisible();
});

test('a sign-up is sent once, however slowly the next page comes, and a new try clears the old failure', async ({ page }) => {
  await page.goto('/Account/Register');
  await fillSignUp(page, 'Hillside Chapel', 'ruth@example.org');
  const signUp = button(page, 'Sign Up');
  const sent = /api\/(\d+\/)?Account\/Register\b/;
  await page.route(sent, (route) => route.abort(), { times: 1 });
  const email = page.getByRole('textbox', { name: 'Email' });
  await email.fill('ruth.miller@example.org');
  const first = page.waitForRequest(sent);
  await email.press('Enter');
  expect((await first).postDataJSON()).toMatchObject({ LoginUserEmail: 'ruth.miller@example.org' });
  const failure = page.getByText("That didn't work.");
  await expect(failure).toBeVisible();
  const release = await hold(page, /GetUserStateVm|GetCurrentUserSettings/);
  const answer = page.waitForResponse(sent);
  await signUp.click();
  await expect(failure).toBeHidden({ timeout: 1900 });
  await answer;
  await expect(signUp).toBeDisabled();
  release();
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard/);
  await expect(dialog(page)).toBeHidden();
});

test('a name that was left out of a sign-up is typed to its end, although the address is being checked meanwhile', async ({
  page,
}) => {
  await page.goto('/Account/Register');
  await fillSignUp(page, 'Hillside Chapel', '');
  await page.getByLabel('Last Name').fill('');
  await page.getByRole('textbox', { name: 'Email' }).fill('ruth@example.org');
  const release = await hold(page, /RegisterationEmailAvailable/);
  const [sent, checked] = [page.waitForRequest(/Account\/Register\b/), page.waitForResponse(/RegisterationEmailAvailable/)];
  await press(page, 'Sign Up');
  await expect(page.getByLabel('Last Name')).toBeFocused();
  await page.keyboard.type('Mill');
  release();
  await checked;
  await page.keyboard.type('er', { delay: 200 });
  await press(page, 'Sign Up');
  expect((await sent).postDataJSON()).toMatchObject({ SecondName: 'Miller' });
});

test('a date that has no record of its own yet is shared, or the reason why not is told', async ({ page }) => {
  await signIn(page);
  const share = async () => {
    await page.locator('pn-card-layout', { hasText: 'Bible Study' }).first().getByRole('button', { name: 'Actions' }).click();
    await page.getByRole('menuitem', { name: 'Share' }).click();
  };
  const stored = /CreateSchedule/;
  const asked = page.waitForRequest(stored);
  await page.route(stored, (route) => route.abort(), { times: 1 });
  await share();
  await asked;
  await expect(page.locator('.toast-error')).toBeVisible();
  await share();
  await expect(dialog(page).getByText('Share Event')).toBeVisible();
  await expect(page.locator('.toast-error')).toHaveCount(0);
});
