import type { Page } from '@playwright/test';
import { BulkOperationType } from '@app/core/enums/enums';
import playwrightConfig from '../../playwright.config';
import { changeAnswers } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, expectAccessible, moveClock, pictures, signIn, test, TEST_DAY } from '../harness/test';

const { launchOptions } = playwrightConfig.use!;
const fakeMicrophone = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];
test.use({
  permissions: ['microphone'],
  launchOptions: { ...launchOptions, args: [...launchOptions!.args!, ...fakeMicrophone] },
});

async function choose(page: Page, list: string, option: string): Promise<void> {
  await dialog(page).getByRole('combobox', { name: list }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
}

async function chooseForChoir(page: Page, way: string): Promise<void> {
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await page.getByRole('row').filter({ hasText: 'Choir' }).getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: way }).click();
}

async function writeToChoir(page: Page, way: string): Promise<void> {
  await chooseForChoir(page, way);
  await expect(dialog(page).getByRole('combobox', { name: 'To', exact: true })).toBeVisible();
  await expectAccessible(page);
  await pictures(page, way.replace(' ', '-'));
}

test("a text greets each singer by name, and a reply's markup is read as text", async ({ page, service }) => {
  await signIn(page);
  await writeToChoir(page, 'Text People');
  const message = dialog(page).getByRole('textbox', { name: 'Message' });
  // In the list of people, a blank of the typed text takes somebody off.
  await expect(message).toBeFocused();
  // Two parts for the words alone, whatever the names.
  await message.fill(`[FIRST_NAME]${'a'.repeat(161)}`);
  await expect(dialog(page).getByText('≥ 161 / 153 (2)')).toBeVisible();
  await message.fill('Hello ');
  await choose(page, 'Add to message', 'First Name');
  await pressInDialog(page, 'Insert the field');
  await expect(dialog(page).getByText('Minimum 1 message')).toBeVisible();
  await pressInDialog(page, 'Send');
  await expect(page.getByText('Sent. Recipients:')).toBeVisible();
  expect((await sentMessages(service, { channel: 'text' }))[0].Text).toMatch(/^Hello \p{L}/u);

  const church = page.url().split('/')[3];
  await page.goto('/service/outbox');
  await page.getByRole('textbox', { name: 'Reply' }).first().fill('<b>Yes</b>');
  await page.getByRole('button', { name: 'Reply' }).first().click();
  await expect(page.getByText('The reply has reached the church.')).toBeVisible();
  const { Data } = await (await serviceClient(service))('Core/Communication/List');
  await page.goto(`/${church}/Core/Dashboard(modal:ReplyDetails/${Data[0].Id})`);
  await expect(dialog(page).getByText('<b>Yes</b>')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'replies');
  await dialog(page).locator('pn-member-info').getByRole('button').first().click();
  await page.getByRole('tab', { name: 'Text Messages' }).click();
  await expect(page.getByRole('log', { name: 'Text Messages' }).getByText('<b>Yes</b>')).toBeVisible();
  await pictures(page, 'thread');
});

test('a text to many runs in the background, comes back when refused or unanswered, and goes once', async ({
  page,
  context,
  service,
}) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await changeAnswers(page, /ListMembers/, { SmsCredit: 1 });
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Text People' }).click();
  const count = Number(/\d+/.exec((await dialog(page).getByText('Text will be sent to').textContent())!));
  const message = dialog(page).getByRole('textbox', { name: 'Message' });
  await message.fill('a'.repeat(1531));
  await pressInDialog(page, 'Send');
  await expect(page.getByText('Available: 1.')).toBeVisible();
  await pressInDialog(page, 'Send');
  await page.locator('.toast-error').getByRole('button', { name: 'Dismiss' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await expect(message).toHaveValue('a'.repeat(1531));

  await message.fill('No service today, [FULL_NAME]');
  await context.route(/SendSms/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await pressInDialog(page, 'Send');
  await expect(dialog(page).getByRole('alert')).toContainText('may have gone out already');
  await expect(page.getByText('Sent. Recipients:')).toBeHidden();
  await expectAccessible(page);
  await pictures(page, 'unanswered');
  // The next full hour is part of the request, and must not make it another one.
  await moveClock(page, `${TEST_DAY}T13:05`);
  await pressInDialog(page, 'Send');
  await pressInDialog(page, 'Yes');
  await expect(page.getByText(`Sent. Recipients: ${count}.`)).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(await sentMessages(service, { channel: 'text' })).toHaveLength(count);
});

test('a text to many that got no answer is told at once, also while the settings are open', async ({ page, context }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: 'Text People' }).click();
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('No service today');
  const settings = Promise.withResolvers<void>();
  await context.route(/SendSms/, (route) => settings.promise.then(() => route.abort()), { times: 1 });
  await pressInDialog(page, 'Send');
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.evaluate(() => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl('/Core/Settings'));
  await expect(page).toHaveURL(/Core\/Settings/);
  settings.resolve();
  await expect(page.getByRole('alert').filter({ hasText: 'may have gone out already' })).toBeVisible();
});

