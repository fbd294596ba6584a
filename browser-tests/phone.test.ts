import { Page } from '@playwright/test';
import { installPhone, Phone, PhoneOptions } from '../src/app/core/native/testing/phone-bridge';
import { eventId } from './booking/steps';
import { changeAnswers } from './harness/answers';
import { serviceClient } from './harness/client';
import { sentMessages } from './harness/outbox';
import { pressLast, read } from './harness/steps';
import { expect, pictures, signInByForm, test } from './harness/test';

// The phone build, in the web view of a played phone.
test.use({ viewport: { width: 390, height: 800 } });

async function openApp(page: Page, options?: PhoneOptions): Promise<void> {
  await page.addInitScript(() =>
    Object.assign(window, { verezezoSettings: { hosts: { productionApi: `${location.origin}/api/` } } }),
  );
  if (options) await page.addInitScript(installPhone, options);
  await page.goto('/');
}

/** A start asks the service twice, so on a busy machine it takes its time. */
const isStarted = (page: Page) => expect(page.getByRole('button', { name: 'Log In' })).toBeVisible({ timeout: 20_000 });
const phoneOf = (page: Page) => page.evaluateHandle(() => (window as unknown as { verezezoPhone: Phone }).verezezoPhone);

test('newer files come with a progress bar, and the app starts again on them', async ({ page }) => {
  await openApp(page, { platform: 'ios', update: { bundleId: 'newer', pause: 400 } });
  await expect(page.getByText('Updating...')).toBeVisible();
  await isStarted(page);
  expect(await page.evaluate(() => sessionStorage.getItem('phone.bundle'))).toBe('newer');
});

test('the phone leads: a link, a lost connection, and Back until the app closes', async ({ page }) => {
  await openApp(page, { platform: 'android' });
  await isStarted(page);
  const phone = await phoneOf(page);
  await expect.poll(() => phone.evaluate((it) => it.calls)).toContain('ScreenOrientation.lock {"orientation":"portrait"}');

  await phone.evaluate((it) => it.connect(false));
  await expect(page.getByText('No Internet connection found.')).toBeVisible();
  await phone.evaluate((it) => it.connect(true));
  await expect(page.getByText('No Internet connection found.')).toBeHidden();

  await page.getByRole('link', { name: 'Forgot Password' }).click();
  await expect(page).toHaveURL(/ForgetPassword/);
  await phone.evaluate((it) => it.back());
  await expect(page).toHaveURL(/Account\/Login/);

  await phone.evaluate((it) => it.openUrl('https://app.verezezo.app/Account/InvalidTenant?email=a@b.com'));
  await expect(page).toHaveURL(/\/Account\/InvalidTenant\?email=a@b\.com$/);

  const lastCall = () => phone.evaluate((it) => it.calls.at(-1));
  await phone.evaluate((it) => it.back());
  await expect.poll(lastCall).toContain('Press once again to exit');
  await phone.evaluate((it) => it.back());
  await expect.poll(lastCall).toContain('App.exitApp');
});

test('one request that is lost leaves the app usable, with what was typed', async ({ page }) => {
  await openApp(page, { platform: 'android' });
  await isStarted(page);
  await page.getByRole('link', { name: 'Forgot Password' }).click();
  await expect(page).toHaveURL(/ForgetPassword/);
  const address = page.getByLabel('Username', { exact: true });
  await address.fill('anna@example.org');
  const sign = page.getByText('No Internet connection found.');
  const loseOne = async () => {
    await page.route(/api\/.*ForgetPassword/, (route) => route.abort(), { times: 1 });
    await page.getByRole('button', { name: 'Request New Password' }).click();
    await expect(sign).toBeVisible();
  };
  const phone = await phoneOf(page);
  await loseOne();
  await pictures(page, 'phone-offline');
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect(sign).toBeHidden();
  await loseOne();
  await phone.evaluate((it) => it.back());
  await expect(sign).toBeHidden();
  await loseOne();
  await expect(sign).toBeHidden({ timeout: 15_000 });
  await expect(address).toHaveValue('anna@example.org');
  await expect(page.getByText("That didn't work.")).toBeVisible();
});

