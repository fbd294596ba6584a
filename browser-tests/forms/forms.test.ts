import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { sentMessages } from '../harness/outbox';
import { button, dialog, holdUp, press, pressInDialog } from '../harness/steps';
import { expect, expectAccessible, pictures, test } from '../harness/test';
import { choose, editor, paletteItem } from '../pages/builder-steps';
import { formPath, openForms, row } from './steps';

test.use({ sparse: true });

const PICTURE = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

test('staff copy a form that they have closed, and its link opens the copy with working conditions', async ({ page }) => {
  await openForms(page);
  await row(page, 'Visitor Card').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Disable Form' }).click();
  await expect(row(page, 'Visitor Card')).toContainText('Disabled');
  await row(page, 'Visitor Card').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Copy Form' }).click();
  await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Easter Card');
  await pictures(page, 'form-builder');
  await pressInDialog(page, 'Form Settings');
  await dialog(page).getByLabel('Customize thank you message').fill('See you <b>soon</b>');
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByRole('textbox', { name: 'Form Name' })).toBeVisible();
  await pressInDialog(page, 'Save');
  const link = await dialog(page).getByLabel('You can now start sharing').inputValue();

  await page.goto(new URL(link).pathname);
  await expect(page.getByRole('radio', { name: 'A friend' })).toBeVisible();
  await expect(page.getByText('Who invited you?')).toBeHidden();
  await page.getByRole('radio', { name: 'A friend' }).check();
  await expect(page.getByText('Who invited you?')).toBeVisible();
  await pictures(page, 'form-page');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('See you <b>soon</b>')).toBeVisible();
});

test('a form for women alone is theirs again after it was open to all for a while', async ({ page, service }) => {
  const path = await formPath(service, 'Visitor Card', { LimitFormToOnlyMembers: true });
  await openForms(page);
  for (const isLimited of [false, true]) {
    await row(page, 'Visitor Card').getByRole('button', { name: 'More' }).click();
    await page.getByRole('menuitem', { name: 'Edit' }).click();
    await pressInDialog(page, 'Form Settings');
    if (!isLimited) {
      await dialog(page).getByRole('switch', { name: 'Restrict form only to members' }).click();
      await pressInDialog(page, 'Gender');
      await dialog(page).getByRole('checkbox', { name: 'Male', exact: true }).uncheck();
    }
    const limit = dialog(page).getByRole('switch', { name: 'Limit form to only members' });
    await limit.click();
    await expect(limit).toBeChecked({ checked: isLimited });
    await pressInDialog(page, 'Save');
    await pressInDialog(page, 'Save');
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }
  await page.goto(path);
  await expect(page.getByText('You are not eligible to access this form')).toBeVisible();
});

test('an option is taken out after a question, and whoever chose it keeps it', async ({ page }) => {
  await openForms(page);
  await row(page, 'Visitor Card').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await press(page.locator('pn-com', { hasText: 'How did you hear of us?' }), 'Edit');
  const remove = editor(page).getByRole('button', { name: 'Remove' });
  await remove.nth(1).click();
  await expect(dialog(page)).toContainText('Nobody can choose this option any more.');
  await pressInDialog(page, 'Remove');
  await expect(remove).toHaveCount(2);
  await press(editor(page), 'Save');
  await pressInDialog(page, 'Save');
  await page.getByRole('button', { name: 'Visitor Card', exact: true }).click();
  await row(page, 'Tobias Engstrom').getByRole('button', { name: 'View Submission' }).click();
  await expect(dialog(page)).toContainText('The website');
  await pressInDialog(page, 'Edit');
  await expect(dialog(page).getByRole('radio', { name: 'The website' })).toBeChecked();
  await dialog(page).getByRole('button', { name: 'Close' }).first().click();
  await page.getByRole('button', { name: 'Advanced Search' }).click();
  await page.getByRole('checkbox', { name: 'The website' }).check();
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(row(page, 'Tobias Engstrom')).toBeVisible();
});

test('staff link a submission, update the profile, correct an answer and read the statistics', async ({ page }) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Visitor Card', exact: true }).click();
  await page.getByRole('button', { name: 'Link Submission' }).click();
  await page.getByRole('button', { name: 'Update Profile' }).click();
  const email = dialog(page).getByRole('row', { name: 'Email' }).getByRole('checkbox');
  await expect(email).not.toBeChecked();
  await expect(button(dialog(page), 'Update')).toBeDisabled();
  await email.check();
  await pressInDialog(page, 'Update');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Update Profile' })).toBeHidden();
  await pictures(page, 'form-submissions');

  await row(page, 'Tobias Engstrom').getByRole('button', { name: 'View Submission' }).click();
  await pressInDialog(page, 'Next submission');
  await expect(dialog(page)).toContainText('For my mother');
  await pressInDialog(page, 'Edit');
  await dialog(page).getByLabel('Who invited you?').fill('Ruth');
  await pressInDialog(page, 'Close');
  await expect(dialog(page)).toContainText('Changes you made may not be saved.');
  await pressInDialog(page, 'Cancel');
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toContainText('Submission Details');
  await pressInDialog(page, 'Close');

  await page.getByRole('button', { name: 'Statistics' }).click();
  await expect(dialog(page).getByText('Ruth', { exact: true })).toBeVisible();
  await pictures(page, 'form-statistics');
  await expectAccessible(page);
});

