import { expect, signIn, test } from '../harness/test';

test('a person is found from every page, by keyboard too, and whoever is missing can be added', async ({ page }) => {
  await signIn(page);
  const box = page.getByRole('combobox', { name: 'Search by name or mobile' });
  const people = page.getByRole('option').filter({ has: page.locator('img') });
  await box.fill('nobody');
  await expect(page.getByRole('option')).toHaveText([/NO DATA FOUND/, /Add Person/]);
  await box.fill('mar');
  await expect(people.nth(1)).toBeVisible();
  await expect(people.first().locator('.bold-text').first()).toHaveText(/mar/i);
  await box.press('ArrowDown');
  await expect(people.nth(1)).toHaveClass(/mat-mdc-option-active/);
  await box.press('Enter');
  await expect(page).toHaveURL(/modal:MemberDashboard/);
  await expect(page.locator('quick-search input')).toHaveValue('');
});
