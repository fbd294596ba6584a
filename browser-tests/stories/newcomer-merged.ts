import type { Page } from '@playwright/test';
import { figures } from '../booking/steps';
import { totalOf } from '../contributions/steps';
import { addressesFor } from '../harness/page-watch';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, signInByForm } from '../harness/test';
import { fromMenu, openReport } from '../reports/steps';
import { ACCOUNT, NOA, RETREAT, Story } from './newcomer';
import { expectWholeRecord, openVolunteers, readers } from './newcomer-joins';
import { addGift, button, closed, closeDialog, goTo, openPerson, quickSearch, row, savePerson, tabOf } from './steps';

const MOBILE = '5715550188';
const GIFTS = '/Core/Contributions';

/** The double is the one who is kept, so everything that the newcomer did has to move. */
export async function mergeDouble(story: Story): Promise<void> {
  const { office } = story;
  await addGift(office, NOA, '77.70');
  await addConfession(office, NOA, 'At the retreat');
  // Somebody looks for her by a number that the church doesn't know yet.
  await quickSearch(office).fill(MOBILE);
  await office.getByRole('option', { name: 'Add Person' }).click();
  await savePerson(office, { 'First Name': 'Noa', 'Last Name': 'Newcomer', 'Mobile Phone': MOBILE });
  await addConfession(office, MOBILE, 'On Sunday');
  const before = await totals(story);

  await goTo(office, 'Tools', 'Settings');
  await office.getByRole('link', { name: 'Merge Duplicates' }).click();
  await button(office, 'Start Merge Individual People').click();
  await office.getByRole('combobox', { name: 'Select first person name' }).fill(NOA);
  await office.getByRole('option', { name: NOA }).filter({ hasNotText: MOBILE }).click();
  await office.getByRole('combobox', { name: 'Select second person name' }).fill(NOA);
  await office.getByRole('option', { name: MOBILE }).click();
  await button(office, 'Merge Duplicates').click();
  await pressInDialog(office, 'Merge two people into one person again');
  await closed(office);

  expect(await totals(story)).toEqual(before);
  await expectNothingLost(story);
}

export async function deleteAndRestore(story: Story): Promise<void> {
  const { office, noa, watch } = story;
  const before = await totals(story);
  await openPerson(office, NOA);
  await pressInDialog(office, 'Delete');
  await expect(dialog(office)).toContainText('delete this person?');
  await pressInDialog(office, 'Delete');
  await closed(office);

  await noa.reload();
  await expect(noa).toHaveURL(/Login/);
  await watch.expectSound([...(await addressesFor(office)), ...story.retreatPages], { name: 'deleted-person', withAxe: false });
  // The money was given all the same.
  await watch.open(GIFTS);
  await expect(totalOf(office)).toHaveText(before[GIFTS]);
  await openVolunteers(office);
  await expect(readers(office)).toContainText('No volunteers are assigned yet!');
  await closeDialog(office);

  await openReport(office, 'Deleted People Log');
  await fromMenu(row(office, NOA), 'Restore');
  await pressInDialog(office, 'Restore');
  await expect(row(office, NOA)).toHaveCount(0);

  expect(await totals(story)).toEqual(before);
  await signInByForm(noa, ACCOUNT);
  await expectNothingLost(story);
}

async function addConfession(office: Page, searched: string, notes: string): Promise<void> {
  await openPerson(office, NOA, searched);
  const confessions = await tabOf(office, 'Confessions');
  await button(confessions, 'Add Confession').click();
  await expect(dialog(office).getByRole('combobox', { name: 'Person' })).toHaveValue(NOA);
  await dialog(office).getByRole('textbox', { name: 'Notes' }).fill(notes);
  await pressInDialog(office, 'Save');
  await expect(row(confessions, notes)).toBeVisible();
  await closeDialog(office);
}

/** The figures of the lists and reports in which the newcomer counts, by their pages. */
async function totals({ office, watch, retreatPages: [door, event] }: Story): Promise<Record<string, string>> {
  const pager = office.locator('pn-table-pager');
  const shown = {
    [GIFTS]: totalOf(office),
    '/Confessions/Confession': pager,
    '/Core/FollowUp': pager,
    '/Core/Report/RegistrationLog': pager,
    '/FormsList': row(office, 'Visitor Card'),
    [door]: office.getByRole('tablist'),
    [event]: office.getByText(/\d+ Available/).first(),
  };
  const read: Record<string, string> = {};
  for (const [address, figure] of Object.entries(shown)) {
    await watch.open(address);
    await expect(figure).toContainText(/[1-9]/);
    read[address] = await figure.innerText();
  }
  return read;
}

async function expectNothingLost({ office, noa }: Story): Promise<void> {
  await goTo(office, 'People');
  await office.getByPlaceholder('Search by name, email or mobile').fill(NOA);
  await expect(office.locator('tbody tr')).toHaveText([new RegExp(`${NOA}.*${MOBILE}.*${ACCOUNT.name}`)]);
  await openPerson(office, NOA);
  await expect(row(await tabOf(office, 'Giving'), '$77.70')).toBeVisible();
  await expect(row(await tabOf(office, 'Confessions'), /At the retreat|On Sunday/)).toHaveCount(2);
  await closeDialog(office);
  await expectWholeRecord(office);

  await noa.goto('/bookings');
  await noa.getByRole('link', { name: RETREAT }).click();
  await expect(figures(noa)).toHaveText(/Paid\s*\$120.*Remaining\s*\$0/s);
  await noa.getByRole('link', { name: /Volunteering/ }).click();
  await expect(noa.locator('pn-volunteer-schedule').filter({ visible: true })).toHaveText([/Reader.*Accepted/s]);
}
