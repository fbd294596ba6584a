import { dialog, holdUp } from '../harness/steps';
import { expect, moveClock, signIn, test } from '../harness/test';

test('the dashboard: own choice of figures, follow-ups that are done, and everything at once on the next visit', async ({
  page,
}) => {
  await signIn(page);
  const cards = page.locator('pn-dashboard-card');
  await expect(cards).toHaveCount(6);

  await page.getByRole('button', { name: 'Manage Widgets' }).click();
  const choices = page.getByRole('menuitemcheckbox');
  for (const at of [1, 2, 3, 4, 5]) await choices.nth(at).click();
  await expect(cards).toHaveCount(1);
  await expect(choices.first()).toBeDisabled();
  await choices.nth(1).click();
  await page.keyboard.press('Escape');
  await expect(cards).toHaveText([/People/, /New People/]);

  const followUps = page.locator('pn-followUp-card pn-card-layout');
  const count = await followUps.count();
  const name = await followUps.first().getByRole('button').first().innerText();
  // On a slow line the press shows at once.
  await holdUp(page, /UpdateIsDone/);
  const done = (await followUps.first().getByRole('button', { name: 'Mark as done' }).boundingBox())!;
  // A double press of a hand that trembles.
  for (const off of [0, 6]) {
    await page.mouse.click(done.x + 10 + off, done.y + 10 + off);
    await page.waitForTimeout(150);
  }
  await expect(followUps.first().getByRole('button', { name: 'Mark as done' })).toHaveClass(/disabled/);
  await expect(followUps).toHaveCount(count - 1);
  await expect(followUps.filter({ hasText: name })).toHaveCount(0);

  // What is done in the person's own dashboard is done here, too.
  await followUps.first().getByRole('button').first().click();
  await dialog(page).getByRole('tab', { name: 'Follow Ups' }).click();
  await dialog(page).locator('pn-card-layout').filter({ hasText: 'Pending' }).getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Done' }).click();
  await expect(followUps).toHaveCount(count - 2);
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'View All' }).click();
  await expect(page).toHaveURL(/\/\w+\/Core\/Event$/);
  await page.route('**/api/**', () => {});
  await page.goBack();
  await expect(cards).toHaveCount(2);
  await expect(followUps).toHaveCount(count - 2);
});

test('a dashboard that stayed open over the weekend shows on Monday what comes next', async ({ page }) => {
  await signIn(page);
  const next = page.locator('pn-instance-card').first();
  await expect(next).toContainText('10 Jun');
  await moveClock(page, '2026-06-15T09:00');
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(next).toContainText(/1[5-9] Jun/);
});