test('a refused text to a large group comes back once no mail is being written, and takes its leaders in again', async ({
  page,
  context,
  service,
}) => {
  const ask = await serviceClient(service);
  const choir = (await ask('Core/Member/ListGroups')).find(({ Value }: { Value: string }) => Value === 'Choir').Key;
  const everybody = { OperationType: BulkOperationType.AddOrRemoveToGroups, SelectAll: true, Page: 0, PageSize: 0 };
  const ExtraInfo = JSON.stringify({ data: { groupsIds: choir, manageOptions: 1 } });
  await ask('Core/Member/ListMembers', { ...everybody, ExtraInfo });
  await signIn(page);
  await chooseForChoir(page, 'Text People');
  const leaders = dialog(page).getByRole('switch', { name: 'Include Group Leaders' });
  // `uncheck` would look before the page has drawn the press.
  await leaders.click();
  await expect(leaders).not.toBeChecked();
  const message = dialog(page).getByRole('textbox', { name: 'Message' });
  await message.fill('No rehearsal today');
  const refusal = { Type: 'error', Message: 'The provider is closed.' };
  const mail = Promise.withResolvers<void>();
  await context.route(/SendSms/, (route) => mail.promise.then(() => route.fulfill({ json: refusal })), { times: 1 });
  await pressInDialog(page, 'Send');
  await chooseForChoir(page, 'Email People');
  const subject = dialog(page).getByRole('textbox', { name: 'Subject' });
  await subject.fill('Summer');
  mail.resolve();
  await expect(page.getByText(refusal.Message)).toBeVisible();
  // Longer than the pause in typing after which questions come.
  await page.waitForTimeout(7000);
  await page.keyboard.type(' picnic');
  await expect(subject).toHaveValue('Summer picnic');
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await pressInDialog(page, 'Cancel');
  await expect(message).toHaveValue('No rehearsal today', { timeout: 20_000 });
  await pressInDialog(page, 'Close');
  await expect(page.getByRole('dialog')).toHaveCount(2);
  await pressInDialog(page, 'Cancel');
  await expect(leaders).not.toBeChecked();
  await leaders.click();
  await expect(leaders).toBeChecked();
  await pressInDialog(page, 'Send');
  await expect(page.getByText('Sent. Recipients:')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a voice message is recorded, removed, recorded again and sent', async ({ page, service }) => {
  // As Firefox says when the microphone is allowed this once.
  await page.addInitScript(() => (Permissions.prototype.query = async () => ({ state: 'prompt' }) as PermissionStatus));
  await signIn(page);
  await writeToChoir(page, 'Text People');
  await choose(page, 'Type', 'Voice Message');
  for (const last of ['Remove the recording', 'Send']) {
    await pressInDialog(page, 'Record');
    await expect(dialog(page).getByRole('timer')).toHaveText(/00:0[1-9]/);
    await pressInDialog(page, 'Stop');
    await expect(dialog(page).getByRole('button', { name: 'Play' })).toBeVisible();
    if (last === 'Send') await pictures(page, 'voice');
    await pressInDialog(page, last);
  }
  await expect(page.getByText('Sent. Recipients:')).toBeVisible();
  expect((await sentMessages(service, { channel: 'voice' }))[0].Attachments).toHaveLength(1);
});

test('an e-mail from a template goes to the parents at its hour, with the attachment that was kept', async ({
  page,
  service,
}) => {
  await signIn(page);
  await writeToChoir(page, 'Email People');
  await dialog(page).getByRole('radio', { name: 'Parents' }).check();
  await expect(dialog(page).getByText(/Email will be sent to \d+ people/)).toBeVisible();
  const subject = dialog(page).getByRole('textbox', { name: 'Subject' });
  await subject.fill('Picnic');
  await choose(page, 'Template', 'Welcome');
  await pressInDialog(page, 'Cancel');
  await expect(subject).toHaveValue('Picnic');
  await choose(page, 'Template', 'Welcome');
  await pressInDialog(page, 'OK');
  await pressInDialog(page, 'Save this as new template');
  await expect(dialog(page).getByRole('combobox', { name: 'Template' })).toHaveText('Welcome - Copy');
  const files = ['one.txt', 'two.txt'].map((name) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) }));
  await dialog(page).locator('pn-uploader input[type=file]').setInputFiles(files);
  await dialog(page)
    .locator('pn-uploader')
    .getByRole('button', { name: /Remove/ })
    .first()
    .click();
  await dialog(page).locator('.jodit-wysiwyg').click();
  // With the cursor in "[FIRST_NAME]", to the HTML and back.
  for (const key of ['ControlOrMeta+Home', 'End', 'ArrowLeft', 'ArrowLeft']) await page.keyboard.press(key);
  for (let time = 0; time < 2; time++) await pressInDialog(page, 'Change mode');
  await page.keyboard.press('ControlOrMeta+End');
  await page.keyboard.press('Enter');
  for (const text of ['Noon', 'Evening']) {
    await pressInDialog(page, 'Insert table');
    await dialog(page).locator('[data-index="1"]').click();
    await page.keyboard.type(text);
    const table = (await dialog(page).locator('.jodit-wysiwyg table').last().boundingBox())!;
    await page.mouse.click(table.x + 30, table.y + table.height + 10);
  }
  await page.keyboard.type('Bring a dish');
  // The next press takes a typed link along.
  await pressInDialog(page, 'Insert link');
  await dialog(page).getByRole('textbox', { name: 'URL' }).click();
  await page.keyboard.type('parish.org/picnic');
  await pressInDialog(page, 'Send later');
  await dialog(page).getByRole('combobox', { name: 'Time' }).click();
  await page.getByRole('option', { name: '02:00 PM' }).click();
  await pictures(page, 'email-scheduled');
  await pressInDialog(page, 'Schedule');
  await expect(page.getByText('Scheduled. Recipients:')).toBeVisible();
  expect(await sentMessages(service, { channel: 'mail' })).toEqual([]);
  await moveClock(page, `${TEST_DAY}T14:00`);
  const [mail] = await sentMessages(service, { channel: 'mail' });
  expect(mail).toMatchObject({ Subject: expect.stringMatching(/^Welcome, \p{L}/u), Attachments: [{ Name: 'two.txt' }] });
  expect(mail.Html).toMatch(
    /Dear \p{L}[^]*>Noon<\/td>[^]*>Evening<\/td>[^]*<\/table><p>Bring a dish<a href="https:\/\/parish.org\/picnic"/u,
  );
});

