import { serviceClient } from '../harness/client';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { confirm, fromRowMenu, totalOf } from './steps';

test('a new default fund takes over the gifts of a deleted one', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Funds');
  await page.getByRole('button', { name: 'Missions', exact: true }).click();
  await expect(totalOf(page)).toContainText('$');
  const given = await totalOf(page).innerText();
  await page.goBack();
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await page.getByRole('switch', { name: 'Is Default Fund' }).click();
  await page.getByLabel('Fund Name').fill('Outreach');
  await expectAccessible(page);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('row', { name: '(Default)' })).toContainText('Outreach');
  await expect(page.getByRole('dialog')).toBeHidden();
  await pictures(page, 'funds');
  // The chart's figures are a table, too.
  const rows = page.locator('pn-table').getByRole('row');
  const search = page.getByPlaceholder('Search by name', { exact: true });
  await search.fill('Missions');
  await expect(rows).toHaveCount(2);
  await fromRowMenu(page, rows.last(), 'Delete');
  await confirm(page, 'Delete');
  await search.fill('');
  await expect(rows.filter({ hasText: 'General Fund' })).toBeVisible();
  await expect(rows.filter({ hasText: 'Missions' })).toBeHidden();
  await page.getByRole('button', { name: 'Outreach', exact: true }).click();
  await expect(totalOf(page)).toHaveText(given);
});

test('a method is renamed and deleted; a batch is renamed and emptied of what was asked about', async ({ page, service }) => {
  await signIn(page, 'administrator', '/Core/Contributions/PaymentMethods');
  await fromRowMenu(page, page.getByRole('row', { name: 'Bank Transfer' }), 'Edit');
  await expect(page.getByLabel('Method Name')).toHaveValue('Bank Transfer');
  await page.getByLabel('Method Name').fill('Wire');
  await confirm(page, 'Save');
  await fromRowMenu(page, page.getByRole('row', { name: 'Wire' }), 'Delete');
  await pictures(page, 'methods');
  await confirm(page, 'Delete');
  await expect(page.getByRole('row', { name: 'Wire' })).toBeHidden();

  await page.goto('/Core/Contributions/Batches');
  await fromRowMenu(page, page.getByRole('row', { name: 'Sunday Offering' }).first(), 'Edit');
  await expect(page.getByLabel('Batch Name')).toHaveValue('Sunday Offering');
  await page.getByLabel('Batch Name').fill('Pentecost');
  await confirm(page, 'Save');
  const batch = page.getByRole('row', { name: 'Pentecost' });
  await pictures(page, 'batches');

  const ask = await serviceClient(service);
  const { Data } = await ask('Core/Contribution/ListBatches?SearchText=Pentecost');
  const { Model } = await ask('Core/Contribution/InitContribution');
  const [fund] = Model.ContributionFunds;
  const late = { ...Model, BatchId: Data[0].Model.Id, IsAnonymous: true, ContributionFunds: [{ ...fund, Amount: 5 }] };
  await ask('Core/Contribution/SaveContribution', late);
  const { ContributionsCount: count, ContributionsSummary: sum } = Data[0];
  await fromRowMenu(page, batch, 'Delete all contributions');
  await expect(page.getByRole('dialog')).toContainText(`Contributions: ${count}`);
  await expect(page.getByRole('dialog')).toContainText(sum.TotalAmount);
  await confirm(page, 'Delete');
  await expect(page.getByText('The list has changed, so nothing was done.')).toBeVisible();
  await expect(batch).toContainText(`${count + 1}`);
  await fromRowMenu(page, batch, 'Delete all contributions');
  await expect(page.getByRole('dialog')).toContainText(`Contributions: ${count + 1}`);
  await confirm(page, 'Delete');
  await expect(batch).toContainText('$0.00');
});

test('a fund and a batch that are renamed keep what a colleague has changed in them meanwhile', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const [fund] = (await ask('Core/Contribution/ListFunds', { SearchText: 'Missions' })).Data;
  await signIn(page, 'administrator', '/Core/Contributions/Funds');
  await fromRowMenu(page, page.getByRole('row', { name: 'Missions' }), 'Edit');
  await expect(page.getByLabel('Fund Name')).toHaveValue('Missions');
  const stored = () => ask(`Core/Contribution/EditFund?fundId=${fund.Id}`);
  await ask('Core/Contribution/SaveFund', { ...(await stored()), Number: '888' });
  await page.getByLabel('Fund Name').fill('Far Missions');
  await confirm(page, 'Save');
  await expect(page.getByRole('row', { name: 'Far Missions 888' })).toBeVisible();
  expect(await stored()).toMatchObject({ Name: 'Far Missions', Number: '888' });

  const [{ Model: batch }] = (await ask('Core/Contribution/ListBatches?SearchText=Sunday')).Data;
  const storedBatch = async () => (await ask(`Core/Contribution/EditBatch?batchId=${batch.Id}`)).Model;
  await page.goto('/Core/Contributions/Batches');
  await fromRowMenu(page, page.getByRole('row', { name: batch.Name }).first(), 'Edit');
  await expect(page.getByLabel('Batch Name')).toHaveValue(batch.Name);
  await ask('Core/Contribution/SaveBatch?batchNeedToCloseId=0', { ...(await storedBatch()), Date: '2026-05-03' });
  await page.getByLabel('Batch Name').fill('Ascension');
  await confirm(page, 'Save');
  await expect(page.getByRole('row', { name: 'Ascension' })).toBeVisible();
  expect(await storedBatch()).toMatchObject({ Name: 'Ascension', Date: expect.stringContaining('2026-05-03') });
});
