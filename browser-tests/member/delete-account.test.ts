import { installPhone, PhoneOptions } from '../../src/app/core/native/testing/phone-bridge';
import { accounts, expect, expectAccessible, test } from '../harness/test';

test.use({ viewport: { width: 390, height: 800 } });

test('a member deletes the account in the iOS app, and nothing of it stays on the phone', async ({ page }) => {
  const { name, password } = accounts.member;
  await page.addInitScript(() =>
    Object.assign(window, { verezezoSettings: { hosts: { productionApi: `${location.origin}/api/` } } }),
  );
  await page.addInitScript(installPhone, { platform: 'ios' } as PhoneOptions);
  const press = (label: string) => page.getByRole('button', { name: label, exact: true }).last().click();
  const logIn = async () => {
    await page.getByLabel('Username').fill(name);
    await page.getByRole('textbox', { name: 'Password' }).fill(password);
    await press('Log In');
  };
  await page.goto('/');
  await logIn();
  await expect(page).toHaveURL(/home$/);
  await page.goto('/profile');

  const cancelAccount = async () => {
    await press('Delete Account');
    await expect(page.getByRole('dialog')).toContainText('will be deleted');
    await press('Next');
    await press('Next');
    await page.getByRole('checkbox', { name: 'I have a duplicate account' }).click();
    await press('Next');
    await press('Next');
    await expect(page.getByText('This field is required')).toBeVisible();
    await page.getByRole('textbox', { name: 'Password' }).fill(password);
    await press('Next');
    await expect(page.getByRole('button', { name: 'Cancel Account' })).toBeDisabled();
    await page.getByRole('checkbox', { name: /permanently cancel/ }).click();
    await expectAccessible(page);
    await press('Cancel Account');
  };
  await page.route(/\/DeleteMyProfile/, (route) => route.fulfill({ status: 502 }), { times: 1 });
  await cancelAccount();
  await expect(page.getByText("That didn't work.")).toBeVisible();
  await cancelAccount();

  await expect(page.getByLabel('Username')).toBeVisible();
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toMatch(/_token|member@demo|Marcos/);
  await logIn();
  await expect(page.getByText('The username or password is incorrect.')).toBeVisible();
});