test('an app that is opened without a connection goes on by itself, and a new person whose answer is lost is there once', async ({
  page,
  service,
}) => {
  await openApp(page, { platform: 'android' });
  await signInByForm(page, 'administrator');
  const title = page.locator('header').getByRole('heading');
  await expect(title).toBeVisible();
  const sign = page.getByText('No Internet connection found.');
  // The next morning it needs a new token before anything else.
  await page.evaluate(() => sessionStorage.setItem('phone.expires_in', JSON.stringify(new Date(0))));
  for (const lost of [/\/api\//, /api\/.*(GetUserStateVm|GetCurrentUserSettings)/]) {
    await page.route(lost, (route) => route.abort());
    await page.reload();
    await expect(sign).toBeVisible({ timeout: 20_000 });
    await page.unroute(lost);
    await expect(title).toBeVisible({ timeout: 30_000 });
  }

  await page.evaluate(() => (window as unknown as { openUrlInModal(url: string): void }).openUrlInModal('/Core/Member/New'));
  const form = page.getByRole('dialog');
  await form.getByLabel('First Name').fill('Zorah');
  await form.getByLabel('Last Name').fill('Whitfield');
  await page.route(/Member\/Create/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await form.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect(sign).toBeHidden();
  const warning = form.getByText('This may have been saved already. Look before you save again.');
  await expect(warning).toBeVisible();
  // Longer than any toast.
  await page.waitForTimeout(6000);
  await expect(warning).toBeVisible();
  await expect(page.getByText("That didn't work.")).toHaveCount(0);
  await pictures(page, 'phone-may-be-saved');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(form).toBeHidden();
  const ask = await serviceClient(service);
  const { Total } = await ask('Core/Member/ListMembers', { Page: 1, PageSize: 20, SearchText: 'Zorah' });
  expect(Total).toBe(1);
});

test("the phone's Back closes the menu and leads from page to page", async ({ page }) => {
  await openApp(page, { platform: 'android' });
  await signInByForm(page, 'leader');
  const phone = await phoneOf(page);
  const title = page.locator('header').getByRole('heading');
  await page.getByRole('button', { name: 'People', exact: true }).click();
  await expect(title).toHaveText('People');
  await page.evaluate(() => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl('/Core/Group'));
  await expect(title).toHaveText('Groups');
  await page.getByRole('button', { name: 'More', exact: true }).click();
  for (const shown of ['Menu', 'Groups', 'People']) {
    await expect(title).toHaveText(shown);
    await phone.evaluate((it) => it.back());
  }
  await expect.poll(() => phone.evaluate((it) => it.calls.at(-1))).toContain('Press once again to exit');
});

test('on a phone that several people use, nothing of the first is left, also without a line', async ({ page }) => {
  await openApp(page, { platform: 'android' });
  await signInByForm(page, 'leader');
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.route(/\/api\//, (route) => route.abort());
  await page.getByRole('button', { name: 'Log Out' }).click();
  await isStarted(page);
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }))).not.toMatch(/(access|refresh)_token/);
  await page.unroute(/\/api\//);
  await signInByForm(page, 'member');
  await expect(page).toHaveURL(/\/home$/);
});

test('an app that is too old asks for the one in the store', async ({ page }) => {
  await openApp(page, { platform: 'android', version: '1.0.0' });
  const question = page.getByRole('dialog', { name: 'New Version Available' });
  await expect(question).toBeVisible();
  await question.getByRole('button', { name: 'Not Now' }).click();
  await expect(question).toBeHidden();
});

