import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';
import { dialog, press } from './steps';

test('staff keep a note on a person, jump to its writer and back, and archive the person', async ({ page, service }) => {
  await newPerson(await serviceClient(service), 'Zoe');
  await signIn(page);
  await page.getByRole('link', { name: 'People', exact: true }).click();
  await page.getByPlaceholder('Search by name, email or mobile').fill('Zoe Whitfield');
  await page.getByRole('row').getByText('Zoe Whitfield').first().click();
  const title = page.getByRole('heading', { name: 'Zoe Whitfield' });
  await expect(title).toBeVisible();

  await page.getByRole('tab', { name: 'Notes' }).click();
  await press(page, 'Add Note');
  await dialog(page).getByRole('textbox', { name: 'Note' }).fill('Sings <b>alto</b>');
  await dialog(page).getByRole('checkbox').check();
  await page.route(/AddMemberNote/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await press(page, 'Save');
  await expect(page.getByText('Not now')).toBeVisible();
  await expect(dialog(page).getByRole('textbox', { name: 'Note' })).toHaveValue('Sings <b>alto</b>');
  await press(page, 'Save');
  const note = page.locator('member-notes pn-card-layout');
  await expect(note).toContainText('Sings <b>alto</b>');
  await expect(note.getByRole('img', { name: 'Private note' })).toBeVisible();

  await note.locator('pn-person-link button').click();
  await expect(page.getByRole('img', { name: 'Has a staff account' })).toBeVisible();
  await page.goBack();
  await expect(title).toBeVisible();

  await press(page, 'Archive');
  await expect(dialog(page)).toContainText('archive this person?');
  await press(page, 'Archive');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('row').filter({ hasText: 'Zoe Whitfield' })).toHaveCount(0);
});

test('a group is added, refused under a name that exists, and edited', async ({ page }) => {
  await signIn(page);
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await page.getByRole('button', { name: 'Add Group' }).first().click();
  const name = dialog(page).getByRole('textbox', { name: 'Group Name' });
  await name.fill('Choir');
  await press(page, 'Save');
  await expect(dialog(page).getByText('A group with this name already exists.')).toBeVisible();
  await name.fill('Bell Ringers');
  await press(page, 'Save');

  const row = page.getByRole('row').filter({ hasText: 'Bell Ringers' });
  await row.getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  await expect(name).toHaveValue('Bell Ringers');
  await dialog(page).getByRole('textbox', { name: 'Description' }).fill('Tuesdays in the tower');
  await press(page, 'Save');
  await expect(row).toContainText('Tuesdays in the tower');
});
