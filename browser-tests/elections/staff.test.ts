import type { Page } from '@playwright/test';
import { pressLast } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, downloads, open, section, written } from './steps';

const DAYS = [
  'NominationStartDate',
  'NominationEndDate',
  'VetNomineesStartDate',
  'VetNomineesEndDate',
  'DisplayNomineesStartDate',
  'DisplayNomineesEndDate',
  'ElectionDate',
  'ResultDate',
];

async function typeDays(page: Page, offsets: number[], from = 0): Promise<void> {
  for (const [place, offset] of offsets.entries()) {
    await page.locator(`#${DAYS[from + place]}`).fill(written(offset));
    await page.keyboard.press('Tab');
  }
}

async function fromMenu(page: Page, election: string, item: string): Promise<void> {
  await page.getByRole('row', { name: election }).getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: item }).click();
}

test('an election is created with its admins, paused, activated, edited and deleted', async ({ page }) => {
  await signIn(page);
  await open(page, '/list-elections');
  await expect(page.getByRole('row', { name: 'Building Committee' })).toContainText('Finished');
  await expectAccessible(page);
  await downloads(page, /Electors Statistics/, () => pressLast(page, 'Electors Statistics'));
  await pressLast(page, 'Create Election');
  await pressLast(page, 'Create');
  await expect(page.getByText('This field is required')).toHaveCount(9);
  await page.getByLabel('Election Name').fill('Deacons');
  await typeDays(page, [1, 2, 3, 4, 5, 6, 7, 20]);
  // A later end of nomination pushes every stage that is in its way.
  await typeDays(page, [5], 1);
  for (const [place, offset] of [1, 5, 6, 6, 7, 7, 8, 20].entries())
    await expect(page.locator(`#${DAYS[place]}`)).toHaveValue(written(offset));
  await page.getByRole('combobox', { name: 'Election Admins' }).click();
  const admin = (await page.getByRole('option').first().innerText()).trim();
  await page.getByRole('option').first().click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('option')).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'elections-editor');
  await pressLast(page, 'Create');

  const row = page.getByRole('row', { name: 'Deacons' });
  await expect(row).toContainText(written(20));
  await fromMenu(page, 'Deacons', 'Pause');
  await expect(row).toContainText('Paused');
  await pictures(page, 'elections-list');
  await downloads(page, /Election Statistics/, () => fromMenu(page, 'Deacons', 'Statistics'));
  await fromMenu(page, 'Deacons', 'Edit');
  await expect(page.getByRole('combobox', { name: 'Election Admins' })).toContainText(admin);
  await page.getByLabel('Election Name').fill('Deacons 2026');
  await pressLast(page, 'Activate Election');
  await expect(page.getByRole('button', { name: 'Pause', exact: true })).toBeVisible();
  await pressLast(page, 'Close');
  await pressLast(page, 'Cancel');
  await pressLast(page, 'Save');
  await expect(row).toContainText(/Deacons 2026.*Active/s);

  for (const name of ['Deacons', 'Church Board', 'Building Committee']) {
    await fromMenu(page, name, 'Delete');
    await page.getByRole('dialog').locator('.btn-danger').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(page.getByRole('row', { name })).toHaveCount(0);
  }
  await expect(page.getByText('Start now by creating a new election')).toBeVisible();
});

