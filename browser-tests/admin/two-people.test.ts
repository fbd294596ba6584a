import { serviceClient } from '../harness/client';
import { pressLast } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';
import { churchInMenu, open } from './steps';

test.use({ sparse: true });

test("a church's corrected zip code leaves what a colleague has written to the record meanwhile", async ({ page, service }) => {
  await signIn(page);
  await open(page, '/Core/Dashboard(modal:Services)');
  await page.getByRole('dialog').getByRole('button', { name: 'Diocese of Riverside' }).click();
  await expect(churchInMenu(page)).toHaveText('Diocese of Riverside');
  await expect(page).not.toHaveURL(/modal/);
  await open(page, '/Core/Churches');
  const diocese = new URL(page.url()).pathname.split('/')[1];
  const ask = await serviceClient(service);
  const { Data } = await ask(`${diocese}/Account/GetDioceseChurchServices`);
  const { ChurchServiceIdScrambled: id } = Data.find((one: any) => one.ChurchServiceName === 'St. Mary');
  const stored = async () => (await ask(`${diocese}/Account/EditChurch/${id}`)).Model;
  const write = async (change: object) => ask(`${diocese}/Account/AddUpdateSubChurch`, { ...(await stored()), ...change });

  await page.getByRole('row', { name: 'St. Mary' }).getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  const zip = page.getByRole('dialog').getByLabel(/Zip|Postal/);
  await expect(zip).toBeVisible();
  const news = { AddressLine: '7 Mill Lane', EmailReplyTo: 'office@stmary.example', EmailSenderName: 'St. Mary Office' };
  await write(news);
  await zip.fill('22044');
  await pressLast(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await stored()).toMatchObject({ ...news, ZipCode: '22044' });

  await open(page, '/Core/Dashboard(modal:Services)');
  await page.getByRole('dialog').getByRole('button', { name: 'St. Mary' }).click();
  await expect(churchInMenu(page)).toHaveText('St. Mary');
  await expect(page).not.toHaveURL(/modal/);
  await open(page, '/Core/ChurchSettings');
  const sender = page.getByLabel('Sender Name');
  await sender.fill('St. Mary');
  await Promise.all([page.waitForResponse(/AddUpdateSubChurch/), pressLast(page, 'Save Settings')]);
  await write({ EmailSenderName: 'The Parish' });
  await page.getByLabel('Reply To Email').fill('parish@stmary.example');
  await Promise.all([page.waitForResponse(/AddUpdateSubChurch/), pressLast(page, 'Save Settings')]);
  expect(await stored()).toMatchObject({ EmailSenderName: 'The Parish', EmailReplyTo: 'parish@stmary.example' });
});

test('a switch that hangs on another stays locked after a save', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const settings = await ask('Core/Settings/GetChurchServiceSetting');
  const isParent = ({ ConstructSlug }: any) => ConstructSlug === 'scheduleDates';
  const ChurchServiceFeatures = settings.ChurchServiceFeatures.map((one: any) => (isParent(one) ? { ...one, Status: 2 } : one));
  await ask('Core/Settings/Update', { ...settings, ChurchServiceFeatures });
  await signIn(page, 'administrator', '/Core/Settings');
  const calendar = page.getByRole('switch', { name: 'Calendar' });
  await expect(calendar).toBeDisabled();
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('Grace Chapel');
  await pressLast(page, 'Save Settings');
  await expect(churchInMenu(page)).toHaveText('Grace Chapel');
  await expect(calendar).toBeDisabled();
});