test.describe('with all that the local service tells', () => {
  test.use({ sparse: false });

  test('staff create a form from nothing and go on editing it', async ({ page }) => {
    await openForms(page);
    await page.getByRole('button', { name: 'Create Form' }).click();
    await pressInDialog(page, 'Create');
    await expect(dialog(page).getByText('This field is required')).toBeVisible();
    await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Picnic');
    await pressInDialog(page, 'Create');
    await expect(dialog(page).getByLabel('Embed')).toHaveValue(/forms\/.+\?isEmbed=true&bg=ffffff&p=15/);
    await pressInDialog(page, 'Edit');
    await expect(dialog(page).getByRole('textbox', { name: 'Form Name' })).toHaveValue('Picnic');
    await pressInDialog(page, 'Save');
    await expect(row(page, 'Picnic')).toContainText('Active');

    await row(page, 'Picnic').getByRole('button', { name: 'More' }).click();
    await page.getByRole('menuitem', { name: 'Edit' }).click();
    await pressInDialog(page, 'Form Settings');
    await dialog(page).getByLabel('Expiry Date').fill('06/01/2026');
    await page.keyboard.press('Tab');
    await expect(dialog(page).getByText('This day has passed, so the form is closed.')).toBeVisible();
    await pictures(page, 'closed-form');
    await pressInDialog(page, 'Save');
    await pressInDialog(page, 'Save');
    await expect(row(page, 'Picnic')).toContainText('Closed');
  });
});

test('staff search the answers and delete all that were found but one', async ({ page }) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Camp Registration', exact: true }).click();
  await page.getByRole('button', { name: 'Advanced Search' }).click();
  await page.getByLabel('Which allergies?').fill('peanut');
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(page.getByText('3 items')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('checkbox', { name: 'Select row' }).first().uncheck();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Delete Submissions' }).click();
  await expect(dialog(page)).toContainText('delete 2 submissions?');
  await pressInDialog(page, 'Delete');
  await expect(page.getByRole('checkbox', { name: 'Select row' })).toHaveCount(1);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(row(page, 'Camp Registration').getByRole('button', { name: '12', exact: true })).toBeVisible();
});

