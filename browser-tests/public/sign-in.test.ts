import { EventPrivacy } from '../../src/app/core/enums/enums';
import { demoEvent } from '../booking/steps';
import { accounts, answerPrompts, expect, signIn, siteOf, test } from '../harness/test';

const { name, password } = accounts.administrator;

test("a visitor of a church's site sees the church first, signs in from there and lands on the dashboard", async ({
  page,
  service,
}) => {
  await page.goto(siteOf(service, 'grace'));
  await expect(page).toHaveTitle('Grace Church');
  await expect(page.getByRole('heading', { name: 'Grace Church' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Create Account' })).toBeVisible();
  await page.getByRole('button', { name: 'Log In' }).click();

  // The keyboard alone is enough, in the order that everybody expects.
  await page.getByLabel('Username').focus();
  await page.keyboard.type(`${name} `);
  await page.keyboard.press('Tab');
  await page.keyboard.type(password);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard$/);
});

test("on the service's own site the bare address is the login page, in the language of the address", async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/Account\/Login$/);
  await expect(page.getByRole('link', { name: 'Find My Church' })).toBeVisible();
  await page.goto('/Account/Login?lang=ar');
  await expect(page.getByRole('button', { name: 'تسجيل الدخول' })).toBeVisible();
  await expect(page.locator('html')).toHaveAttribute('dir', 'rtl');
});

test('a refused sign-in says why and can be tried again; one that is not remembered ends with the browser', async ({
  page,
  context,
}) => {
  await page.goto('/Account/Login');
  const signIn = page.getByRole('button', { name: 'Log In' });
  await signIn.click();
  await expect(page.getByText('Username is required.')).toBeVisible();
  await expect(page.getByLabel('Username')).toBeFocused();

  await page.getByLabel('Username').fill(name);
  await page.getByLabel('Password', { exact: true }).fill('not this one');
  await signIn.click();
  await expect(page.getByRole('alert')).toHaveText('The username or password is incorrect.');
  await page.route('**/Account/Login*', (route) => (route.request().method() === 'POST' ? route.abort() : route.continue()));
  await signIn.click();
  await expect(page.getByRole('alert')).toContainText('Check your connection');
  await page.unroute('**/Account/Login*');

  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByLabel('Remember me').uncheck();
  await signIn.click();
  await expect(page).toHaveURL(/Dashboard$/);
  await page.close();
  const later = await context.newPage();
  await later.goto('/');
  await expect(later).toHaveURL(/\/Account\/Login$/);
});

test("what a member's browser shows can be passed on: the public opens for everybody, the rest after signing in", async ({
  page,
  browser,
  service,
}) => {
  const { id, ask } = await demoEvent(service, 'Weekend Retreat');
  const forMembers = await demoEvent(service, 'Church Picnic', () => ({ Privacy: EventPrivacy.Members }));
  const [article] = (await ask('Core/Post/List', { SearchText: '' })).Data.filter(
    ({ Visibility }: { Visibility: number }) => Visibility === 3,
  );
  const context = await browser.newContext();
  await answerPrompts(context);
  const visitor = await context.newPage();
  await signIn(page, 'member', `/event/${id}`);
  await expect(page).toHaveURL(/\/\w+\/event\/\w+$/);
  await visitor.goto(page.url());
  await expect(visitor).toHaveURL(/\/events\/\w+$/);
  await expect(visitor.getByRole('heading', { name: 'Weekend Retreat' })).toBeVisible();
  await page.goto(`/articles/${article.ScrambledId}`);
  await expect(page).toHaveURL(/\/\w+\/articles\/\w+$/);
  await visitor.goto(page.url());
  await expect(visitor.getByRole('article')).toContainText(article.Title);
  const Draft = { ...(await ask(`Core/Post/Get?postScrambledId=${article.ScrambledId}`)).Model, Status: 1 };
  await ask('Core/Post/Update', Draft);
  await visitor.goto(page.url());
  await expect(visitor).toHaveURL(/\/Account\/Login/);

  await visitor.goto(page.url().replace(/articles.*/, `event/${forMembers.id}`));
  await visitor.getByLabel('Username').fill(accounts.member.name);
  await visitor.getByRole('textbox', { name: 'Password' }).fill(accounts.member.password);
  await visitor.getByRole('button', { name: 'Log In' }).click();
  await expect(visitor).toHaveURL(new RegExp(`/event/${forMembers.id}$`));
  await expect(visitor.getByRole('heading', { name: 'Church Picnic' }).first()).toBeVisible();
  await context.close();
});