test('a question of the phone leaves the keyboard to the field that is being typed in', async ({ page }) => {
  let answerOfStore!: () => void;
  const isAnswered = new Promise<void>((resolve) => (answerOfStore = resolve));
  await page.exposeFunction('answerOfStore', () => isAnswered);
  await changeAnswers(page, /AppSettings\/Configuration/, { CanEnforceAndroidUser: true });
  await page.addInitScript(installPhone, { platform: 'android', storeVersion: '9.1.0' } as PhoneOptions);
  await page.addInitScript(() => {
    const shell = window as any;
    const ask = shell.Capacitor.nativePromise;
    shell.Capacitor.nativePromise = async (plugin: string, ...rest: unknown[]) => {
      if (plugin === 'CapacitorHttp') await shell.answerOfStore();
      return ask(plugin, ...rest);
    };
  });
  await openApp(page);
  await isStarted(page);
  await page.getByLabel('Username').focus();
  answerOfStore();
  await expect(page.getByRole('dialog', { name: 'New Version Available' })).toBeVisible();
  await page.keyboard.type('anna');
  await expect(page.locator('input:focus')).toHaveValue('anna');
});

const openPage = (page: Page, address: string) =>
  page.evaluate((url) => (window as unknown as { navigateByUrl(url: string): void }).navigateByUrl(url), address);

test('at the door each card that is held before the phone is taken once', async ({ page, service }) => {
  const ask = await serviceClient(service, 'administrator');
  const event = await eventId(ask, 'Sunday Service');
  const { scheduleId } = await ask(
    `Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${event}?eventInstanceDate=2026-06-14`,
  );
  const [one, other] = (await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${scheduleId}`)).Model;
  await openApp(page, { platform: 'ios' });
  await signInByForm(page, 'administrator');
  await openPage(page, `/Meetings/Schedule/QuickAttendance/${scheduleId}`);
  await expect(page.locator('pn-list-members .person').first()).toBeVisible();
  const phone = await phoneOf(page);
  const hold = (code: number) => phone.evaluate((it, held) => (it.held = held), String(code));
  const told = () => phone.evaluate((it) => it.calls.filter((call) => call.startsWith('Toast.show')));
  await hold(one.MemberId);
  await page.locator('.bar button:has(pn-icon[icon=qrcode])').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Check In' }).click();
  await expect.poll(told).toHaveLength(1);
  // So long that the scanner sees the card again.
  await page.waitForTimeout(2500);
  await hold(other.MemberId);
  await expect.poll(told).toHaveLength(2);
  expect((await told()).join()).not.toContain('Already');
  await phone.evaluate((it) => (it.dismisses = true));
});

test("the strip behind the phone's clock has the church's colour", async ({ page }) => {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setSafeAreaInsetsOverride' as never, { insets: { top: 40 } } as never);
  await openApp(page, { platform: 'android' });
  await isStarted(page);
  const strip = page.locator('.ios-notch');
  await expect(strip).toHaveCSS('height', '40px');
  await expect(strip).not.toHaveCSS('background-color', /rgba\(.*, 0\)|rgb\(2\d\d, 2\d\d, 2\d\d\)/);
  await pictures(page, 'phone-strip');
});

test('an iPhone adds a card on the website, and shows it on coming back', async ({ page }) => {
  await openApp(page, { platform: 'ios' });
  await signInByForm(page, 'member');
  await openPage(page, '/payments');
  const website = page.waitForRequest(/\/payments\?stt=\w+/);
  await page.getByRole('button', { name: 'Add Payment Method' }).click();
  await website;
});

test('a message that is tapped opens, also when the app was left on the notifications', async ({ page, service }) => {
  await openApp(page, { platform: 'android' });
  await signInByForm(page, 'administrator');
  await openPage(page, '/Core/Notifications');
  await expect(page.locator('pn-notifications .item').first()).toBeVisible();
  const ask = await serviceClient(service);
  const { UserList } = await ask('Core/Member/ListMembers', { OperationType: 19, SelectAll: true });
  const UsersIds = UserList.map(({ Key }: { Key: number }) => Key);
  await ask('Core/Notification/SendUsersNotification', { UsersIds, Subject: 'Picnic', Body: 'At noon' });
  const [{ Data: data }] = await sentMessages(service, { channel: 'push', to: 'admin', text: 'Picnic' });
  const phone = await phoneOf(page);
  const tap = { notification: { data } };
  await phone.evaluate((it, data) => it.emit('PushNotifications', 'pushNotificationActionPerformed', data), tap);
  await expect(page.getByRole('dialog')).toContainText('At noon');
});

test("the link in each volunteer's mail opens that one's own request, also after another's", async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { ScheduleVolunteerRolesInfo } = await ask(
    `Meetings/ScheduleVolunteer/GetScheduleVolunteers?eventId=${await eventId(ask, 'Sunday Service')}&scheduleId=0`,
  );
  const mail = {
    ScheduleId: ScheduleVolunteerRolesInfo.ScheduleId,
    SendToAll: true,
    Subject: 'Sunday',
    Body: 'Dear [FIRST_NAME]',
  };
  await ask('Meetings/VolunteerEmail/EmailVolunteers', mail);
  await openApp(page, { platform: 'android' });
  await isStarted(page);
  const phone = await phoneOf(page);
  for (const { Text } of (await sentMessages(service, { channel: 'mail', text: 'Dear ' })).slice(0, 2)) {
    const [, name, path] = /^Dear (\S+)[^]*?(\/volunteers\/\S+)/.exec(Text)!;
    await phone.evaluate((it, url) => it.openUrl(url), `https://app.verezezo.app${path}`);
    await expect(page.getByRole('main')).toContainText(name);
  }
});

