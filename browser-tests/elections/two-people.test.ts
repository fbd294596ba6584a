import { serviceClient } from '../harness/client';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';
import { open } from './steps';

// Days come with a time.
test.use({ sparse: true });

test('an election that is renamed keeps the day that a colleague has moved meanwhile', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const [{ Id, Name }] = await ask('Core/Election/ListElections');
  const stored = async () => (await ask(`Core/Election/GetElectionSettings?id=${Id}`)).Model;
  await signIn(page);
  await open(page, '/list-elections');
  await page.getByRole('row', { name: Name }).getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  const name = page.getByLabel('Election Name');
  await expect(name).toHaveValue(Name);
  await ask('Core/Election/SaveElection', { ...(await stored()), ResultDate: '2026-07-20' });
  await name.fill('Deacons');
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  expect(await stored()).toMatchObject({ Name: 'Deacons', ResultDate: expect.stringContaining('2026-07-20') });
});
