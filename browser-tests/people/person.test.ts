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
  await expect(person.locator('pn-model-error li')).toBeInViewport();
  await expect(person.getByLabel('First Name')).toHaveValue('Zoe');

  await person.getByLabel('National ID Number').fill('');
  await save.click();
  await expect(person).toHaveCount(0);
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).fill('Whitfield');
  await expect(page.getByRole('row', { name: 'Zoe Whitfield' })).toBeVisible();
});

test('what was filled in outlives a lost connection; a field of the church comes and goes with the answer it hangs on', async ({
  page,
  service,
}) => {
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
  await person.getByRole('combobox', { name: /^Grade/ }).click();
  await page.getByRole('option', { name: 'Graduated' }).click();
  await person.getByLabel('Graduation Year').fill('98');

  await page.route('**/Core/Member/Update*', (route) => route.abort());
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('alert').filter({ hasText: /./ }).first()).toBeVisible();
  await page.unroute('**/Core/Member/Update*');
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  await expect(person.getByLabel('Birthdate')).toHaveValue('02/29/2004');
  await expect(person.getByLabel('Job Title')).toHaveValue('Bell ringer');
  await expect(person.getByLabel('Graduation Year')).toHaveValue('1998');
  await expect(person.getByRole('combobox', { name: 'Marital Status' })).toHaveText('Unknown');
  await expect(pickUp).toHaveValue('King Street');
});

test('a wrong date is told when another field is pressed, and no longer once it is right', async ({ page, service }) => {
  const { Id } = await newPerson(await serviceClient(service), 'Zorah');
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  const message = person.getByText('This is no date.');
  const typeAndLeave = async (date: string) => {
    await person.getByLabel('Birthdate').fill('');
    await person.getByLabel('Birthdate').pressSequentially(date);
    await person.getByLabel('First Name').click({ delay: 50 });
  };
  await typeAndLeave('13/45/2015');
  await expect(message).toBeVisible();
  await typeAndLeave('05/13/2015');
  await expect(message).toHaveCount(0);
});

test('a list below a name that is still missing opens at the first press', async ({ page }) => {
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  await person.getByLabel('First Name').focus();
  await person.getByRole('combobox', { name: 'Groups' }).click({ delay: 50 });
  await expect(page.getByRole('option').first()).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(person.getByText('This field is required').first()).toBeVisible();
});

test('a person leaves the last group', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const [group] = await ask('Core/Member/ListGroups');
  const { Id } = await newPerson(ask, 'Zeke', { SelectedGroupsIds: [group.Key] });
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  await person.getByRole('combobox', { name: 'Groups' }).click();
  await page.getByRole('option', { name: group.Value }).click();
  await page.keyboard.press('Escape');
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect((await ask(`Core/Member/Edit?id=${Id}`)).Model.SelectedGroupsIds ?? []).toEqual([]);
});

test('what the church insists on is shown when it is missing, far down the form and behind the map', async ({
  page,
  service,
}) => {
  const { Id } = await newPerson(await serviceClient(service), 'Zeke');
  await signIn(page);
  await page.route(/GetUserStateVm/, async (route) => {
    const json = await (await route.fetch()).json();
    for (const field of json.ResultData.CurrentUserSettings.MemberFieldsConfigurations) {
      const { ColumnKeyString, FieldConfigurationDto } = field;
      field.IsMandatory = ['AreaName', 'ZipCode'].includes(ColumnKeyString) || FieldConfigurationDto.Alias === 'Allergies';
    }
    await route.fulfill({ json });
  });
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  const save = person.getByRole('button', { name: 'Save' });
  await save.click();
  await expect(person.getByLabel('Allergies')).toBeFocused();
  await person.getByLabel('Allergies').fill('None');
  await person.getByRole('tab', { name: 'Map' }).click();
  await save.click();
  await expect(person.getByRole('combobox', { name: 'City' })).toBeFocused();
  await person.getByRole('combobox', { name: 'City' }).fill('Alexandria');
  await save.click();
  await expect(person.getByLabel('Zip Code')).toBeFocused();
  await person.getByLabel('Zip Code').fill('22314');
  await save.click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a person is added once, although the answer was lost and Save was pressed again', async ({ page }) => {
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  await person.getByLabel('First Name').fill('Zebedee');
  await person.getByLabel(/(Second|Last) Name/).fill('Whitfield');

  await page.route(
    /Core\/Member\/Create/,
    async (route) => {
      expect((await (await route.fetch()).json()).Type).toBe('success');
      await route.abort();
    },
    { times: 1 },
  );
  const save = person.getByRole('button', { name: 'Save', exact: true });
  await Promise.all([page.waitForEvent('requestfailed', (request) => request.url().includes('Member/Create')), save.click()]);
  await save.click();
  await expect(person).toHaveCount(0);

  await page.getByRole('link', { name: 'People', exact: true }).first().click();
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).fill('Zebedee');
  await expect(page.getByRole('row', { name: 'Zebedee Whitfield' })).toHaveCount(1);
});
