import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import {
  choose,
  closeDialog,
  confirm,
  exportedRows,
  fillIn,
  fromMenu,
  openReport,
  pressFilter,
  rowsOf,
  serviceOf,
} from './steps';

test('birthdays open on this month, are found by day across New Year, and exactly these people are archived', async ({
  page,
}) => {
  await signIn(page);
  await openReport(page, 'Birthdays');
  await expect(page.getByRole('combobox', { name: 'Month' })).toHaveText('June');
  await expect(rowsOf(page).first()).toContainText(/06\/\d\d\/\d{4}/);
  await expectAccessible(page);

  // Whoever is corrected far down the list stays in sight, and a filter that is only begun doesn't count.
  await fillIn(page.getByLabel('Age from'), '60');
  const [name] = (await rowsOf(page).last().innerText()).trim().split('\n');
  const row = rowsOf(page).filter({ hasText: name });
  await fromMenu(row, 'Edit');
  await page.getByRole('dialog').getByLabel('Mobile Phone').fill('571 555 0142');
  const reloaded = page.waitForResponse(/ListMemberBirthday/);
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await reloaded;
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(row).toContainText('0142');
  await expect(row).toBeInViewport();
  await fillIn(page.getByLabel('Age from'), '');

  await choose(page, 'Period', 'By Day');
  const [from, to] = ['From', 'To'].map((name) => page.getByRole('textbox', { name: new RegExp(`^${name}`) }));
  await fillIn(from, '20 June');
  await expect(to).toHaveValue('20 June');
  await fillIn(from, '01 December');
  await fillIn(to, '31 January');
  await expect(from).toHaveValue('01 December');
  const answered = page.waitForResponse(/ListMemberBirthday/);
  await pressFilter(page);
  const { Total, Data } = (await (await answered).json()).ResultData;
  expect([Data[0], Data.at(-1)].map(({ Birthdate }) => Birthdate.slice(5, 7))).toEqual(['12', '01']);
  await expect(rowsOf(page).first()).toContainText(Data[0].FullName);
  await pictures(page, 'birthdays-by-day');

  // What wasn't applied doesn't count.
  await choose(page, 'Period', 'By Month');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Archive' }).click();
  await confirm(page, `archive ${Total} people`, 'Archive');
  await expect(page.getByText(`People archived: ${Total}.`)).toBeVisible();
  await expect(page.getByText('NO DATA FOUND')).toBeVisible();

  await page.goto(`${page.url()}?date=2026-03-05`);
  await expect(to).toHaveValue('05 March');
  await openReport(page, 'Wedding Anniversaries');
  await expect(page.getByRole('columnheader', { name: 'Anniversary' })).toBeVisible();
  await expect(page.getByLabel('Age from')).toHaveCount(0);
});

test('people are counted by ministry and by city, and a city leads to its people', async ({ page }) => {
  await signIn(page);
  await openReport(page, 'People Count');
  await expect(rowsOf(page)).toHaveText([/Grace Church/, /Youth Ministry/]);
  await page.getByRole('button', { name: 'Families' }).click();
  await expect(rowsOf(page).first()).toContainText('Youth Ministry');
  expect((await exportedRows(page)).map(([name]) => name)).toEqual(['Youth Ministry', 'Grace Church']);
  await expectAccessible(page);

  await openReport(page, 'Geographical Distribution');
  const count = await rowsOf(page).filter({ hasText: 'Fairfax' }).getByRole('cell').nth(1).innerText();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Fairfax' }).click();
  await expect(page).toHaveURL(/Core\/Member.*aId=\d+/);
  await expect(rowsOf(page)).toHaveCount(Number(count));
});

test('a family is found, followed up, put into a group and archived as a whole', async ({ page }) => {
  const { Data: families } = await (await serviceOf(page)).post('Core/Report/ListFamilies', { PageSize: 1000 });
  const large = families.find((one: { FamilyMembersList: [] }) => one.FamilyMembersList.length > 4);
  const size = large.FamilyMembersList.length + 1;
  await signIn(page);
  await openReport(page, 'Families');
  await expect(rowsOf(page)).toHaveCount(20);
  await expectAccessible(page);

  const covered = (cards: Element[]) => cards.filter((card) => card.scrollWidth > card.clientWidth).length;
  expect(await page.locator('pn-family-member').evaluateAll(covered)).toBe(0);
  await pictures(page, 'families');
  const asked = page.waitForRequest((request) => /"AgeTo":3,.*"AreaId":\d+/.test(request.postData() ?? ''));
  await fillIn(page.getByLabel('Age to'), '3');
  await choose(page, 'City', 'Norfolk');
  await asked;
  await expect(page.getByText('NO DATA FOUND')).toBeVisible();
  await pictures(page, 'families-none');
  expect(await exportedRows(page)).toEqual([]);

  await page.reload();
  const { MemberName } = large.PrimaryMemberViewModel;
  await page.getByPlaceholder('Family Member Name').fill(MemberName);
  await expect(rowsOf(page)).not.toHaveCount(20);
  const row = rowsOf(page)
    .filter({ hasText: MemberName })
    .filter({ hasText: `+${size - 5}` });
  await expect(row.locator('pn-family-member')).toHaveCount(5);
  await expect(row.getByRole('button', { name: `More actions: ${MemberName}` })).toBeVisible();

  await fromMenu(row, 'Add Follow Up');
  await expect(page.getByRole('dialog')).toContainText(large.FamilyMembersList[0].MemberName);
  await closeDialog(page);
  await fromMenu(row, 'Add to Ministry');
  await expect(page.getByRole('dialog')).toContainText(String(size));
  await closeDialog(page);
  await fromMenu(row, 'Add to Groups');
  await page.getByRole('dialog').getByRole('combobox').click();
  await page.getByRole('option', { name: 'Welcome Team' }).click();
  await page.keyboard.press('Escape');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^(Save|Add)/ })
    .click();
  await expect(page.getByText(`People changed: ${size}.`)).toBeVisible();

  await fromMenu(row, 'Archive');
  await confirm(page, `archive ${size} people`, 'Archive');
  await expect(row).toHaveCount(0);
});

