import { Locator } from '@playwright/test';
import { drawLate } from '../harness/clock';
import { expect, test } from '../harness/test';

test('a form is refused empty, filled in without a mouse, sent, and read back', async ({ page }) => {
  await page.goto('/gallery/fields?bare=1');
  const form = page.getByRole('region', { name: 'Form' });
  const send = form.getByRole('button', { name: 'Send' });
  await send.click();
  await expect(form.getByText('This field is required')).toHaveCount(8);
  await expect(form.getByText('Sent')).toHaveCount(0);

  const type = async (field: Locator, text: string) => {
    await field.focus();
    await page.keyboard.insertText(text);
    await page.keyboard.press('Tab');
  };
  await type(form.getByRole('textbox', { name: 'First Name' }), 'Marina');
  await type(form.getByRole('textbox', { name: 'Last Name' }), 'Adel');
  await type(form.getByLabel('E-mail'), 'marina');
  await expect(form.getByText('Invalid email address')).toBeVisible();
  await type(form.getByLabel('E-mail'), '@grace.example ');
  await type(form.getByLabel('Phone'), '010 1234-5678x');
  await type(form.getByLabel('Date of birth'), '5.3.2012');
  await type(form.getByLabel('School'), ' Saint Mark <b>1</b> ');
  await type(form.getByLabel('How many years'), '2');

  const choose = async (field: Locator, text: string) => {
    await field.focus();
    await page.keyboard.press('Enter');
    await page.keyboard.type(text);
    await expect(page.getByRole('option', { name: text }).first()).toHaveClass(/mat-mdc-option-active/);
    await page.keyboard.press('Enter');
  };
  await choose(form.getByRole('combobox', { name: 'T-shirt size' }), 'Medium');
  await choose(form.getByRole('combobox', { name: 'Country' }), 'Egypt');
  await choose(form.getByRole('combobox', { name: 'Languages' }), 'The one of Egypt');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('listbox')).toHaveCount(0);
  await form.getByRole('radio', { name: 'A little' }).focus();
  await page.keyboard.press('Space');
  for (const name of ['Choir', 'Football']) {
    await form.getByRole('group', { name: 'What would you like to do?' }).getByRole('checkbox', { name }).focus();
    await page.keyboard.press('Space');
  }
  await type(form.getByLabel('Allergies'), 'Nuts');
  await form.getByRole('switch', { name: 'Photos of me' }).focus();
  await page.keyboard.press('Space');
  await send.focus();
  await page.keyboard.press('Enter');
  await expect(form.getByText('Sent')).toBeVisible();

  await page.getByRole('button', { name: 'View' }).click();
  await expect(form.locator('pn-field-view')).toContainText([
    'Summer camp',
    'Places are few',
    'Marina Adel',
    'marina@grace.example',
    '010 1234-5678',
    'Mar 5, 2012',
    'Saint Mark <b>1</b>',
    '2',
    'Medium',
    'Egypt',
    'A little',
    'Football, Choir',
    'The one of Egypt',
    'Nuts',
    'Yes',
  ]);
});

test('a form that cannot be sent leads to the first field that is in the way', async ({ page }) => {
  await page.goto('/gallery/fields?bare=1');
  const form = page.getByRole('region', { name: 'Form' });
  const isLedTo = async (field: Locator) => {
    await form.getByRole('button', { name: 'Send' }).click();
    await expect(field).toBeFocused();
    await expect(field).toBeInViewport();
  };
  await form.getByRole('textbox', { name: 'First Name' }).fill('Marina');
  await isLedTo(form.getByRole('textbox', { name: 'Last Name' }));
  await form.getByRole('textbox', { name: 'Last Name' }).fill('Adel');
  await isLedTo(form.getByLabel('E-mail'));
  await form.getByLabel('E-mail').fill('marina@grace.example');
  await isLedTo(form.getByLabel('Date of birth'));
  await form.getByLabel('Date of birth').fill('5.3.2012');
  await form.getByLabel('School').fill('Saint Mark');
  await isLedTo(form.getByRole('combobox', { name: 'T-shirt size' }));
});

test('a search takes ranges, several of a single choice, and whether there is a file', async ({ page }) => {
  await page.goto('/gallery/fields?bare=1');
  const search = page.getByRole('region', { name: 'Search' });
  const days = search.locator('pn-date-search');
  await days.getByLabel('From').fill('10.5.2012');
  await days.getByLabel('To', { exact: true }).fill('1.5.2012');
  await search.getByPlaceholder('From').fill('2');
  await expect(days.getByLabel('From')).toHaveValue('01/05/2012');
  await search.getByPlaceholder('To', { exact: true }).fill('4');
  for (const name of ['Large', 'Small', 'Has File', "Doesn't Have File"]) await search.getByRole('checkbox', { name }).check();
  await expect(search.getByRole('checkbox', { name: 'Has File' })).not.toBeChecked();

  const asked = async () =>
    JSON.parse((await page.locator('#searched').textContent())!).filter((value: unknown) => value !== null);
  await expect.poll(asked).toEqual([{ from: expect.any(String), to: expect.any(String) }, { from: 2, to: 4 }, [1, 3], false]);
});

test('a day is picked from the calendar by keyboard, and a person by typing part of the name', async ({ page }) => {
  await page.goto('/gallery/pickers?bare=1');
  const screen = page.getByRole('region', { name: 'Screen' });
  const opener = screen.getByRole('button', { name: 'Open the calendar' }).first();
  await opener.focus();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'March 5, 2024' })).toBeFocused();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(screen.getByLabel('Date')).toHaveValue('12/03/2024');
  await expect(opener).toBeFocused();

  const leader = page.getByRole('region', { name: 'Form' }).getByLabel('Leader');
  await leader.focus();
  await page.keyboard.type('mar');
  await expect(leader).toHaveValue('mariam Hanna');
  await page.keyboard.type('k');
  await page.getByRole('option', { name: 'Mark Hanna' }).click();
  await expect(leader).toHaveValue('Mark Hanna');
  await page.getByText('Values').click();
  await expect(page.locator('#form')).toContainText('"leader": 7');
});

test('people who were chosen are taken out again without a mouse', async ({ page }) => {
  await drawLate(page);
  await page.goto('/gallery/search?bare=1');
  await page.getByRole('combobox', { name: 'Select Person' }).focus();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Remove Mariam Girgis' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Remove Daniel Okafor' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('combobox', { name: 'Select Person' })).toBeFocused();
});

test("a picture's alternative text is written without a mouse, and Escape drops it", async ({ page }) => {
  await page.goto('/gallery/controls?bare=1');
  const opener = page.getByRole('button', { name: 'Alt Text' });
  const text = page.getByRole('textbox', { name: 'Alt Text' });
  const write = async (added: string, ...keys: string[]) => {
    await opener.press('Enter');
    await expect(text).toBeFocused();
    await page.keyboard.press('End');
    await page.keyboard.type(added);
    for (const key of keys) await page.keyboard.press(key);
    await expect(opener).toBeFocused();
  };
  await write(' at Easter', 'Tab', 'Enter');
  await write(' 2026', 'Escape');
  await opener.press('Enter');
  await expect(text).toHaveValue('The choir in front of the altar at Easter');
});
