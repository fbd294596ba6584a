import type { Locator, Page } from '@playwright/test';
import { formPath } from '../forms/steps';
import { newPerson, serviceClient } from '../harness/client';
import { button } from '../harness/steps';
import { expect, pictures, signIn, test } from '../harness/test';
import { openDialog } from '../people/open-dialog';

/** Leaves the field as a person does who goes on. */
async function type(field: Locator, text: string): Promise<void> {
  await field.fill(text);
  await field.press('Tab');
}

const inDialog = (route: string, address: string) => (page: Page) => openDialog(page, route, address);
const onPage = (address: string) => async (page: Page) => {
  await page.goto(address);
  return page.locator('body');
};

/** The church writes MM/DD/YYYY, and today is 10 June 2026. */
const PATTERN = /type it as MM\/DD\/YYYY/;
const cases: [where: string, open: (page: Page) => Promise<Locator>, save: string, field: string, text: string, why: RegExp][] = [
  ['gift', onPage('/Core/Contributions/Add'), 'Add', '#date', '27/12/2016', PATTERN],
  ['batch', inDialog('ManageBatch', '0'), 'Save', '#batch-date', '02/31/2026', PATTERN],
  ['event time', inDialog('ManageSchedule', '/Meetings/Schedule/New'), 'Save', '#event-from', 'evening', /like 07:30 PM/],
  ['election', inDialog('manage-election', '0'), 'Create', '#ElectionDate', '1/5/2020', /No earlier than/],
  [
    'confession',
    inDialog('ManageConfession', '/Confession/Confessions/New'),
    'Save',
    '#confession-next-date',
    '6/1',
    /No earlier/,
  ],
  ['report', onPage('/Core/Report/ListDeletedMember'), 'Filter', 'pn-date-range input >> nth=0', '13/13', PATTERN],
];

test('a date that cannot be taken stays as it was typed, says why, and Save waits for it', async ({ page }) => {
  await signIn(page);
  const sent: string[] = [];
  page.on('request', (request) => request.method() === 'POST' && sent.push(new URL(request.url()).pathname));
  for (const [where, open, save, place, text, why] of cases)
    await test.step(where, async () => {
      const form = await open(page);
      const field = form.locator(place);
      await type(field, text);
      await expect(field).toHaveValue(text);
      await expect(form.getByText(why)).toBeVisible();
      sent.length = 0;
      await button(form, save).last().click();
      await expect(field).toHaveValue(text);
      expect(sent.filter((path) => /Save|Create|Add|List/.test(path))).toEqual([]);
    });
});

test('the end of an event is typed right after its start, which has just moved it along', async ({ page }) => {
  await signIn(page);
  const form = await openDialog(page, 'ManageSchedule', '/Meetings/Schedule/New');
  await type(form.locator('#event-from'), '7:45pm');
  await expect(form.locator('#event-to')).toHaveValue('08:15 PM');
  await page.keyboard.type('9pm');
  await page.keyboard.press('Tab');
  await expect(form.locator('#event-to')).toHaveValue('09:00 PM');
});

test('a birthdate in the future is mended in the form that it held up', async ({ page, service }) => {
  const { Id } = await newPerson(await serviceClient(service), 'Zina');
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  const birthdate = person.getByLabel('Birthdate');
  await type(birthdate, '12/31/2030');
  await expect(person.getByText('No later than 06/10/2026')).toBeVisible();
  await pictures(page, 'typed-date');
  await button(person, 'Save').click();
  await expect(birthdate).toBeFocused();
  await button(person, 'Close').click();
  await button(page, 'Yes, save').click();
  await expect(birthdate).toBeFocused();
  await expect(birthdate).toHaveValue('12/31/2030');
  await page.keyboard.type('31 dec 1990');
  await button(person, 'Save').click();
  await expect(person).toBeHidden();
  await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  await expect(birthdate).toHaveValue('12/31/1990');
});

test('a visitor is told of an unreadable date before the form is sent', async ({ page, service }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await page.goto(await formPath(service, 'Camp Registration'));
  const birthdate = page.getByLabel('Birthdate');
  await type(birthdate, '٣١/٠٢/٢٠١٤');
  await expect(page.getByText(/type it as/)).toBeVisible();
  await page.getByRole('textbox', { name: 'First Name' }).fill('Noa');
  await page.getByRole('textbox', { name: 'Last Name' }).fill('Newcomer');
  await page.getByRole('combobox', { name: 'T-shirt size' }).click();
  await page.getByRole('option', { name: 'M', exact: true }).click();
  await page.getByRole('radio', { name: 'No' }).check();
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(birthdate).toBeFocused();
  await birthdate.fill(' 2 / 28 / 14 ');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('The form was submitted successfully.')).toBeVisible();
});

test('a slow press on the button below a date counts, although the message between them goes', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Report/SMS');
  const [from, filter] = [page.locator('pn-date-range input').first(), button(page, 'Filter').last()];
  await type(from, '13/13/2026');
  await expect(page.getByText(PATTERN)).toBeVisible();
  await from.fill('06/01/2026');
  const asked = page.waitForRequest(/2026-06-01/);
  // A finger takes longer than the page needs to draw.
  await filter.click({ delay: 100 });
  await asked;

  // The end of a press over a frame isn't heard.
  await page.dispatchEvent('body', 'mousedown');
  await type(from, '13/13/2026');
  await expect(page.getByText(PATTERN)).toBeVisible();
});

test('a day that was only picked in the calendar is asked about before it is lost', async ({ page }) => {
  await signIn(page);
  const confession = await openDialog(page, 'ManageConfession', '/Confession/Confessions/New');
  const calendar = button(confession, 'Open the calendar').last();
  await expect(calendar).toHaveAccessibleDescription('Next Confession Date');
  await calendar.click();
  await page.getByRole('gridcell').getByRole('button', { name: /30/ }).click();
  await expect(confession.locator('#confession-next-date')).toHaveValue('06/30/2026');
  await button(confession, 'Close').click();
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
});

test('after Enter, what is typed next replaces a date that could not be read', async ({ page }) => {
  await signIn(page);
  const election = await openDialog(page, 'manage-election', '0');
  const day = election.locator('#ElectionDate');
  await day.click();
  await page.keyboard.type('13/45/2026\n07/03/2026', { delay: 80 });
  await expect(day).toHaveValue('07/03/2026');
});
