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
    await page.getByRole('navigation', { name: 'Menu' }).getByRole('button', { name: 'Help' }).click();
    await page.getByRole('button', { name: 'Onboarding Guide' }).click();
    await expect(step).toContainText('Welcome to Verezezo.');
    await page.setViewportSize({ width: 1300, height: 800 });
    await expect(step).toBeHidden();
  });
});

test.describe('a new administrator with a small window', () => {
  test.use({ isNewUser: true, viewport: { width: 1000, height: 800 } });

  test('walks the tour to its end, each step on its page', async ({ page }) => {
    await signIn(page);
    const step = page.locator('.driver-popover');
    const walk = [
      ['Yes', 'Check out your dashboard', 'Dashboard'],
      ['Next', 'Manage Widgets', 'Dashboard'],
      ['Next', 'Configure Verezezo', 'Dashboard'],
      ['Next', 'Step 1', 'Core/Settings'],
      ['Next', 'Step 2', 'ManageMemberFields'],
      ['Next', 'Step 3', 'Tools'],
      ['Next', 'Step 4', 'UsersRoles'],
      ['Back', 'Step 3', 'Tools'],
      ['Next', 'Step 4', 'UsersRoles'],
      ['Next', 'Thank you for taking this tour', 'UsersRoles'],
    ];
    for (const [name, text, address] of walk) {
      await step.getByRole('button', { name }).click();
      await expect(step).toContainText(text);
      await expect(page).toHaveURL(new RegExp(`${address}$`));
    }
    await step.getByRole('button', { name: 'I’m ready' }).click();
    await expect(step).toBeHidden();
    await expect.poll(() => page.evaluate(() => localStorage.getItem('dismissTourGuide'))).toBe('true');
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

  await page.evaluate(() =>
    (window as unknown as { loadHelpModalByKey(key: string): void }).loadHelpModalByKey('userSwitcher.hintMsg'),
  );
  await expect(dialog).toContainText('You can always return back');
  await expect(dialog).not.toContainText('A group gathers');
});
