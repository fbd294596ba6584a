import type { Page } from '@playwright/test';
import { expect, signIn, test } from '../harness/test';

const menuOf = (page: Page) => page.getByRole('navigation', { name: 'Menu' });
const titleOf = (page: Page) => page.locator('header').getByRole('heading', { level: 1 });

test('the menu follows the width of the window: open, icons only, a row of tabs', async ({ page }) => {
  await signIn(page, 'leader');
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard$/);
  await expect(page).toHaveTitle('Dashboard');
  await expect(page.locator('link[rel~="icon"]')).toHaveAttribute('href', /logo-grace/);
  const menu = menuOf(page);
  const text = menu.getByText('Groups');
  await expect(text).toBeInViewport();

  for (const width of [1000, 769]) {
    await page.setViewportSize({ width, height: 900 });
    await expect(menu).toHaveCSS('width', '60px');
    await page.locator('header').getByRole('button', { name: 'Menu' }).click();
    await expect(menu).toHaveCSS('width', '240px');
    await text.click();
    await expect(titleOf(page)).toHaveText('Groups');
    await expect(menu).toHaveCSS('width', '60px');
  }

  await page.setViewportSize({ width: 700, height: 900 });
  await expect(menu).toBeHidden();
  const tabs = page.locator('app-menu-tabs').getByRole('button');
  await expect(tabs).toHaveText([/Dashboard/, /People/, /Events/, /Notifications/, /More/]);
  await tabs.last().click();
  await expect(titleOf(page)).toHaveText('Menu');
  await tabs.nth(1).click();
  await expect(titleOf(page)).toHaveText('People');
  await tabs.last().click();
  await expect(menu.getByRole('link')).toContainText(['Groups', 'Calendar', 'Follow Up', 'Forms']);
  await menu.getByText('Calendar').click();
  await expect(titleOf(page)).toHaveText('Calendar');
  await expect(menu).toBeHidden();
});

test('a menu of icons opens a group with one click, also the group of the page that is shown', async ({ page }) => {
  await page.setViewportSize({ width: 1000, height: 900 });
  await signIn(page);
  const menu = menuOf(page);
  for (const [name, title] of Object.entries({ Articles: 'Articles', Requests: 'Requests' })) {
    await menu.getByRole('button', { name: 'Member Access' }).click();
    await menu.getByRole('link', { name }).click();
    await expect(titleOf(page)).toHaveText(title);
    await expect(menu).toHaveCSS('width', '60px');
  }
});

test('a phone offers a way back from pages that were opened from others', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn(page, 'leader');
  const back = page.locator('header').getByRole('button', { name: 'Back' });
  await page.getByRole('button', { name: 'People', exact: true }).click();
  await expect(titleOf(page)).toHaveText('People');
  await expect(back).toBeHidden();
  await page.evaluate(() => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl('/Core/Group'));
  await expect(titleOf(page)).toHaveText('Groups');
  await back.click();
  await expect(titleOf(page)).toHaveText('People');
  await expect(back).toBeHidden();
});

test('an address without a page says so, and Back leads to where the person came from', async ({ page }) => {
  await signIn(page, 'leader');
  await expect(titleOf(page)).toHaveText('Dashboard');
  await page.evaluate(() => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl('/Core/Nothing'));
  await expect(page.getByText('There is no page at this address.')).toBeVisible();
  await page.goBack();
  await expect(titleOf(page)).toHaveText('Dashboard');
});

test('staff change to another church service, step back to the first, and look at it as a member does', async ({ page }) => {
  await signIn(page);
  const menu = menuOf(page);
  const home = page.url();
  await menu.getByText('People').click();
  await expect(titleOf(page)).toHaveText('People');

  await menu.getByRole('button', { name: 'Grace Church' }).click();
  await menu.getByRole('link', { name: 'Youth Ministry' }).click();
  await expect(menu.getByRole('button', { name: 'Youth Ministry' })).toBeVisible();
  await expect(page).toHaveURL(/\/Core\/Dashboard$/);
  expect(page.url()).not.toBe(home);
  const address = await menu.getByRole('link', { name: 'People' }).getAttribute('href');
  await page.goBack();
  await expect(menu.getByRole('button', { name: 'Grace Church' })).toBeVisible();
  await expect(titleOf(page)).toHaveText('People');
  // An entry that is opened in a new tab means the church service whose menu it stood in.
  const tab = await page.context().newPage();
  await tab.goto(address!);
  await expect(menuOf(tab).getByRole('button', { name: 'Youth Ministry' })).toBeVisible();
  await tab.close();

  const headers = page.waitForRequest((request) => request.headers()['x-pn-user-member-access'] === 'true');
  await menu.getByRole('button', { name: 'Switch View' }).click();
  await expect(page).toHaveURL(/\/home$/);
  await page.reload();
  await headers;
  await menu.getByRole('button', { name: 'Switch View' }).click();
  await expect(page).toHaveURL(home);
});

