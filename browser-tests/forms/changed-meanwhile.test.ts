import type { Page } from '@playwright/test';
import { loseAnswer } from '../harness/answers';
import { serviceClient } from '../harness/client';
import type { RunningService } from '../harness/service';
import { dialog, press, pressInDialog } from '../harness/steps';
import { expect, pictures, test } from '../harness/test';
import { editor, paletteItem } from '../pages/builder-steps';
import { fillName, formPath, openForms, row } from './steps';

async function openBuilder(page: Page): Promise<void> {
  await row(page, 'Visitor Card').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await expect(dialog(page).getByRole('textbox', { name: 'Form Name' })).toHaveValue(/Visitor Card/);
}

async function addQuestion(page: Page, label: string, isMandatory = false): Promise<void> {
  await paletteItem(page, 'Text Entry').click();
  await editor(page).getByRole('textbox', { name: 'label' }).fill(label);
  if (isMandatory) await editor(page).getByRole('switch', { name: 'Mandatory' }).click();
  await press(editor(page), 'Save');
}

/** Takes it out of the visitors' card. */
async function withdrawOption(service: RunningService, option: string): Promise<void> {
  const ask = await serviceClient(service);
  const { Data } = await ask('Core/Form/ListForms', { SearchText: 'Visitor Card' });
  const { Model } = await ask(`Core/Form/EditFormData?id=${Data[0].Id}`);
  for (const field of Model.FormFields)
    field.FormFieldOptions = field.FormFieldOptions?.filter(({ Value }: { Value: string }) => Value !== option);
  await ask('Core/Form/SaveForm', Model);
}

async function save(page: Page): Promise<void> {
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test('a name is corrected on one device, and what was asked on the other and answered since stays', async ({
  page,
  context,
  browser,
  service,
}) => {
  const path = await formPath(service, 'Visitor Card');
  await openForms(page);
  await openBuilder(page);

  const tablet = await context.newPage();
  await tablet.goto(page.url().replace(/\(.*$/, ''));
  await openBuilder(tablet);
  await addQuestion(tablet, 'Allergies');
  await addQuestion(tablet, 'Bus stop');
  await save(tablet);

  const visitor = await (await browser.newContext({ baseURL: service.url })).newPage();
  await visitor.goto(path);
  await fillName(visitor);
  await visitor.getByLabel('Allergies').fill('Peanuts');
  await visitor.getByLabel('Bus stop').fill('Mill Lane');
  await press(visitor, 'Submit');
  await expect(visitor.getByText('We are glad that you came.')).toBeVisible();

  await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Visitor Card 2026');
  await save(page);
  await page.getByRole('button', { name: 'Visitor Card 2026', exact: true }).click();
  await row(page, 'Noa Newcomer').getByRole('button', { name: 'View Submission' }).click();
  await expect(dialog(page)).toContainText(/Peanuts.*Mill Lane/s);
  await pressInDialog(page, 'Close');

  await page.getByRole('button', { name: 'Back' }).click();
  await openBuilder(page);
  await press(page.locator('pn-com', { hasText: 'Allergies' }), 'Delete');
  await expect(dialog(page)).toContainText('Deleting this field');
  await pressInDialog(page, 'Delete');
  for (const answer of ['Cancel', 'Delete']) {
    await pressInDialog(page, 'Save');
    await expect(dialog(page)).toContainText('The answers to these questions will be deleted:Allergies (1 Submission)');
    if (answer === 'Cancel') await pictures(page, 'form-answers-deleted');
    await pressInDialog(page, answer);
  }
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('questions whose save got no answer are there once after the next one', async ({ page }) => {
  await openForms(page);
  await openBuilder(page);
  await addQuestion(page, 'Bus stop');
  await loseAnswer(page, /SaveForm/);
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toContainText('This may have been saved already.');
  await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Visitor Card 2026');
  await save(page);
  await openBuilder(page);
  await expect(page.locator('pn-com', { hasText: 'Bus stop' })).toHaveCount(1);
});

test('a question that became mandatory while somebody was typing is asked, and what they typed stays', async ({
  page,
  browser,
  service,
}) => {
  const visitor = await (await browser.newContext({ baseURL: service.url })).newPage();
  await visitor.goto(await formPath(service, 'Visitor Card'));
  await fillName(visitor);
  await visitor.getByRole('radio', { name: 'A friend' }).check();

  await openForms(page);
  await openBuilder(page);
  await addQuestion(page, 'Allergies', true);
  await save(page);
  await withdrawOption(service, 'A friend');

  await press(visitor, 'Submit');
  await expect(visitor.getByText('Please answer "Allergies".')).toBeVisible();
  await visitor.getByLabel('Allergies').fill('Peanuts');
  await expect(visitor.getByRole('textbox', { name: 'First Name' })).toHaveValue('Noa');
  await expect(visitor.getByRole('radio', { name: 'A friend' })).toBeChecked();
  await press(visitor, 'Submit');
  await expect(visitor.getByText('We are glad that you came.')).toBeVisible();
});

test('two colleagues correct answers of one person, and both corrections stay', async ({ page, context }) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Visitor Card', exact: true }).click();
  const other = await context.newPage();
  await other.goto(page.url());
  for (const desk of [page, other]) {
    await row(desk, 'Amara Okafor').getByRole('button', { name: 'View Submission' }).click();
    await pressInDialog(desk, 'Edit');
  }
  await dialog(page).getByLabel('Who invited you?').fill('Ruth');
  await dialog(other).getByLabel('How many children came with you?').fill('7');
  for (const desk of [other, page]) {
    await pressInDialog(desk, 'Save');
    await expect(dialog(desk)).toContainText('Submission Details');
  }
  await expect(dialog(page)).toContainText(/Ruth.*7/s);
});

test('an answer that comes in while all are added to a group or to the people is counted, and the next press takes it along', async ({
  page,
  service,
}) => {
  const [ask, member] = [await serviceClient(service), await serviceClient(service, 'member')];
  const { Data } = await ask('Core/Form/ListForms', { SearchText: 'Camp Registration' });
  const answer = (who: typeof ask) =>
    who('Core/Form/SaveUserEntry', {
      FormId: Data[0].Id,
      FormUserFieldText: [{ FormFieldId: 2, Value: JSON.stringify({ firstName: 'Noa', lastName: 'Newcomer' }) }],
      FormUserFieldList: [5, 6].map((FormFieldId) => ({ FormFieldId, Value: [2] })),
    });
  // More than a page shows: 14 campers, and these of one person.
  for (let count = 14; count < 26; count++) await answer(ask);
  await openForms(page);
  await page.getByRole('button', { name: 'Camp Registration', exact: true }).click();
  for (const [entry, before, after] of [
    ['Add to Groups', '15 people', '16 people'],
    ['Add People', '27 people', '28 people'],
  ]) {
    await page.getByRole('checkbox', { name: 'Select all' }).check();
    await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
    await page.getByRole('menuitem', { name: entry }).click();
    await expect(dialog(page)).toContainText(before);
    await dialog(page).getByRole('combobox').click();
    await page.getByRole('option', { name: 'Welcome Team' }).click();
    await page.keyboard.press('Escape');
    await answer(member);
    await pressInDialog(page, 'Add');
    await expect(dialog(page)).toContainText(after);
    await pressInDialog(page, 'Add');
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(page.getByRole('checkbox', { name: 'Select all' })).not.toBeChecked();
  }
});
