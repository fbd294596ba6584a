import { serviceClient } from '../harness/client';
import { dialog, press } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

test('a search for people is put together, saved and cleared; taken up again it stands in its panels', async ({ page }) => {
  const panel = (name: string) => page.getByRole('button', { name, exact: true });
  const ageFrom = page.getByRole('spinbutton', { name: 'From' });
  const saved = page.getByRole('combobox', { name: 'Saved searches' });
  const count = page.getByText(/\d+ items/);

  await signIn(page);
  await page.getByRole('link', { name: 'People', exact: true }).click();
  await expect(count).toContainText('of 300');
  await page.getByRole('button', { name: 'Advanced Search' }).click();

  await panel('Gender').click();
  await page.getByRole('checkbox', { name: 'Male', exact: true }).uncheck();
  await page.getByRole('checkbox', { name: 'Unknown' }).uncheck();
  await expect(page.getByRole('checkbox', { name: 'Female' })).toBeDisabled();
  await panel('Birthdate / Age').click();
  await page.getByRole('radio', { name: 'Years' }).click();
  await ageFrom.fill('old');
  await panel('Birthdate / Age').click();
  await expect(ageFrom).toBeHidden();
  // What can't be read there now keeps nobody from searching.
  await press(page, 'Apply');
  await expect(count).not.toContainText('of 300');
  await panel('Birthdate / Age').click();
  await ageFrom.fill('70');
  await ageFrom.press('Enter');
  await expect(count).toHaveText(/^\s*\d\d? items/);
  const found = (await count.textContent())!;

  await page.getByRole('button', { name: 'Save search' }).click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Name' }).fill('Older women');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Clear', exact: true }).click();
  await expect(count).toContainText('of 300');
  await expect(ageFrom).toBeHidden();

  await saved.click();
  await page.getByRole('option', { name: 'Older women' }).click();
  await expect(count).toHaveText(found);
  await expect(ageFrom).toHaveValue('70');
  await expect(page.getByRole('checkbox', { name: 'Male', exact: true })).not.toBeChecked();

  // What was asked for on an upright tablet is in sight once it is turned.
  await page.getByRole('button', { name: 'Advanced Search' }).click();
  await expect(count).toContainText('of 300');
  await page.setViewportSize({ width: 820, height: 1180 });
  await page.getByRole('button', { name: 'Filter' }).click();
  await saved.click();
  await page.getByRole('option', { name: 'Older women' }).click();
  await expect(count).toHaveText(found);
  await page.setViewportSize({ width: 1180, height: 820 });
  await expect(ageFrom).toHaveValue('70');
});

test('a search for a field that was deleted says so, and finds nobody until that is taken out', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const Parameters = { IsAdvancedSearch: true, CustomFieldLists: [{ ChurchServiceMemberFieldId: 999, Value: [2] }] };
  await ask('Core/Report/Create', { Name: 'Needs a lift', Parameters });
  const count = page.getByText(/\d+ items/);
  const notice = page.getByRole('status').filter({ hasText: 'was deleted' });
  const choose = async () => {
    await page.getByRole('combobox', { name: 'Saved searches' }).click();
    await page.getByRole('option', { name: 'Needs a lift' }).click();
    await expect(notice).toBeVisible();
    await expect(page.getByText('No data found')).toBeVisible();
  };

  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('button', { name: 'Advanced Search' }).click();
  await choose();
  await expectAccessible(page);
  await pictures(page, 'lost-criterion');
  await press(notice, 'Remove');
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(count).toContainText('of 300');
  await expect(notice).toBeHidden();

  await page.setViewportSize({ width: 390, height: 800 });
  await page.reload();
  await page.getByRole('button', { name: 'Filter' }).click();
  await choose();
  await press(dialog(page), 'Remove');
  await press(dialog(page), 'Apply');
  await expect(page.getByText('No data found')).toBeHidden();
});