test('whoever stays with typed changes keeps church service, view and sign-in', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  const menu = menuOf(page);
  const website = page.getByLabel('Website Link');
  await expect(page.getByLabel('Privacy Policy URL')).toBeVisible();
  await expect(page.locator('pn-church-settings pn-editor [contenteditable=true]')).toBeVisible();
  await website.fill('https://grace.church');
  const question = page.getByRole('dialog').filter({ hasText: 'Changes you made may not be saved.' });
  const stay = async () => {
    await question.getByRole('button', { name: 'Cancel' }).click();
    await expect(question).toBeHidden();
    await expect(menu.getByRole('button', { name: 'Grace Church' })).toBeVisible();
    await expect(menu.getByRole('link', { name: 'Reports' })).toBeVisible();
    await expect(website).toHaveValue('https://grace.church');
  };

  await menu.getByRole('button', { name: 'Switch View' }).click();
  await page.getByRole('button', { name: 'Yes Switch' }).click();
  await stay();
  await menu.getByRole('button', { name: 'Grace Church' }).click();
  await menu.getByRole('link', { name: 'Youth Ministry' }).click();
  await stay();
  await menu.getByRole('button', { name: 'Log Out' }).click();
  await stay();
  await menu.getByRole('button', { name: 'Log Out' }).click();
  await question.getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/\/Account\/Login/);
});

test('the first change of view asks whether it is meant', async ({ page }) => {
  await signIn(page, 'leader');
  await menuOf(page).getByRole('button', { name: 'Switch View' }).click();
  await page.getByRole('button', { name: 'Stay' }).click();
  await expect(page).toHaveURL(/Dashboard$/);
  await menuOf(page).getByRole('button', { name: 'Switch View' }).click();
  await page.getByRole('button', { name: 'Yes Switch' }).click();
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('Arabic turns everything round, and English back', async ({ page }) => {
  await signIn(page, 'leader');
  const change = async (entry: string, section: string, language: string, apply: string) => {
    await page.getByRole('button', { name: section, exact: true }).click();
    await page.getByRole('button', { name: entry }).click();
    await page.getByRole('radio', { name: language }).click();
    const request = page.waitForRequest(/GetUserStateVm/);
    await page.getByRole('button', { name: apply }).click();
    return (await request).headers()['x-pn-lang'];
  };
  expect(await change('Change Language', 'Settings', 'العربية', 'Apply')).toBe('ar');
  await expect(titleOf(page)).toHaveText('لوحة المتابعة');
  const menu = await page.locator('.slide-nav').boundingBox();
  expect(menu!.x + menu!.width).toBe(1400);
  expect(await change('تغيير اللغة', 'الإعدادات', 'English', 'تطبيق')).toBe('en');
  await expect(titleOf(page)).toHaveText('Dashboard');
  expect((await page.locator('.slide-nav').boundingBox())!.x).toBe(0);
});

test('the way out works with an old token and a server that fails', async ({ page }) => {
  await signIn(page, 'leader');
  const signOut = page.getByRole('button', { name: 'Log Out' });
  await page.evaluate(() => localStorage.setItem('preferences.expires_in', JSON.stringify(new Date(0))));
  await page.route(/RefreshUserToken|LogOff/, (route) => route.abort());
  await signOut.click();
  await expect(page).toHaveURL(/\/Account\/Login/);
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => /token|expires/.test(key)))).toEqual([]);
  await page.goto('/');
  await expect(signOut).toBeHidden();
});

test.describe('on a tablet held sideways', () => {
  const userAgent = 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36';
  test.use({ viewport: { width: 1180, height: 820 }, hasTouch: true, isMobile: true, userAgent });

  test('a finger scrolls the menu of icons down to the way out', async ({ page, context }) => {
    await signIn(page);
    const wayOut = page.locator('pn-menu').getByRole('button', { name: 'Log Out' });
    await expect(wayOut).not.toBeInViewport({ ratio: 1 });
    const finger = await context.newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints });
    await expect(async () => {
      await touch('touchStart', { x: 28, y: 600 });
      for (const y of [550, 450, 350, 250]) await touch('touchMove', { x: 28, y });
      await touch('touchEnd');
      await expect(wayOut).toBeInViewport({ ratio: 1, timeout: 1000 });
    }).toPass({ timeout: 10_000 });
  });
});
