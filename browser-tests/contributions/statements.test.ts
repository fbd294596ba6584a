import { sentMessages } from '../harness/outbox';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, confirm, totalOf } from './steps';

test.beforeEach(async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions');
  await expect(page.getByText('Total Contributors')).toBeVisible();
});

test('statements are printed, one giver a page, and mailed in the church’s own words', async ({ page, service, context }) => {
  await context.addInitScript(() => (window.print = () => undefined));
  const [dialog, editor] = [page.getByRole('dialog'), page.locator('.jodit-wysiwyg')];
  const open = async (menu: string, item = menu) => {
    await page.getByRole('button', { name: menu }).click();
    await page.getByRole('menuitem', { name: item }).click();
  };
  await open('Print Statement', 'Modify Statement');
  await editor.getByText('[CHURCH_NAME]').click();
  await page.keyboard.press('End');
  await page.keyboard.type(' No. ');
  await choose(page, dialog.locator('pn-placeholder-picker').getByRole('combobox'), 'Envelope Number');
  await dialog.locator('pn-placeholder-picker').getByRole('button').click();
  await expect(editor).toContainText('No. [ENVELOPE_NUMBER]');
  await expectAccessible(page);
  await pictures(page, 'statement-template');
  await confirm(page, 'Save');
  await expect(page.getByRole('button', { name: 'Print Statement' })).toBeFocused();

  await open('Print Statement');
  await dialog.getByRole('radio', { name: 'Envelope Number' }).click();
  const [paper] = await Promise.all([page.waitForEvent('popup'), dialog.getByRole('button', { name: 'Download' }).click()]);
  await expect(paper.locator('section').first()).toContainText('No. 101');
  const sheets = (await paper.pdf({ preferCSSPageSize: true })).toString('latin1').match(/\/Type \/Page\b/g)!;
  expect(sheets).toHaveLength(await paper.locator('section').count());
  await paper.close();

  // Whoever only looks at a template loses nothing.
  await open('Email Statement');
  await choose(page, dialog.getByRole('combobox', { name: 'Template' }), 'Welcome');
  await expect(editor).toContainText('good to have you');
  await confirm(page, 'Close');

  await open('Email Statement');
  await expect(editor).toContainText('Thank you for your support');
  await pictures(page, 'statement-mail');
  await choose(page, dialog.getByRole('combobox', { name: 'Template' }), 'Welcome');
  await expect(editor).not.toContainText('Thank you for your support');
  await confirm(page, 'Send');
  expect(await sentMessages(service, { text: 'You gave' })).not.toEqual([]);
});

test('before statements go out, their dialog says by what the gifts are filtered', async ({ page }) => {
  const dialog = page.getByRole('dialog');
  const open = async () => {
    await page.getByRole('button', { name: 'Email Statement' }).click();
    await page.getByRole('menuitem', { name: 'Email Statement' }).click();
  };
  await open();
  await expect(dialog).toContainText('Contributors: All');
  await confirm(page, 'Cancel');
  await page.getByRole('row').nth(1).getByRole('button', { name: /^\d+$/ }).click();
  await expect(totalOf(page)).toContainText('Batch Number');
  await open();
  await expect(dialog).toContainText('Filter: Batch');
});

for (const delay of [0, 600])
  test(`the subject of a statement's e-mail is what was typed; answers after ${delay} ms`, async ({ page }) => {
    await page.route(/api\//, (route) => new Promise((resolve) => setTimeout(resolve, delay)).then(() => route.continue()));
    await page.getByRole('button', { name: 'Email Statement' }).click();
    await page.getByRole('menuitem', { name: 'Email Statement' }).click();
    const subject = page.getByRole('dialog').getByRole('textbox', { name: 'Subject' });
    await subject.focus();
    await page.keyboard.press('ControlOrMeta+A');
    await page.keyboard.type('Your gifts', { delay: 100 });
    await expect(page.locator('.jodit-wysiwyg')).toContainText('Thank you for your support');
    await expect(subject).toHaveValue('Your gifts');
  });

test('the givers’ labels are printed, thirty to a sheet', async ({ page, context }) => {
  await context.addInitScript(() => (window.print = () => undefined));
  await page.getByRole('button', { name: 'Print Statement' }).click();
  await page.getByRole('menuitem', { name: 'Print Mailing Labels' }).click();
  await pictures(page, 'giver-labels');
  const [sheet] = await Promise.all([page.waitForEvent('popup'), page.getByRole('button', { name: 'Download' }).click()]);
  await expect(sheet.locator('.mailing-lbl-container')).toHaveCount(2);
  await expect(sheet.locator('.mailing-lbl-container').first().locator('.mailing-lbl')).toHaveCount(30);
  await expect(page.getByRole('dialog')).toBeHidden();
});