test('a template with a name in bold between its brackets greets everybody by name, also as it was stored', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const Template = '<p>Dear [<strong>FIRST_NAME</strong>],</p>';
  await ask('Core/Letter/SaveTemplate', { TemplateType: 1, Id: 0, Name: 'Old', Subject: 'Picnic', Template });
  await signIn(page);
  await writeToChoir(page, 'Email People');
  await choose(page, 'Template', 'Old');
  await expect(dialog(page).getByText('Dear')).toBeVisible();
  await pressInDialog(page, 'Send');
  await expect.poll(async () => (await sentMessages(service, { channel: 'mail' }))[0]?.Html).toMatch(/Dear <strong>\p{L}/u);
});

test('what a colleague has written into a template meanwhile is replaced only by whoever says so', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const templates: { Key: number; Value: string }[] = await ask('Core/Letter/ListTemplates?type=1');
  const { Key } = templates.find(({ Value }) => Value === 'Welcome')!;
  const stored = () => ask(`Core/Letter/GetTemplate/${Key}`);
  await signIn(page);
  await writeToChoir(page, 'Email People');
  await choose(page, 'Template', 'Welcome');
  await expect(dialog(page).getByRole('button', { name: 'Update Template' })).toBeVisible();
  await ask('Core/Letter/SaveTemplate', { ...(await stored()), Template: '<p>By Grace</p>' });
  await dialog(page).getByRole('textbox', { name: 'Subject' }).fill('Good morning');
  await pressInDialog(page, 'Update Template');
  await expect.poll(stored).toMatchObject({ Subject: 'Good morning', Template: '<p>By Grace</p>' });
  await dialog(page).locator('[contenteditable=true]').click();
  await page.keyboard.type('By me');
  for (const [answer, kept, Name] of [
    ['Cancel', 'By Grace', 'Hello'],
    ['Save', 'By me', 'Greeting'],
  ]) {
    await pressInDialog(page, 'Update Template');
    await expect(page.getByText('Somebody else has changed this text')).toBeVisible();
    // Others go on while the question stands there.
    await ask('Core/Letter/SaveTemplate', { ...(await stored()), Name });
    await pressInDialog(page, answer);
    await expect.poll(stored).toMatchObject({ Name, Template: expect.stringContaining(kept) });
  }

  // What the colleague has put back is no less theirs.
  await ask('Core/Letter/SaveTemplate', { ...(await stored()), Template: '<p>By Grace</p>' });
  await dialog(page).locator('[contenteditable=true]').click();
  await page.keyboard.type('Once more');
  await pressInDialog(page, 'Update Template');
  await expect(page.getByText('Somebody else has changed this text')).toBeVisible();
});

