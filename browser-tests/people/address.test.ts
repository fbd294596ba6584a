import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';
import { openDialog } from './open-dialog';

test('an address moves to another country, gets its place on the map, and loses it with the next street', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const { Id } = await newPerson(ask, 'Zara');
  const stored = async () => (await ask(`Core/Member/Edit?id=${Id}`)).Model.Address.Model;

  await signIn(page);
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  const field = (label: string) => person.getByRole('combobox', { name: new RegExp(`${label}$`) });
  const choose = async (label: string, name: string) => {
    await field(label).click();
    await page.getByRole('option', { name, exact: true }).click();
  };
  await person.getByLabel('Address Line', { exact: true }).fill('1 Mill Lane');
  await choose('Country', 'Canada');
  await expect(field('State')).toContainText('Alberta');
  await choose('State', 'Ontario');
  await expect(field('City')).toHaveValue('');
  await field('City').fill('Little Current');

  await person.getByRole('tab', { name: 'Map' }).click();
  await person.getByRole('button', { name: 'Edit Map Location' }).click();
  const map = page.getByRole('dialog', { name: 'Edit Map Location' });
  await map.getByRole('combobox').fill('Cameron Street');
  await page.getByRole('option').first().click();
  await map.getByRole('button', { name: 'Update' }).click();
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const moved = await stored();
  expect(moved).toMatchObject({ AreaName: 'Little Current', Latitude: expect.any(Number), Longitude: expect.any(Number) });
  expect(moved.GeoFormattedAddress).toContain('Cameron');

  await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  await person.getByLabel('Address Line 2').fill('Behind the mill');
  await person.getByLabel('Address Line', { exact: true }).fill('2 Harbour Road');
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await stored()).toMatchObject({ AddressLine: '2 Harbour Road', AreaName: 'Little Current', Latitude: null });
});
