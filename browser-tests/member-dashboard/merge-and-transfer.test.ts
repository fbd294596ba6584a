import { newPerson, serviceClient } from '../harness/client';
import { button, dialog, pressInDialog, read } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';
import { select } from './steps';

test('staff find a double entry, choose whom to keep, and merge another one by hand', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const kept = await newPerson(ask, 'Zoe', { Mobile: '5715550188' });
  await newPerson(ask, 'Zoe', { Email: 'zoe@example.org' });
  await newPerson(ask, 'Zoe');
  await newPerson(ask, 'Yara');
  await signIn(page, 'administrator', '/Core/Member/Merge');
  await page.getByRole('button', { name: 'Start Searching For Duplicate People' }).click();
  const merge = page.getByRole('button', { name: 'Merge Duplicates' });
  const group = page.getByRole('group', { name: 'Zoe Whitfield' });
  // The list is drawn as it is scrolled.
  await expect(async () => {
    await page.locator('pn-duplicate-groups .group').last().scrollIntoViewIfNeeded();
    await expect(group).toBeVisible({ timeout: 200 });
  }).toPass({ intervals: [0] });
  await group.getByRole('radio', { name: '5715550188' }).check();
  await expect(merge).toBeDisabled();
  await group.getByRole('checkbox').check();

  // Somebody is corrected on the way, which leaves the choices alone.
  await group.getByRole('button', { name: 'Last updated' }).first().click();
  await pressInDialog(page, 'Edit');
  await dialog(page).getByLabel('Home Phone').fill('5715550199');
  await read(page);
  await pressInDialog(page, 'Save');
  await expect(button(dialog(page), 'Edit')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(dialog(page)).toHaveCount(0);
  await expect(group.getByRole('radio', { name: '5715550188' })).toBeChecked();
  await merge.click();
  await expect(dialog(page)).toContainText('merge and delete 2 people?');
  await pressInDialog(page, 'Merge');
  await expect(dialog(page)).toContainText('2 people have been merged successfully');
  await pressInDialog(page, 'Close');
  expect((await ask(`Core/Member/Edit?id=${kept.Id}`)).Model.Email).toBe('zoe@example.org');

  await page.getByRole('button', { name: 'Start Merge Individual People' }).click();
  for (const [box, name] of [
    ['first', 'Yara Whitfield'],
    ['second', 'Zoe Whitfield'],
  ]) {
    await page.getByRole('combobox', { name: `Select ${box} person name` }).fill(name);
    await page.getByRole('option', { name }).click();
  }
  await merge.click();
  await pressInDialog(page, 'Merge two people into one person again');
  await expect(page.getByRole('combobox', { name: 'Select first person name' })).toHaveValue('');
  expect((await ask('Core/Member/ListLightMembers?text=Yara Whitfield')) ?? []).toEqual([]);
});

test('a rule is added, its reverse refused, and a failed run is no last run', async ({ page, context, service }) => {
  const [church] = (await (await serviceClient(service))('Core/TransferPeople/InitTransferPeopleSetup')).MinistriesWithGroups;
  await signIn(page, 'administrator', '/Core/Member/transfer');
  await expect(page.getByText('No transfers added yet!')).toBeVisible();
  async function addRule(from: string, to: string): Promise<void> {
    for (const [name, group] of [
      ['Source', from],
      ['Destination', to],
    ]) {
      await select(page.getByRole('form', { name }), 'Ministry', church.Name);
      await select(page.getByRole('form', { name }), 'Group', group);
    }
    await page.getByRole('button', { name: 'Add Transfer' }).click();
  }
  const details = page.locator('pn-transfer-group-details');
  await addRule('Choir', 'Seniors');
  await expect(details).toContainText('Choir');
  await addRule('Seniors', 'Choir');
  await expect(page.getByText('A reverse transfer already exists.')).toBeVisible();

  async function run(outcome: string): Promise<void> {
    await details.getByRole('button', { name: 'Run Now' }).click();
    await pressInDialog(page, 'Run Now');
    await expect(page.getByText(outcome).last()).toBeVisible();
    await expect(details.getByRole('button', { name: 'Run Now' })).toBeEnabled();
  }
  await context.route(/RunTransfer/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await run('Not now');
  await expect(details).not.toContainText('Last run');

  // A colleague, who was asked at the same time, is faster.
  await details.getByRole('button', { name: 'Run Now' }).click();
  await expect(dialog(page)).not.toContainText('Last run');
  await (
    await serviceClient(service)
  )('Core/TransferPeople/RunTransferPeopleSetup', null);
  await pressInDialog(page, 'Run Now');
  await expect(dialog(page)).toContainText('Last run');
  await pressInDialog(page, 'Cancel');
  await run('People moved:');
  await expect(details).toContainText('Last run by');

  const ids = Object.fromEntries(church.Groups.map(({ Key, Value }: { Key: number; Value: string }) => [Value, Key]));
  const summer = { FromGroupId: ids['Bible Study'], ToGroupId: ids['Welcome Team'] };
  await (
    await serviceClient(service)
  )('Core/TransferPeople/AddTransferPeopleSetupGroup', summer);
  await run('The list has changed, so nothing was done.');
  await expect(details).toContainText('Bible Study');
  await run('People moved:');
});
