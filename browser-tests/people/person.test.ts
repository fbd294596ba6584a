import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';
import { openDialog } from './open-dialog';

test('a person is corrected from the list, with the reasons of a refusal beside the form', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const taken = '29001010100011';
  await newPerson(ask, 'Zita', { SSN: taken });
  const own = await newPerson(ask, 'Zorah');

  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).fill('Zorah');
  const row = page.getByRole('row', { name: 'Zorah Whitfield' });
  await expect(row).toBeVisible();
  await page.evaluate((id) => (window as any).openUrlInModal(`/Core/Member/Edit/${id}`), own.Id);

  const person = page.getByRole('dialog');
  const save = person.getByRole('button', { name: 'Save' });
  await person.getByLabel('First Name').fill('Zoe');
  await person.getByLabel('National ID Number').fill('123');
  await save.click();
  await expect(person.getByText('National ID Number must be 14 digits.')).toBeVisible();
  await person.getByLabel('National ID Number').fill(taken);
  await save.click();
  await expect(person.locator('pn-model-error li')).toHaveCount(1);
  await expect(person.getByLabel('First Name')).toHaveValue('Zoe');

  await person.getByLabel('National ID Number').fill('');
  await save.click();
  await expect(person).toHaveCount(0);
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).fill('Whitfield');
  await expect(page.getByRole('row', { name: 'Zoe Whitfield' })).toBeVisible();
});

test('what was filled in outlives a lost connection; a field of the church comes and goes with the answer it hangs on', async ({ page, service }) => {
  const { Id } = await newPerson(await serviceClient(service), 'Zadok');
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  const pickUp = person.getByLabel('Pick-up Place');
  await person.getByLabel('Needs a lift').check();
  await pickUp.fill('King Street');
  await person.getByLabel('Comes alone').check();
  await expect(pickUp).toHaveCount(0);
  await person.getByLabel('Needs a lift').check();
  await expect(pickUp).toHaveValue('King Street');
  await person.getByLabel('Birthdate').fill('02/29/2004');
  await person.getByLabel('Job Title').fill('Bell ringer');

  await page.route('**/Core/Member/Update', (route) => route.abort());
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('alert').filter({ hasText: /./ }).first()).toBeVisible();
  await page.unroute('**/Core/Member/Update');
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  await expect(person.getByLabel('Birthdate')).toHaveValue('02/29/2004');
  await expect(person.getByLabel('Job Title')).toHaveValue('Bell ringer');
  await expect(pickUp).toHaveValue('King Street');
});
