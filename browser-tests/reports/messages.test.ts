import { Page } from '@playwright/test';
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

const LATER = { IsScheduled: true, IsScheduledEmail: true, SendDate: '2026-06-20T10:00' };

/** A sound file of a minute's silence. */
function recording(): Buffer {
  const [rate, length] = [8000, 8000 * 60];
  const file = Buffer.alloc(44 + length, 128);
  file.write('RIFF....WAVEfmt ....................data');
  const numbers = { 4: 36 + length, 16: 16, 20: 0x10001, 24: rate, 28: rate, 32: 0x80001, 40: length };
  for (const [at, value] of Object.entries(numbers)) file.writeUInt32LE(value, Number(at));
  return file;
}

async function recipient(page: Page) {
  const service = await serviceOf(page);
  const [{ Key, Value }] = await service.get('Core/Member/ListLightMembers?text=member@demo.church');
  return { service, name: Value as string, SelectedIds: [{ MemberId: Key }] };
}

const idOf = (uploaded: number | { AttachmentId: number }) => (typeof uploaded === 'number' ? uploaded : uploaded.AttachmentId);

test('sent texts are read, played, answered and, while they wait, deleted', async ({ page }) => {
  const { service, name, SelectedIds } = await recipient(page);
  const voice = await service.upload('Core/Communication/SaveVoiceFile', 'voice.wav', 'audio/wav', recording());
  const VoiceAttachment = { AttachmentId: idOf(voice) };
  await service.post('Core/Communication/SendSms', { SelectedIds, Type: 2, VoiceLength: 1, VoiceAttachment });
  await service.post('Core/Communication/SendSms', { SelectedIds, Message: 'Later &Id=7 <b>', ...LATER });
  await signIn(page);
  await openReport(page, 'Text History');
  await expect(page.getByText(/Total Sent Messages: \d+/)).toBeVisible();
  await expect(rowsOf(page)).toHaveCount(4);
  await expectAccessible(page);
  await pictures(page, 'texts');

  await page.getByRole('button', { name: 'Later &Id=7 <b>', exact: true }).click();
  await expect(page.getByRole('dialog')).toContainText('Later &Id=7 <b>');
  await closeDialog(page);

  let fetches = 0;
  page.on('request', (request) => (fetches += Number(request.url().includes('GetFile'))));
  const fetched = page.waitForResponse(/GetFile/);
  await page.getByRole('button', { name: 'Play the voice message' }).click();
  await (await fetched).finished();
  for (const action of ['Stop', 'Play', 'Stop']) await page.getByRole('button', { name: `${action} the voice message` }).click();
  expect(fetches).toBe(1);

  await expect(rowsOf(page).getByRole('button', { name: 'More' })).toHaveCount(1);
  await fromMenu(rowsOf(page).first(), 'Delete');
  await confirm(page, 'delete this item', 'Delete');
  await expect(rowsOf(page)).toHaveCount(3);

  await rowsOf(page).last().getByRole('cell').nth(1).getByRole('button').click();
  const dialog = page.getByRole('dialog', { name: 'Recipients' });
  await expect(rowsOf(dialog).first()).toContainText('Sent');
  await expectAccessible(page);
  await pictures(page, 'text-recipients');
  await choose(page, 'Filter by', 'Failed');
  await expect(dialog.getByText('NO DATA FOUND')).toBeVisible();
  await choose(page, 'Filter by', 'Sent');
  expect((await exportedRows(page, dialog)).length).toBeGreaterThan(2);
  await fromMenu(rowsOf(dialog).first(), 'Reply');
  const compose = page.locator('mat-dialog-container').nth(1);
  await compose.locator('textarea').fill('Good to hear');
  await compose.getByRole('button', { name: 'Send', exact: true }).click();
  await expect(compose).toHaveCount(0);
  await closeDialog(page);
  await expect(rowsOf(page)).toHaveCount(4);

  await fillIn(page.getByRole('textbox', { name: 'Start Date' }), '06/10/2026');
  await page.getByRole('combobox', { name: 'Person' }).fill(name.split(' ', 2).join(' '));
  await page.getByRole('option', { name }).first().click();
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveText([/Voice message/]);
  expect(await exportedRows(page)).toHaveLength(1);
});

test('an address that names a text shows its replies over the report', async ({ page }) => {
  const { Data } = await (await serviceOf(page)).get('Core/Communication/List');
  await signIn(page, 'administrator', `/Core/Report/SMS/${Data[0].Id}`);
  await expect(page.getByRole('dialog')).toContainText('It was a joy.');
  await closeDialog(page);
  await expect(page).toHaveURL(/Report\/SMS$/);
  await rowsOf(page).last().getByRole('cell').nth(4).getByRole('button').click();
  await expect(page.getByRole('dialog')).toContainText('Sorry, not this week.');
});

test('an e-mail is read without its script, its file is saved, and a recipient is opened', async ({ page }) => {
  const { service, name, SelectedIds } = await recipient(page);
  const file = await service.upload('Core/Communication/UploadEmailAttachment', 'songs.txt', 'text/plain', Buffer.from('La'));
  const Body = '<p><b>Welcome</b><img alt="" src="x:" onerror="document.title=1"></p><script>document.title=1</script>';
  const mail = { SelectedIds, Subject: 'Songs', Body, AttachedFilesPaths: [{ AttachmentId: idOf(file) }] };
  await service.post('Core/Communication/SendEmail', { ...mail, ...LATER });
  await signIn(page);
  await openReport(page, 'Email History');
  await page.getByRole('button', { name: 'Songs', exact: true }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.locator('b')).toHaveText('Welcome');
  await expect(dialog.locator('script, [onerror]')).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'email');
  const saved = page.waitForEvent('download');
  await dialog.getByRole('button', { name: 'songs.txt' }).click();
  expect((await saved).suggestedFilename()).toBe('songs.txt');
  await closeDialog(page);

  await rowsOf(page).first().getByRole('button', { name: '1', exact: true }).click();
  await rowsOf(dialog).getByRole('button', { name }).click();
  await expect(page.locator('pn-recipients-details')).toHaveCount(0);
  await expect(dialog).toContainText('member@demo.church');
  await closeDialog(page);

  await fromMenu(rowsOf(page).first(), 'Delete');
  await confirm(page, 'delete this item', 'Delete');
  await expect(rowsOf(page)).toHaveText([/The songs for the feast/]);
});

test('a notification is read with its recipients, and deleted', async ({ page }) => {
  const { service, name } = await recipient(page);
  const UsersIds = (await service.get('Account/GetUsers')).map(({ Key }: { Key: number }) => Key);
  await service.post('Core/Notification/SendUsersNotification', { UsersIds, Subject: 'Picnic', Body: 'Bring a hat', ...LATER });
  await signIn(page);
  await openReport(page, 'Notification History');
  await page.getByRole('button', { name: 'Picnic', exact: true }).click();
  await expect(page.getByRole('dialog')).toContainText('Bring a hat');
  await closeDialog(page);
  await expectAccessible(page);
  await pictures(page, 'notifications');

  await rowsOf(page).first().getByRole('cell').nth(3).getByRole('button').click();
  await page.getByRole('dialog').getByPlaceholder('Search by name').fill(name);
  await expect(rowsOf(page.getByRole('dialog'))).toHaveText([name]);
  await closeDialog(page);
  await fromMenu(rowsOf(page).first(), 'Delete');
  await confirm(page, 'delete this item', 'Delete');
  await expect(page.getByText('NO DATA FOUND')).toBeVisible();
  expect(await exportedRows(page)).toEqual([]);
});
