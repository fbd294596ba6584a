import { Page } from '@playwright/test';
import { loseAnswer } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { accounts, expect, signIn, test } from '../harness/test';

/** Follows the link of the newest mail with the subject. */
async function openMail(page: Page, subject: string): Promise<void> {
  await page.goto('/service/outbox');
  await page.locator('h2', { hasText: subject }).first().locator('~ p a').first().click();
}

test('whoever forgot the password chooses a new one through a link and signs in with it, and reports it when it was somebody else', async ({
  page,
}) => {
  const { name, password } = accounts.leader;
  const reset = page.getByRole('button', { name: 'Reset password' });
  const choose = async (text: string) => {
    await page.getByLabel('New Password').fill(text);
    await page.getByLabel('Confirm Password').fill(text);
    await reset.click();
    await expect(page.getByText('Password Changed Successfully')).toBeVisible();
  };
  await page.goto('/Account/Login');
  await page.getByRole('link', { name: 'Forgot Password?' }).click();
  // The login page, which stays until the next one has loaded, has a field of the same name.
  const request = page.getByRole('button', { name: 'Request New Password' });
  await expect(request).toBeVisible();
  await page.getByLabel('Username').fill(name);
  await request.click();
  await expect(page.getByText('We sent a password reset link to your email.')).toBeVisible();

  await openMail(page, 'Choose a new password');
  await page.getByLabel('New Password').fill('Sunday-2027');
  await page.getByLabel('Confirm Password').fill('Sunday-2026');
  await expect(page.getByText("Passwords aren't Identical.")).toBeHidden();
  await page.keyboard.press('Enter');
  await expect(page.getByText("Passwords aren't Identical.")).toBeVisible();
  await page.getByLabel('New Password').fill('short');
  await page.getByLabel('Confirm Password').fill('other');
  await reset.click();
  await expect(page.getByText('Password must be at least 8 characters long.')).toBeVisible();
  await expect(page.getByText("Passwords aren't Identical.")).toBeVisible();
  await choose('Sunday-2027');

  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByLabel('Username').fill(name);
  await page.getByLabel('Password', { exact: true }).fill('Sunday-2027');
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page).toHaveURL(/Dashboard$/);

  await page.route(/api\/.*\/ReportHack/, (route) => route.abort(), { times: 1 });
  await openMail(page, 'Your password was changed');
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect(page.getByText('Thanks for reporting a hack attempt.')).toBeVisible();
  await page.goBack();
  await openMail(page, 'Choose a new password');
  await choose(password);
});

test('the link of a mail confirms its address and leads to the login page', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await ask('Account/ResendEmailVerification', {});
  await loseAnswer(page, /ConfirmEmail/);
  await openMail(page, 'Confirm your email address');
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect(page.getByText('Your email address is confirmed.')).toBeVisible();
  await expect(page).toHaveURL(/\/Account\/Login$/);
});

test("a colleague's link opens while somebody else is signed in, and leads on to the login page", async ({ page }) => {
  const { name } = accounts.leader;
  await page.request.post('/api/Account/ForgetPassword', { data: { Username: name } });
  await signIn(page);
  await openMail(page, 'Choose a new password');
  for (const label of ['New Password', 'Confirm Password']) await page.getByLabel(label).fill('Sunday-2027');
  await page.getByRole('button', { name: 'Reset password' }).click();
  await expect(page.getByText('Password Changed Successfully')).toBeVisible();
  await page.getByRole('link', { name: 'Log In' }).click();
  await page.getByLabel('Username').fill(name);
  await page.getByLabel('Password', { exact: true }).fill('Sunday-2027');
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.locator('pn-menu')).toContainText('Church');
});

test('a link that was used up says so', async ({ page }) => {
  await page.goto('/Account/ResetPassword?uid=1&t=used');
  await expect(page.getByText('An error occurred, invalid user token.')).toBeVisible();
  await page.goto('/Account/EmailVerification?userId=1&code=used');
  await expect(page.getByText('This link is no longer good.')).toBeVisible();
  await expect(page).toHaveURL(/\/Account\/Login$/);

  // It signs nobody out.
  await signIn(page);
  await page.goto('/Account/ResetPassword?uid=1&t=used');
  await page.getByRole('link', { name: 'Log In' }).click();
  await expect(page).toHaveURL(/Core\/Dashboard$/);
});
