import { expect, signIn, test } from './harness/test';

test('a person signs in, finds the menu, and signs out', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/Account\/Login$/);
  await signIn(page);
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeVisible();
  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page).toHaveURL(/\/Account\/Login$/);
  await page.goto('/Core/Dashboard');
  await expect(page).toHaveURL(/\/Account\/Login\?returnUrl=/);
});

test('a second dialog opens over the first, each from its address', async ({ page }) => {
  await signIn(page);
  const [, churchService] = new URL(page.url()).pathname.split('/');
  await page.goto(`/${churchService}/Core/Dashboard(modal:Services//extraModal:ManageMember/5)`);
  await expect(page.getByRole('dialog')).toHaveCount(2);
});

test('public pages open for everybody, and a form in either spelling', async ({ page }) => {
  await page.goto('/Forms/7');
  await expect(page).toHaveURL(/\/forms\/7$/);
  for (const path of ['/Calendar/abc', '/Giving/abc', '/volunteers', '/Account/InvalidTenant']) {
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

test('a start without a connection says so and offers another try', async ({ page }) => {
  await page.route(/app\/translate/, (route) => route.abort());
  await page.goto('/');
  await expect(page.getByRole('alert')).toContainText('could not start');
  await page.unroute(/app\/translate/);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});
