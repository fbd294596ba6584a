import { expect, signIn, test } from './harness/test';

const LOGIN = /\/Account\/Login/;

test('two tabs stay signed in through one renewal of the token, and leave together', async ({ page, context }) => {
  await signIn(page);
  const signOut = page.getByRole('button', { name: 'Log Out' });
  await expect(signOut).toBeVisible();
  const other = await context.newPage();
  await other.goto(page.url());
  await expect(other.getByRole('button', { name: 'Log Out' })).toBeVisible();

  const renewals: string[] = [];
  context.on('request', (request) => request.url().includes('RefreshUserToken') && renewals.push(request.url()));
  await page.evaluate(() => localStorage.setItem('preferences.expires_in', JSON.stringify(new Date(0))));
  await Promise.all([page.reload(), other.reload()]);
  await expect(signOut).toBeVisible();
  await expect(other.getByRole('button', { name: 'Log Out' })).toBeVisible();
  expect(renewals).toHaveLength(1);

  await signOut.click();
  await expect(page).toHaveURL(LOGIN);
  await expect(other).toHaveURL(LOGIN);
});