test('a finished election shows its people, gives its sheets and keeps its days', async ({ page }) => {
  await signIn(page);
  await open(page, '/list-elections');
  await pressLast(page, 'Building Committee Election');
  const nominees = section(page, 'Nominated');
  await nominees.getByRole('button', { name: 'Next' }).click();
  await expect(nominees.getByRole('button', { name: 'Previous' })).toBeEnabled();
  await nominees.getByRole('button', { name: 'More than 6 Nominees' }).click();
  await expect(nominees.locator('pn-election-member-card')).toHaveCount(9);
  await expectAccessible(page);
  await pictures(page, 'elections-details');
  await downloads(page, /Electors/, () => pressLast(page, 'Electors Sheet'));
  for (const [name, file] of [
    ['Nominated', /Nominees/],
    ['Candidates', /Candidates/],
    ['Final Result', /Final Result/],
  ] as const) {
    await downloads(page, file, () => section(page, name).getByRole('button', { name: 'Download' }).click());
  }
  await expect(page.getByRole('button', { name: 'Remove', exact: true })).toHaveCount(0);

  await section(page, 'Final Result').locator('.name').first().click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('Virginia');
  await expect(dialog.getByRole('link', { name: 'Call' })).toHaveAttribute('href', /^tel:.*\d/);
  await expectAccessible(page);
  await pictures(page, 'elections-person');
  const name = await dialog.getByRole('heading').first().innerText();
  await dialog.locator('.ways button').first().click();
  await expect(page.locator('mat-dialog-container').nth(1)).toContainText(name);
  await page.reload();
  await section(page, 'Final Result').locator('.name').first().click();
  await dialog.locator('.ways button').last().click();
  await expect(page.locator('mat-dialog-container').nth(1)).toContainText('Subject');
  await page.reload();

  await pressLast(page, 'Edit Election');
  await expect(page.locator('#ResultDate')).toBeDisabled();
  await expect(dialog.getByRole('button', { name: 'Pause' })).toHaveCount(0);
  await page.getByLabel('Election Name').fill('Buildings');
  await pressLast(page, 'Save');
  await expect(page.getByRole('heading', { name: 'Buildings' })).toBeVisible();
  await pressLast(page, 'Edit Election');
  await pressLast(page, 'Delete');
  await pressLast(page, 'Delete');
  await expect(page).toHaveURL(/\/list-elections$/);
});

test('a diocese chooses the churches of an election, and looks at one at a time', async ({ page }) => {
  await signIn(page);
  await page.locator('pn-menu .church').first().click();
  await page.getByText('Diocese of Riverside').first().click();
  await expect(page.locator('pn-menu .church .text').first()).toHaveText('Diocese of Riverside');
  await open(page, '/list-elections');
  await pressLast(page, 'Create Election');
  await page.getByLabel('Election Name').fill('Synod');
  await typeDays(page, [1, 2, 3, 4, 5, 6, 7, 8]);
  const line = page.locator('.churches');
  await pressLast(page, 'Edit churches and their admins');
  await pressLast(page, 'Add Church');
  await pressLast(page, 'Back');
  await expect(line).toHaveText('0 Church');

  await pressLast(page, 'Edit churches and their admins');
  await pressLast(page, 'Add Church');
  await page.getByRole('combobox', { name: 'Church', exact: true }).nth(1).click();
  await page.getByRole('option', { name: 'St. Mark' }).click();
  await pressLast(page, 'Add');
  await expect(line).toHaveText('1 Church');
  await pressLast(page, 'Edit churches and their admins');
  await pressLast(page, 'Add Church');
  await expect(page.getByRole('button', { name: 'Add Church' })).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'elections-churches');
  await pressLast(page, 'Add');
  await expect(line).toHaveText('2 Churches');
  await pressLast(page, 'Create');

  await pressLast(page, 'Synod');
  await expect(section(page, 'Final Result')).toContainText(written(8));
  const before = (await page.getByRole('combobox', { name: 'Church' }).innerText()).trim();
  expect(before).toBe('St. Mark');
  const [answer] = await Promise.all([page.waitForResponse(/GetElectionDetails/), choose(page, 'Church', 'St. Mary')]);
  expect((await answer.json()).Type).toBe('success');
  await expectAccessible(page);
  await pictures(page, 'elections-empty');

  await pressLast(page, 'Edit Election');
  await pressLast(page, 'Edit churches and their admins');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Remove/ })
    .first()
    .click();
  await pressLast(page, 'Add');
  await pressLast(page, 'Save');
  await expect(page.getByRole('combobox', { name: 'Church' })).toHaveCount(0);
});