test('an emptied letter keeps its template, and the question before it is lost, while another format is looked at', async ({
  page,
}) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('button', { name: 'Export', exact: true }).first().click();
  await choose(page, 'Format', 'Letter');
  await choose(page, 'Template', 'Certificate of membership');
  await expect(dialog(page).getByRole('button', { name: 'Update Template' })).toBeVisible();
  await dialog(page).locator('[contenteditable=true]').click();
  await page.keyboard.press('ControlOrMeta+a');
  await page.keyboard.press('Delete');
  await choose(page, 'Format', 'Name Tags');
  await page.keyboard.press('Escape');
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await pressInDialog(page, 'Cancel');
  await choose(page, 'Format', 'Letter');
  await expect(dialog(page).getByRole('button', { name: 'Update Template' })).toBeVisible();
});

test('a notification goes to the one account that is left chosen, once although its answer is lost', async ({
  page,
  service,
}) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: /Notification/ }).click();
  await dialog(page).getByRole('combobox', { name: 'To', exact: true }).click();
  await expect(page.getByRole('option').first()).toBeVisible();
  for (const option of (await page.getByRole('option').all()).slice(1)) await option.click();
  await page.keyboard.press('Escape');
  await expect(dialog(page).getByText('Notification will be sent to 1 person')).toBeVisible();
  await dialog(page).getByRole('textbox', { name: 'Subject' }).fill('Picnic');
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('At noon');
  await page.route(/SendUsersNotification/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await pressInDialog(page, 'Send');
  await expect(dialog(page).getByRole('alert')).toContainText('may have gone out already');
  await expectAccessible(page);
  await pictures(page, 'notification');
  await pressInDialog(page, 'Send');
  await pressInDialog(page, 'Yes');
  await expect(page.getByText('Sent. Recipients: 1.')).toBeVisible();
  expect(await sentMessages(service, { channel: 'push' })).toMatchObject([{ Subject: 'Picnic', Text: 'At noon' }]);
});

test('a device that allows push messages shows what arrives, also after a reload, and a tap opens it', async ({
  page,
  service,
}) => {
  await page.addInitScript(() => localStorage['fcmStatus'] !== 'true' && localStorage.setItem('fcmStatus', 'null'));
  await signIn(page);
  const listens = () => page.waitForResponse(/Notification\/Messages/, { timeout: 60_000 });
  const listening = listens();
  const registered = page.waitForResponse(/SubscribeToDefaultTopics/, { timeout: 60_000 });
  await page.getByRole('button', { name: 'allow' }).waitFor({ timeout: 40_000 });
  await expect(dialog(page).locator(':focus')).toContainText('would like to send');
  await page.keyboard.press('Space');
  await pictures(page, 'push-question');
  await page.getByRole('button', { name: 'allow' }).click();
  await Promise.all([listening, registered]);
  await expect.poll(() => page.evaluate(() => Object.keys(localStorage).join())).toContain('fcm_token_sent_to_server');
  await Promise.all([listens(), page.reload()]);
  const ask = await serviceClient(service);
  const { UserList } = await ask('Core/Member/ListMembers', { OperationType: 19, SelectAll: true });
  const UsersIds = UserList.map(({ Key }: { Key: number }) => Key);
  await ask('Core/Notification/SendUsersNotification', { UsersIds, Subject: '<i>Picnic</i>', Body: 'At noon' });
  const toast = page.locator('pn-toast').getByText('<i>Picnic</i>');
  await toast.waitFor();
  await pictures(page, 'push-toast');
  await toast.click();
  await expect(page).toHaveURL(/Core\/Notifications/);
});
