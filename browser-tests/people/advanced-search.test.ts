import { expect, signIn, test } from '../harness/test';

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
});
