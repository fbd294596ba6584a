import type { Page } from '@playwright/test';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });
const dialog = (page: Page) => page.getByRole('dialog').last();
const press = (page: Page, name: string) => dialog(page).getByRole('button', { name, exact: true }).click();

async function openForms(page: Page): Promise<void> {
  await signIn(page);
  await page.getByRole('link', { name: 'Forms', exact: true }).click();
  await expect(row(page, 'Visitor Card')).toBeVisible();
}

test('staff copy a form, and its link opens the copy with working conditions', async ({ page }) => {
  await openForms(page);
  await row(page, 'Visitor Card').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Copy Form' }).click();
  await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Easter Card');
  await pictures(page, 'form-builder');
  await press(page, 'Form Settings');
  await dialog(page).getByLabel('Customize thank you message').fill('See you <b>soon</b>');
  await press(page, 'Save');
  await expect(dialog(page).getByRole('textbox', { name: 'Form Name' })).toBeVisible();
  await press(page, 'Save');
  const link = await dialog(page).getByLabel('You can now start sharing').inputValue();

  await page.goto(new URL(link).pathname);
  await expect(page.getByRole('radio', { name: 'A friend' })).toBeVisible();
  await expect(page.getByText('Who invited you?')).toBeHidden();
  await page.getByRole('radio', { name: 'A friend' }).check();
  await expect(page.getByText('Who invited you?')).toBeVisible();
  await pictures(page, 'form-page');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('See you <b>soon</b>')).toBeVisible();
});

test('staff link a submission, update the profile, correct an answer and read the statistics', async ({ page }) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Visitor Card' }).click();
  await page.getByRole('button', { name: 'Link Submission' }).click();
  await page.getByRole('button', { name: 'Update Profile' }).click();
  await press(page, 'Update');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Update Profile' })).toBeHidden();
  await pictures(page, 'form-submissions');

  await row(page, 'Tobias Lindqvist').getByRole('button', { name: 'View Submission' }).click();
  await press(page, 'Next submission');
  await expect(dialog(page)).toContainText('For my mother');
  await press(page, 'Edit');
  await dialog(page).getByLabel('Who invited you?').fill('Ruth');
  await press(page, 'Save');
  await expect(dialog(page)).toContainText('Submission Details');
  await press(page, 'Close');

  await page.getByRole('button', { name: 'Statistics' }).click();
  await expect(dialog(page).getByText('Ruth', { exact: true })).toBeVisible();
  await expectAccessible(page);
});

test('staff create a form from nothing and go on editing it', async ({ page }) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Create Form' }).click();
  await press(page, 'Create');
  await expect(dialog(page).getByText('This field is required')).toBeVisible();
  await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Picnic');
  await press(page, 'Create');
  await expect(dialog(page).getByLabel('Embed')).toHaveValue(/forms\/.+\?isEmbed=true&bg=ffffff&p=15/);
  await press(page, 'Edit');
  await expect(dialog(page).getByRole('textbox', { name: 'Form Name' })).toHaveValue('Picnic');
  await press(page, 'Save');
  await expect(row(page, 'Picnic')).toContainText('Active');
});

test('staff search the answers and delete all that were found but one', async ({ page }) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Camp Registration' }).click();
  await page.getByRole('button', { name: 'Advanced Search' }).click();
  await page.getByLabel('Which allergies?').fill('peanut');
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(page.getByText('3 items')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('checkbox', { name: 'Select row' }).first().uncheck();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Delete Submissions' }).click();
  await expect(dialog(page)).toContainText('delete 2 submissions?');
  await press(page, 'Delete');
  await expect(page.getByRole('checkbox', { name: 'Select row' })).toHaveCount(1);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(row(page, 'Camp Registration').getByRole('button', { name: '12', exact: true })).toBeVisible();
});
