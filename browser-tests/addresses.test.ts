import { demoEvent } from './booking/steps';
import { changeAnswers } from './harness/answers';
import { expect, signIn, signInByForm, siteOf, test } from './harness/test';

test('a link to a page leads a visitor through the sign-in to that page', async ({ page }) => {
  await signInByForm(page, 'administrator', '/Core/Member?gid=3');
  await expect(page).toHaveURL(/\/\w+\/Core\/Member\?gid=3$/);
});

test('whoever is signed in gets the dashboard in place of the login page, and every page under the church service', async ({
  page,
}) => {
  await signIn(page);
  await page.goto('/Account/Login');
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard$/);
  const church = new URL(page.url()).pathname.split('/')[1];
  await page.goto('/Core/Group?x=1');
  await expect(page).toHaveURL(new RegExp(`/${church}/Core/Group\\?x=1$`));
});

test('whoever must change the password gets no other page', async ({ page }) => {
  await changeAnswers(page, /GetUserStateVm|GetCurrentUserSettings/, { IsChangingPasswordRequired: true });
  await signIn(page);
  await expect(page).toHaveURL(/\/Account\/ChangePassword$/);
  await expect(page.locator('header').getByRole('heading')).toHaveText('Change Password');
  await page.evaluate(() =>
    (window as unknown as { navigateByUrl(url: string): Promise<unknown> }).navigateByUrl('/Core/Member'),
  );
  await expect(page).toHaveURL(/\/Account\/ChangePassword$/);
});

test('a page without the right to it gives way to the own dashboard', async ({ page }) => {
  await signIn(page, 'leader');
  await page.goto('/Core/MemberAccess');
  await expect(page).toHaveURL(/\/Core\/Dashboard$/);
});

test('short addresses lead to a page, or to the one that says there is none', async ({ page }) => {
  await signIn(page);
  await expect(page).toHaveURL(/\/Core\/Dashboard$/);
  const church = new URL(page.url()).pathname.split('/')[1];
  for (const path of [`/${church}`, `/${church}/Core`, `/${church}/elections`]) {
    await page.goto(path);
    await expect(page).toHaveURL(`/${church}/Core/Dashboard`);
  }
  for (const path of ['/profil', '/99999']) {
    await page.goto(path);
    await expect(page.getByText('There is no page at this address')).toBeVisible();
  }
});

test('a public address leads to its page, also when only its beginning is typed, or in other letters', async ({
  page,
  service,
}) => {
  const site = siteOf(service, 'grace');
  for (const [path, opened] of [
    ['/Account', '/Account/Login'],
    ['/public', '/public/articles'],
    ['/volunteers', '/guest'],
    ['/giving?utm_source=bulletin', '/Giving?utm_source=bulletin'],
    ['/register', '/Register'],
    ['/account/register', '/Account/Register'],
    // Not as the page to open after it: there is none at this address.
    ['/login', '/Account/Login'],
    ['/account/login', '/Account/Login'],
    ['/Events', '/events'],
  ]) {
    await page.goto(site + path);
    await expect(page).toHaveURL(site + opened);
  }
});

test('Back leaves the page of a mailed link, and passes it on the way', async ({ page, service }) => {
  const { id } = await demoEvent(service, 'Weekend Retreat');
  await signIn(page, 'member');
  await expect(page).toHaveURL(/\/home$/);
  await page.goto(`/event/${id}`);
  await expect(page).toHaveURL(new RegExp(`/\\w+/event/${id}$`));
  await page.getByRole('link', { name: 'My Bookings' }).first().click();
  await expect(page).toHaveURL(/\/bookings$/);
  await page.goBack();
  await expect(page).toHaveURL(new RegExp(`/\\w+/event/${id}$`));
  await page.goBack();
  await expect(page).toHaveURL(/\/home$/);
});

test('Back from what a link opened instead of its own page leads to where the link was', async ({ page, service }) => {
  const { id } = await demoEvent(service, 'Weekend Retreat');
  const follow = async (link: string, opened: RegExp) => {
    await page.goto('/service/outbox');
    await page.goto(link);
    await expect(page).toHaveURL(opened);
    await expect(page.locator('h1:visible, header:visible').first()).toBeVisible();
    await page.goBack();
    await expect(page).toHaveURL(/\/service\/outbox$/);
  };
  await follow('/articles', /\/Account\/Login\?returnUrl/);
  await follow('/en/FamilyRegister', /\/Register$/);
  await signIn(page, 'leader');
  await follow('/Account/Login', /\/Core\/Dashboard$/);
  await follow('/Core/MemberAccess', /\/Core\/Dashboard$/);
  await follow(`/events/${id}`, /\/event\//);
});

test('a language that the address asks for gives way to the one that somebody chooses', async ({ page }) => {
  await page.goto('/Account/Login?lang=ar');
  await page.getByRole('button', { name: 'العربية' }).click();
  await page.getByRole('radio', { name: 'Deutsch' }).click();
  await page.getByRole('dialog').locator('.btn-primary, [matbutton=filled], .mat-mdc-unelevated-button').click();
  await expect(page).toHaveURL(/\/Account\/Login$/);
  await expect(page.locator('html')).toHaveAttribute('dir', 'ltr');
});

test('a public article keeps its address, signed in or not', async ({ page }) => {
  await signIn(page);
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeVisible();
  await page.evaluate(() => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl('/public/articles/x1'));
  await expect(page).toHaveURL(/:\d+\/public\/articles\/x1$/);
  await page.goto('/Core/Dashboard');
  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await page.goto('/public/articles/x1');
  await expect(page.locator('pn-public-layout, app-root main').first()).toBeVisible();
  await expect(page).toHaveURL(/\/public\/articles\/x1$/);
});

test('a service that does not answer shows a page that says so, and its button tries again', async ({ page }) => {
  await page.route('**/GetUserStateVm*', (route) => route.abort());
  await page.goto('/Account/Login');
  // The start and the page ask twice each, with a second in between.
  await expect(page.getByText('No Internet connection found.')).toBeVisible({ timeout: 15_000 });
  await expect(page.getByLabel('Username')).toHaveCount(0);
  await page.unroute('**/GetUserStateVm*');
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect(page.getByLabel('Username')).toBeVisible();
});
