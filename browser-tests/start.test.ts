import { changeAnswers } from './harness/answers';
import { hurryTimers } from './harness/clock';
import { accounts, expect, signIn, signInByForm, test } from './harness/test';

for (const address of ['/', '/7/Core/Dashboard']) {
  test(`a first visit to ${address} asks once, and takes the church's language and colour`, async ({ page }) => {
    const questions: string[] = [];
    page.on('request', (request) => request.url().includes('GetUserStateVm') && questions.push(request.url()));
    await changeAnswers(page, /GetUserStateVm/, { Language: 2, Color: '#7A4B6D' });
    await page.goto(address);
    await expect(page.getByRole('button', { name: 'تسجيل الدخول' })).toBeVisible();
    await expect(page.locator('body')).toHaveCSS('--primary-hex', /#7A4B6D/i);
    await expect(page.locator('.loading-page:not(.offline-page)')).toHaveCount(0);
    expect(questions).toHaveLength(1);
  });
}

test('the program starts where the browser refuses to store anything', async ({ page }) => {
  await page.addInitScript(() => {
    const get = () => {
      throw new DOMException('', 'SecurityError');
    };
    for (const storage of ['localStorage', 'sessionStorage']) Object.defineProperty(window, storage, { get });
  });
  await page.goto('/Account/Login');
  await expect(page.getByLabel('Username')).toBeVisible();
});

test.describe('while features load in the background', () => {
  test.use({ loadsAhead: true });

  test('a page that was not open yet needs no further file', async ({ page }) => {
    const files: string[] = [];
    page.on('request', (request) => request.url().includes('/chunk-') && files.push(request.url()));
    await hurryTimers(page);
    await signIn(page);
    let ahead = 0;
    const hasAll = () => files.length > 100 && ahead === (ahead = files.length);
    await expect.poll(hasAll, { intervals: [3000], timeout: 60_000 }).toBe(true);
    await page.getByRole('navigation', { name: 'Menu' }).getByRole('link', { name: 'Groups' }).click();
    await expect(page.locator('pn-table').getByRole('row').nth(1)).toBeVisible();
    expect(files.slice(ahead)).toEqual([]);
  });
});

test("nothing of one person's church service is left for the next who signs in", async ({ page }) => {
  await signIn(page);
  const menu = page.getByRole('navigation', { name: 'Menu' });
  await menu.getByRole('button', { name: 'Grace Church' }).click();
  await menu.getByRole('link', { name: 'Youth Ministry' }).click();
  await expect(menu.getByRole('button', { name: 'Youth Ministry' })).toBeVisible();
  await expect(page).toHaveURL(/Dashboard$/);
  await menu.getByRole('button', { name: 'Log Out' }).click();

  await page.getByLabel('Username').fill(accounts.leader.name);
  await expect(page).toHaveTitle(/^Verezezo/);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts.leader.password);
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(menu.getByText('Grace Church')).toBeVisible();
  await expect(menu.getByText('Users & Roles')).toHaveCount(0);
});

test('who signs out over changes that are not saved is asked once, and then is out', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  await expect(page.locator('pn-church-settings pn-editor [contenteditable=true]')).toBeVisible();
  await page.getByLabel('Website Link').fill('https://changed.church');
  await page.getByRole('button', { name: 'Log Out' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await expect(page.getByLabel('Username')).toBeVisible();
});

test('a person signs in, finds the menu, and signs out', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/Account\/Login$/);
  await signInByForm(page);
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeVisible();
  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page).toHaveURL(/\/Account\/Login$/);
  await page.goto('/Core/Dashboard');
  await expect(page).toHaveURL(/\/Account\/Login\?returnUrl=/);
});

test('a second dialog opens over the first, each from its address; they close one after the other, and by Back', async ({
  page,
}) => {
  await signIn(page);
  const dashboard = page.url();
  const dialogs = page.getByRole('dialog');
  await page.goto(`${dashboard}(modal:ManageMember/${encodeURIComponent('/Core/Member/New')}//extraModal:Services)`);
  await expect(dialogs).toHaveCount(2);
  await dialogs.last().getByRole('button', { name: 'Close' }).click();
  await expect(dialogs).toHaveCount(1);
  await expect(page).not.toHaveURL(/extraModal/);
  await dialogs
    .getByRole('button', { name: /Close|Cancel/ })
    .first()
    .click();
  await expect(dialogs).toHaveCount(0);
  await expect(page).toHaveURL(dashboard);

  await page.evaluate(() => (window as unknown as { openUrlInModal(url: string): void }).openUrlInModal('Services'));
  await expect(dialogs).toHaveCount(1);
  await page.goBack();
  await expect(dialogs).toHaveCount(0);
  await expect(page).toHaveURL(dashboard);
});

test('public pages open for everybody, and a form in either spelling', async ({ page }) => {
  await page.goto('/Forms/7');
  await expect(page).toHaveURL(/\/forms\/7$/);
  for (const path of ['/Calendar/abc', '/Giving/abc', '/volunteers/abc', '/Account/InvalidTenant']) {
    await page.goto(path);
    await expect(page.locator('app-root main, app-root span').first()).toBeVisible();
    expect(new URL(page.url()).pathname).toBe(path);
  }
});

test('Arabic turns the page round and stays for the next visit', async ({ page }) => {
  await page.goto('/Account/Login?lang=ar');
  await expect(page.getByRole('button', { name: 'تسجيل الدخول' })).toBeVisible();
  await page.goto('/Account/Login');
  await expect(page.locator('html')).toHaveAttribute('dir', 'rtl');
  await expect(page.getByRole('button', { name: 'تسجيل الدخول' })).toBeVisible();
});

test("the address of a church's own registration page names its language", async ({ page }) => {
  await changeAnswers(page, /GetUserStateVm|GetTenantUserRegistrationSettings/, { IsCustomRegistrationEnabled: true });
  await page.goto('/FR/Register');
  await expect(page.locator('html')).toHaveAttribute('lang', 'fr');
});

test('a start without a connection says so and offers another try', async ({ page }) => {
  await page.route(/app\/translate/, (route) => route.abort());
  await page.goto('/');
  await expect(page.getByRole('alert')).toContainText('could not start');
  await page.unroute(/app\/translate/);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});
