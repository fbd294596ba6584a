import { drawLate } from '../harness/clock';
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
  await expect(people.first().locator('.bold-text').first()).toHaveCSS('font-weight', '700');
  await box.press('ArrowDown');
  await expect(people.nth(1)).toHaveClass(/mat-mdc-option-active/);
  await box.press('Enter');
  await expect(page).toHaveURL(/modal:MemberDashboard/);
  await expect(page.locator('quick-search input')).toHaveValue('');

  await page.goBack();
  await box.fill('nobody');
  await page.getByRole('option', { name: 'Add Person' }).click();
  await expect(page).toHaveURL(/modal:ManageMember/);
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, screen: { width: 390, height: 800 } });

  test("the header searches in the page's list, and a floating button adds to it", async ({ page }) => {
    await drawLate(page);
    await signIn(page);
    await page.getByRole('button', { name: 'People', exact: true }).click();
    const header = page.locator('header');
    const names = page.locator('pn-table').getByRole('button', { name: /^Aaron/ });
    await expect(names.first()).toBeVisible();
    await header.getByRole('button', { name: 'Search' }).click();
    await expect(header.getByRole('textbox')).toBeFocused();
    await page.keyboard.type('Susan');
    await expect(names).toHaveCount(0);
    await header.getByRole('button', { name: 'Back' }).click();
    await expect(names.first()).toBeVisible();
    await header.getByRole('button', { name: 'Search' }).click();
    await header.getByRole('textbox').or(header.getByRole('combobox')).fill('Susan');
    await expect(names).toHaveCount(0);
    // The menu takes the header's search away, and its text with it.
    await page.getByRole('button', { name: 'More', exact: true }).click();
    await page.getByRole('button', { name: 'People', exact: true }).click();
    await expect(names.first()).toBeVisible();
    await page.locator('fab-button').getByRole('button').click();
    await page.getByRole('button', { name: 'Add New Person' }).click();
    await expect(page).toHaveURL(/modal:ManageMember/);
  });

  test('a page that comes back filtered shows by what, and a reload keeps it', async ({ page }) => {
    await signIn(page, 'member', '/articles?search=table');
    const box = page.locator('header').getByRole('textbox');
    const articles = page.getByRole('article');
    await expect(box).toHaveValue('table');
    await articles.click();
    await expect(page).toHaveURL(/articles\/\w+/);
    await page.goBack();
    await expect(box).toHaveValue('table');
    await page.reload();
    await expect(box).toHaveValue('table');
    await expect(articles).toHaveCount(1);
    await page.locator('header').getByRole('button', { name: 'Back' }).click();
    await expect(articles).not.toHaveCount(1);
  });
});

test.describe('in a narrow window of a wide screen', () => {
  test.use({ viewport: { width: 700, height: 900 }, screen: { width: 1400, height: 900 } });

  test('the page keeps its search box, and the floating button adds to it', async ({ page }) => {
    await signIn(page, 'administrator', '/Core/Group');
    const groups = page.locator('pn-table').getByRole('button', { name: /^(?!More)/ });
    await expect(groups.nth(1)).toBeVisible();
    await page.getByRole('textbox', { name: 'Search by name', exact: true }).fill('Choir');
    await expect(groups).toHaveText(['Choir']);
    await page.getByRole('button', { name: 'Add Group' }).click();
    await expect(page).toHaveURL(/modal:/);
  });
});