test('all households come at once, are paged by twenty, exported and shown on the map', async ({ page }) => {
  await signIn(page);
  const answered = page.waitForResponse(/ListHouseHolds/);
  await openReport(page, 'Households');
  const { Total, Data } = (await (await answered).json()).ResultData;
  await expect(page.getByRole('columnheader').last()).toHaveText('City/ State/ Zip Code');
  await expect(rowsOf(page)).toHaveCount(20);
  // Twenty on paper are not taken for all.
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByText(`1 - 20 of ${Total} items`)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Next page' })).toBeHidden();
  await page.emulateMedia({ media: null });
  const margin = { top: '1cm', right: '1cm', bottom: '1cm', left: '1cm' };
  const sheets = (await page.pdf({ format: 'A4', margin })).toString('latin1').match(/\/Type\s*\/Page\b/g);
  expect(sheets).toHaveLength(1);
  await page.getByRole('button', { name: 'Next page' }).click();
  await expect(rowsOf(page).first()).toContainText(Data[20].Name);
  await expectAccessible(page);
  expect(await exportedRows(page)).toHaveLength(Total);
  await page.getByRole('button', { name: 'Map People' }).click();
  await expect(page.getByRole('dialog').locator('.leaflet-marker-icon').first()).toBeAttached();
});

test('three people are archived in the list and restored in the report', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  const names: string[] = [];
  for (const at of [1, 2, 3]) {
    names.push(await rowsOf(page).nth(at).locator('.name').innerText());
    await rowsOf(page).nth(at).getByRole('checkbox').check();
  }
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Archive' }).click();
  await confirm(page, 'archive 3 people', 'Archive');
  await expect(page.getByText('People archived: 3.')).toBeVisible();

  await openReport(page, 'Archived People');
  await expect(rowsOf(page)).toHaveCount(6);
  await expectAccessible(page);
  await rowsOf(page).first().getByRole('link').click();
  await expect(page.getByRole('dialog')).toContainText('admin@demo.church');
  await closeDialog(page);

  await fromMenu(rowsOf(page).first(), 'Restore');
  await confirm(page, 'restore this person', 'Restore');
  await expect(rowsOf(page)).toHaveCount(5);
  for (const at of [0, 1]) await rowsOf(page).nth(at).getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Restore' }).click();
  await confirm(page, 'restore 2 people', 'Restore');
  await expect(rowsOf(page)).toHaveCount(3);
  await page.getByPlaceholder('Search by name, mobile').fill('upjohn');
  await expect(rowsOf(page)).toHaveCount(2);

  await page.goto('/Core/Member/Index');
  for (const name of names) await expect(rowsOf(page).filter({ hasText: name }).first()).toBeVisible();
});

test('one deleted person is restored, and then all of a filter but two', async ({ page }) => {
  const service = await serviceOf(page);
  const { Data: children } = await service.post('Core/Member/ListMembers', { IsAdvancedSearch: true, AgeTo: 24 });
  const SelectedOrExcludedIds = children.slice(0, 25).map(({ Id }: { Id: number }) => Id);
  await service.post('Core/Member/ListMembers', { OperationType: 5, SelectedOrExcludedIds });
  await signIn(page);
  await openReport(page, 'Deleted People Log');
  await page.getByRole('button', { name: 'Date', exact: true }).click();
  await expect(rowsOf(page).first()).toContainText('Odile Yelverton');
  await expectAccessible(page);
  await fromMenu(rowsOf(page).first(), 'Restore');
  await confirm(page, 'restore this person', 'Restore');
  await expect(rowsOf(page).first()).toContainText('Quentin Yelverton');

  await fillIn(page.getByRole('textbox', { name: 'Start Date' }), '06/10/2026');
  await pressFilter(page);
  await expect(rowsOf(page).first()).not.toContainText('Yelverton');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  for (const at of [0, 1]) await rowsOf(page).nth(at).getByRole('checkbox').uncheck();
  await expect(rowsOf(page).getByRole('button', { name: 'More' })).toHaveCount(0);
  await pictures(page, 'deleted-selection');
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Restore' }).click();
  await confirm(page, 'restore 23 people', 'Restore');
  await expect(rowsOf(page)).toHaveCount(2);
  await fillIn(page.getByRole('textbox', { name: 'Start Date' }), '');
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveCount(3);
});
