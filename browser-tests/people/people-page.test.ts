import type { Page, Request } from '@playwright/test';
import { expect, signIn, test } from '../harness/test';

const openPeople = (page: Page) => signIn(page, 'administrator', '/Core/Member/Index');
const row = (page: Page, name: string) => page.getByRole('row', { name });
const count = (page: Page) => page.locator('pn-content-title small');
const shownCount = async (page: Page) => Number((await count(page).innerText()).match(/\d+/)![0]);
const pager = (page: Page) => page.locator('pn-table-pager');

/** The list's requests from now on, by what they ask for. */
function listRequests(page: Page): { OperationType: number; [field: string]: unknown }[] {
  const sent: { OperationType: number }[] = [];
  page.on('request', (request: Request) => request.url().includes('ListMembers') && sent.push(request.postDataJSON()));
  return sent;
}

async function chooseAction(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name, exact: true }).click();
}

test('staff add a person, who is in the list and in the count at once', async ({ page }) => {
  await openPeople(page);
  const before = await shownCount(page);
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Add New Person' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('First Name').fill('Aaa');
  await dialog.getByLabel('Last Name').fill('Newcomer');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(row(page, 'Aaa Newcomer')).toBeVisible();
  await expect(count(page)).toContainText(`${before + 1}`);
});

test('everybody but three is archived; then two people are deleted, after a question that names the number', async ({ page }) => {
  await openPeople(page);
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  const people = page.getByRole('checkbox', { name: 'Select row' });
  for (const at of [0, 1, 2]) await people.nth(at).uncheck();
  const total = await shownCount(page);
  await pager(page).getByRole('button', { name: 'Page 2' }).click();
  await expect(people.first()).toBeChecked();
  await expect(page.getByRole('status').filter({ hasText: `${total - 3} SELECTED NAME` })).toBeVisible();

  const sent = listRequests(page);
  await chooseAction(page, 'Archive');
  await expect(page.getByRole('dialog')).toContainText(`archive ${total - 3} people`);
  await page.getByRole('dialog').getByRole('button', { name: 'Archive' }).click();
  await expect(pager(page)).toContainText('3 items');
  await expect(count(page)).toContainText('3');
  expect(sent[0]).toMatchObject({ OperationType: 13, SelectAll: false });
  expect(sent[0]['SelectedOrExcludedIds']).toHaveLength(total - 3);

  for (const at of [0, 1]) await people.nth(at).check();
  await chooseAction(page, 'Delete People');
  await expect(page.getByRole('dialog')).toContainText('delete 2 people');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(people).toHaveCount(1);
  await expect(count(page)).toContainText('1');
});

test('a question about everybody of a ministry ends when the history leads to the church', async ({ page }) => {
  await openPeople(page);
  await expect(pager(page)).toContainText('of 300');
  const ofChurch = await page.evaluate(() => history.length);
  await page.getByRole('button', { name: 'Grace Church' }).click();
  await page.getByRole('link', { name: 'Youth Ministry' }).click();
  await expect(page.getByRole('button', { name: 'Youth Ministry' })).toBeVisible();
  await page.waitForURL(/Dashboard/);
  await page.getByRole('link', { name: 'People', exact: true }).click();
  await expect(pager(page)).toContainText('items');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await chooseAction(page, 'Archive');
  await expect(page.getByRole('dialog')).toBeVisible();

  await page.evaluate((at) => history.go(at - history.length), ofChurch);
  await expect(pager(page)).toContainText('of 300');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test.describe('in a large church', () => {
  test.use({ people: 600 });

  test('of everybody but one only 500 are deleted at once, as the question says', async ({ page }) => {
    await openPeople(page);
    await expect(pager(page)).toContainText('of 600');
    await page.getByRole('checkbox', { name: 'Select all' }).check();
    const first = page.getByRole('row').nth(1);
    await first.getByRole('checkbox').uncheck();
    const spared = await first.innerText();
    await pager(page).getByRole('button', { name: 'Page 2' }).click();
    await expect(first.getByRole('checkbox')).toBeChecked();

    await chooseAction(page, 'Delete People');
    await expect(page.getByRole('dialog')).toContainText('Only 500 record is allowed to be deleted at once!');
    await expect(page.getByRole('dialog')).toContainText('delete 500/599 people');
    await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
    await expect(pager(page)).toContainText('of 100');
    await expect(count(page)).toContainText('100');
    await expect(first).toHaveText(spared, { useInnerText: true });
  });
});

test('a search finds people as they are typed in, without a request', async ({ page }) => {
  await openPeople(page);
  await expect(pager(page)).toContainText('items');
  const sent = listRequests(page);
  const search = page.getByRole('textbox', { name: 'Search by name, email or mobile' });
  await search.pressSequentially('fisher');
  await expect(row(page, 'Abigail Fisher')).toBeVisible();
  await expect(row(page, 'Aaron Bennett')).toHaveCount(0);
  await search.fill('');
  await expect(row(page, 'Aaron Bennett').first()).toBeVisible();
  expect(sent).toEqual([]);
});

test('criteria are saved under a name, chosen and deleted', async ({ page }) => {
  await openPeople(page);
  await page.getByRole('button', { name: 'Advanced Search' }).click();
  const panel = page.getByRole('complementary', { name: 'Advanced Search' });
  await panel.getByRole('button', { name: 'Photo' }).click();
  await panel.getByRole('region', { name: 'Photo' }).getByRole('combobox').click();
  await page.getByRole('option', { name: "Doesn't Have Photo" }).click();
  await panel.getByRole('button', { name: 'Apply' }).click();
  await expect(row(page, 'Aaron Bennett')).toHaveCount(0);
  const found = await pager(page).innerText();

  await panel.getByRole('button', { name: 'Save search' }).click();
  await page.getByRole('dialog').getByLabel('Name').fill(' Without photo ');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await panel.getByRole('button', { name: 'Clear' }).click();
  await expect(row(page, 'Aaron Bennett').first()).toBeVisible();

  await panel.getByRole('combobox', { name: 'Saved searches' }).click();
  await page.getByRole('option', { name: 'Without photo' }).click();
  await expect(pager(page)).toHaveText(found, { useInnerText: true });
  await panel.getByRole('combobox', { name: 'Saved searches' }).click();
  await page.getByRole('option', { name: 'Use Saved Filter' }).click();
  await expect(row(page, 'Aaron Bennett').first()).toBeVisible();
  await panel.getByRole('button', { name: 'Manage saved searches' }).click();
  await page.getByRole('button', { name: 'Delete: Without photo' }).click();
  await page.getByRole('dialog').last().getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Delete: Without photo' })).toHaveCount(0);
});