test('staff place fields, a condition and a banner, and the form shows them, in a frame without the banner', async ({ page }) => {
  await openForms(page);
  await pictures(page, 'forms-list');
  await page.getByRole('button', { name: 'Create Form' }).click();
  await dialog(page).getByRole('textbox', { name: 'Form Name' }).fill('Picnic');
  const banner = { name: 'lawn.png', mimeType: 'image/png', buffer: Buffer.from(PICTURE, 'base64') };
  await page.locator('pn-image-uploader input[type=file]').setInputFiles(banner);
  await expect(page.locator('pn-image-uploader img')).toBeVisible();

  await page.getByRole('tab', { name: 'Profile Fields' }).click();
  await paletteItem(page, 'Gender').click();
  await press(editor(page), 'Save');
  await expect(paletteItem(page, 'Gender')).toBeDisabled();
  await paletteItem(page, 'Address').click();
  await press(editor(page), 'Save');
  await page.getByRole('tab', { name: 'General Fields' }).click();
  await paletteItem(page, 'Text Entry').click();
  await editor(page).getByRole('textbox', { name: 'label' }).fill('Maiden name');
  await editor(page).getByRole('switch', { name: 'Mandatory' }).click();
  await editor(page).getByRole('switch', { name: 'Show only if' }).click();
  await choose(editor(page), 'Field', 'Gender');
  await choose(editor(page), 'Answer is', 'Female');
  await press(editor(page), 'Save');
  await pressInDialog(page, 'Form Settings');
  await dialog(page).getByRole('switch', { name: 'Send Confirmation Email' }).click();
  await pictures(page, 'form-settings');
  await expectAccessible(page);
  await pressInDialog(page, 'Save');
  await pressInDialog(page, 'Create');
  const link = await dialog(page).getByLabel('You can now start sharing').inputValue();
  const embedCode = await dialog(page).getByLabel('Embed').inputValue();

  await page.goto(link);
  await expect(page.locator('.box > img')).toHaveJSProperty('naturalWidth', 1);
  await page.getByRole('radio', { name: 'Female' }).check();
  // Enter is for the open list of cities, and only the next one for the form.
  const city = page.getByRole('combobox', { name: 'City' });
  await city.fill('');
  await city.pressSequentially('ri', { delay: 100 });
  await expect(page.getByRole('option').first()).toBeVisible();
  await city.press('Enter');
  await expect(page.getByRole('option')).toHaveCount(0);
  await expect(city).toBeFocused();
  await city.press('Enter');
  await expect(page.getByLabel('Maiden name')).toBeFocused();

  // A real site on another host name: the browser lets no made-up page reach into this machine.
  const site = createServer((_, response) => response.setHeader('Content-Type', 'text/html').end(`<input>${embedCode}`)).unref();
  await once(site.listen(0), 'listening');
  await page.goto(`http://localhost:${(site.address() as AddressInfo).port}`);
  site.close();
  const frame = page.frameLocator('iframe');
  await frame.getByRole('radio', { name: 'Male', exact: true }).check();
  await expect(frame.locator('body')).toHaveCSS('padding', '15px');
  await expect(frame.locator('.box > img')).toHaveCount(0);
  await holdUp(page, /\/api\//);
  await frame.getByRole('button', { name: 'Submit' }).press('Enter');
  const search = page.locator('input');
  await search.click();
  await expect(frame.getByText('The form was submitted successfully.')).toBeVisible();
  // Whoever goes on in the site around the form keeps the cursor there.
  await page.waitForTimeout(500);
  await expect(search).toBeFocused();
});

test('staff export and mail the senders, make people of them, and find the answers with the person', async ({
  page,
  service,
}) => {
  await openForms(page);
  await page.getByRole('button', { name: 'Visitor Card', exact: true }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Submissions');
  const amara = row(page, 'Amara Okafor');
  const withAmara = async (action: string) => {
    await amara.getByRole('checkbox').check();
    await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
    await page.getByRole('menuitem', { name: action }).click();
  };
  const done = () => expect(amara.getByRole('checkbox')).not.toBeChecked();

  await withAmara('Export');
  const file = page.waitForEvent('download');
  await pressInDialog(page, 'Download');
  expect((await file).suggestedFilename()).toBe('Visitor Card.xlsx');
  await done();

  await withAmara('Email People');
  await dialog(page).getByRole('textbox', { name: 'Subject' }).fill('Welcome');
  await dialog(page).locator('[contenteditable=true]').fill('Come again');
  await pressInDialog(page, 'Send');
  await expect.poll(() => sentMessages(service, { to: 'amara.okafor@mail.example' })).toMatchObject([{ Subject: 'Welcome' }]);
  await done();

  await withAmara('Add People');
  await pressInDialog(page, 'Add');
  await expect(amara.getByRole('button', { name: 'Unlink Person' })).toBeVisible();
  await withAmara('Add to Groups');
  await expect(dialog(page)).toContainText('1 people will be added');
  await dialog(page).getByRole('combobox').click();
  await page.getByRole('option', { name: 'Welcome Team' }).click();
  await page.keyboard.press('Escape');
  await pressInDialog(page, 'Add');
  await expect(page.getByText('People changed: 1.')).toBeVisible();

  await amara.getByText('Amara Okafor').click();
  await page.getByRole('tab', { name: 'Forms' }).click();
  await dialog(page).getByRole('button', { name: 'Visitor Card', exact: true }).click();
  await expect(dialog(page)).toContainText('For my mother');
  await pressInDialog(page, 'Close');
  await expect(page.getByText('For my mother')).toBeHidden();
  await pressInDialog(page, 'Close');

  await amara.getByRole('button', { name: 'Unlink Person' }).click();
  await pressInDialog(page, 'Unlink Person');
  await expect(amara).toContainText('Identical person found as');
});

test('on a phone staff search the answers in the filter dialog and read one', async ({ page }) => {
  await openForms(page);
  await page.setViewportSize({ width: 390, height: 800 });
  await page.getByRole('button', { name: 'Visitor Card', exact: true }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Visitor Card');
  await page.getByRole('button', { name: 'More actions', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Filter' }).click();
  await dialog(page).getByLabel('Is there something that we may pray for?').fill('mother');
  await pressInDialog(page, 'Apply');
  await expect(page.locator('pn-member-info')).toHaveText([/\/2026/]);
  await page.locator('pn-table').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'View Submission' }).click();
  await expect(dialog(page)).toContainText('For my mother');
});