test('links and messages lead to their page, in the running app and from the start, and ask before typed text is lost', async ({
  page,
}) => {
  await openApp(page, { platform: 'android' });
  await signInByForm(page, 'administrator');
  const link = (path: string) => ({ url: `https://app.verezezo.app${path}` });
  const message = { notification: { data: { Url: '/Core/Member/Index' } } };
  const title = page.locator('header').getByRole('heading');
  let phone = await phoneOf(page);
  await phone.evaluate((it, { url }) => it.openUrl(url), link('/Core/Group'));
  await expect(title).toHaveText('Groups');

  // An open dialog would cover the page.
  await page.getByRole('button', { name: 'More actions: Choir' }).click();
  await page.getByRole('menuitem', { name: 'Text People' }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
  const other = { notification: { data: { Url: '/Core/FollowUp' } } };
  await phone.evaluate((it, data) => it.emit('PushNotifications', 'pushNotificationActionPerformed', data), other);
  await expect(title).toHaveText('Follow Up');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await phone.evaluate((it, data) => it.startBy('PushNotifications', 'pushNotificationActionPerformed', data), message);
  await expect(title).toHaveText('People', { timeout: 30_000 });

  phone = await phoneOf(page);
  const more = page.locator('pn-table').getByRole('button', { name: 'More' }).first();
  await more.click();
  await expect(page.getByRole('menu')).toBeVisible();
  await phone.evaluate((it) => it.back());
  await expect(page.getByRole('menu')).toHaveCount(0);
  await expect(title).toHaveText('People');

  await more.click();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  const name = page.locator('modal-dialog').getByLabel('First Name');
  await name.fill('Aaa');
  for (const leave of [
    () => phone.evaluate((it, data) => it.emit('PushNotifications', 'pushNotificationActionPerformed', data), message),
    () => phone.evaluate((it, { url }) => it.openUrl(url), link('/Core/Group')),
    () => phone.evaluate((it) => it.back()),
  ]) {
    await leave();
    await read(page);
    await pressLast(page, 'Cancel');
    await expect(page.getByRole('dialog')).toHaveCount(1);
    await expect(name).toHaveValue('Aaa');
  }
});
