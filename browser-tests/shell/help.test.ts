import { expect, signIn, test } from '../harness/test';

test.describe('a new administrator', () => {
  test.use({ isNewUser: true });

  test('is shown around once, and again when asked for', async ({ page }) => {
    await signIn(page);
    const step = page.locator('.driver-popover');
    const next = (name = 'Next') => step.getByRole('button', { name }).click();
    await next('Yes');
    await expect(step).toContainText('Check out your dashboard');
    await next();
    await next();
    await expect(step).toContainText('Configure Verezezo');
    await next();
    await expect(step).toContainText('Step 1');
    await expect(page).toHaveURL(/Core\/Settings/);
    await step.getByRole('button', { name: 'Exit' }).click();

    await page.getByRole('link', { name: 'Dashboard' }).click();
    await expect(page.getByRole('button', { name: 'Manage Widgets' })).toBeVisible();
    await expect(step).toBeHidden();
    await page.getByRole('button', { name: 'Help' }).click();
    await page.getByRole('button', { name: 'Onboarding Guide' }).click();
    await expect(step).toContainText('Welcome to Verezezo.');
    await page.setViewportSize({ width: 1300, height: 800 });
    await expect(step).toBeHidden();
  });
});

test('a help icon explains what it stands beside', async ({ page }) => {
  await signIn(page);
  await page.waitForFunction(() => 'loadHelpModalByCode' in window);
  await page.evaluate(() => (window as unknown as { loadHelpModalByCode(code: string): void }).loadHelpModalByCode('Core.Group'));
  const dialog = page.getByRole('dialog', { name: 'Help' });
  await expect(dialog).toContainText('A group gathers people who meet');
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(dialog).toBeHidden();
});
