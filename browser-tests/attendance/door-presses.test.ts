import type { Locator, Page } from '@playwright/test';
import { loseAnswer } from '../harness/answers';
import { waitUntilAtRest } from '../harness/at-rest';
import { followServiceClock, moveClock } from '../harness/clock';
import { holdUp } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';
import { attended, occurrenceOf } from './occurrence';

test.use({ today: '2026-06-14T10:15' });

/** Its people have no relatives on the list, and their tags are printed. */
test.beforeEach(({ context }) => context.addInitScript(() => (window.print = () => undefined)));
const alone = (page: Page) =>
  page
    .locator('.person')
    .filter({ has: page.locator('button[aria-pressed=false]'), hasNot: page.locator('button[aria-pressed=true]') });
const nameOf = async (page: Page, at: number) => (await alone(page).nth(at).locator('.name').innerText()).trim();

test('while a colleague checks people in, each tap checks in who stood under the finger', async ({ page, browser, service }) => {
  const { door } = await occurrenceOf(page, 'Sunday School');
  const tablet = await (
    await browser.newContext({ baseURL: service.url, hasTouch: true, viewport: { width: 820, height: 1100 } })
  ).newPage();
  await followServiceClock(tablet.context());
  await tablet.addInitScript(() => (window.print = () => undefined));
  await Promise.all([page.goto(door), signIn(tablet, 'administrator', door)]);
  for (const device of [page, tablet]) await expect(attended(device, 0)).toBeVisible();
  for (const device of [page, tablet]) await device.getByRole('tab', { name: /^Absent/ }).click();
  const buttonOf = (device: Page, name: string) => alone(device).filter({ hasText: name }).locator('button[aria-pressed]');

  // The list moves while the finger is down.
  const names = [await nameOf(tablet, 0), await nameOf(tablet, 4)];
  const { x, y, width, height } = (await buttonOf(tablet, names[1]).boundingBox())!;
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  const finger = await tablet.context().newCDPSession(tablet);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  await buttonOf(page, names[0]).click();
  await expect(attended(tablet, 1)).toBeVisible();
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await expect(attended(tablet, 2)).toBeVisible();

  // Both go on as fast as they read, without waiting for each other or for an answer.
  await holdUp(tablet, /AddOrRemoveAttendance/);
  for (let count = 0; count < 8; count++) {
    await tablet.waitForTimeout(650);
    const [own, other] = [await nameOf(tablet, 1), await nameOf(tablet, 8)];
    names.push(own, other);
    await Promise.all([buttonOf(page, other).click(), buttonOf(tablet, own).tap()]);
  }
  await expect(attended(tablet, names.length)).toBeVisible();
  await tablet.unrouteAll({ behavior: 'wait' });

  /** The second tap comes 0.3 s after the first, however busy the machine is. */
  const tapTwice = async (button: Locator, count: number) => {
    // A tap sooner after the last one counts as its second half.
    await tablet.waitForTimeout(650);
    const { x, y, width, height } = (await button.boundingBox())!;
    const points = [{ x: x + width / 2, y: y + height / 2 }];
    const begun = Date.now() / 1000;
    for (const at of [begun, begun + 0.3]) {
      await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: points, timestamp: at });
      await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: at + 0.05 });
      await expect(attended(tablet, count)).toBeVisible();
    }
    await tablet.waitForTimeout(300);
    await expect(attended(tablet, count)).toBeVisible();
  };
  // The next person has moved up to where the finger comes down again.
  names.push(await nameOf(tablet, 1));
  await tapTwice(buttonOf(tablet, names.at(-1)!), names.length);
  await attended(tablet, names.length).tap();
  // The lines out of sight are drawn a moment later.
  const there = async () => (await tablet.locator('.person .name').allInnerTexts()).map((name) => name.trim()).sort();
  await expect.poll(there).toEqual(names.sort());

  // The second tap of a hasty greeter meets the button that checks out.
  await tablet.getByRole('tab', { name: /^All/ }).tap();
  const checkedOut: string[] = [];
  tablet.on('request', (request) => request.url().includes('CheckOut') && checkedOut.push(request.url()));
  const absent = tablet.getByRole('button', { name: /^Check In/, pressed: false });
  await tapTwice(absent.first(), names.length + 1);
  expect(checkedOut).toEqual([]);

  const tapQuickly = async (points: { x: number; y: number }[]) => {
    await tablet.waitForTimeout(650);
    let timestamp = Date.now() / 1000;
    for (const { x, y } of points) {
      await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }], timestamp });
      await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: timestamp + 0.05 });
      timestamp += 0.2;
    }
  };
  // Here no rows move, so whoever calls a roll may tap as quickly as they like.
  await absent.nth(4).scrollIntoViewIfNeeded();
  const next = await Promise.all([1, 2, 3].map((at) => absent.nth(at).boundingBox()));
  await tapQuickly(next.map((box) => ({ x: box!.x + 9, y: box!.y + 9 })));
  await expect(attended(tablet, names.length + 4)).toBeVisible();

  // On a phone, a finger that trembles meets the next person's button.
  await tablet.setViewportSize({ width: 390, height: 844 });
  const checkOut = tablet.getByRole('button', { name: /^Check Out/ }).nth(5);
  await checkOut.scrollIntoViewIfNeeded();
  const out = (await checkOut.boundingBox())!;
  await tapQuickly([-3, 9].map((below) => ({ x: out.x + 20, y: out.y + out.height + below })));
  await expect.poll(() => checkedOut.length).toBe(1);
  await tablet.waitForTimeout(300);
  await expect(tablet.getByRole('tab', { name: `(${names.length + 4})` })).toBeVisible();
  await tablet.context().close();
});

test("a colleague's check-in leaves the rows in place until one's own next tap", async ({ page, context }) => {
  const { door } = await occurrenceOf(page, 'Sunday School');
  const other = await context.newPage();
  for (const device of [page, other]) {
    await device.goto(door);
    await device.getByRole('tab', { name: /^Absent/ }).click();
    await expect(alone(device).first()).toBeVisible();
  }
  const checkInNext = () => alone(other).first().locator('button[aria-pressed]').click();
  // The lines out of sight are drawn a moment later.
  const names = async () => (await page.locator('.person .name').allInnerTexts()).slice(0, 9);
  const everybody = await names();
  // The first check-in of an occurrence makes all devices load its list again.
  const loaded = page.waitForResponse(/ListQuickAttendanceMembers/);
  await checkInNext();
  await loaded;
  await page.waitForTimeout(200);
  expect(await names()).toEqual(everybody);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  await expect(page.getByRole('button', { pressed: true, name: /^Check In/ })).toHaveCount(0);

  const before = await names();
  await checkInNext();
  await expect(attended(page, 2)).toBeVisible();
  expect(await names()).toEqual(before);
  // It would lie where the finger comes down.
  await expect(page.getByRole('button', { name: /^Check Out/ })).toHaveCount(0);
  // By now a press on the green button is no slip. Still it takes nobody back, and a second one meets nobody else.
  await page.waitForTimeout(1000);
  await page.getByRole('button', { pressed: true, name: /^Check In/ }).click();
  await page.waitForTimeout(100);
  expect(await names()).toEqual(before);
  await expect(attended(page, 2)).toBeVisible();
  // That row leaves with the next own check-in. Whoever calls a roll by keyboard misses nobody then.
  await page.getByRole('button', { name: `Check In: ${before[2]}` }).focus();
  await page.keyboard.press('Enter');
  await expect(page.locator('.person:focus-within')).toContainText(before[3]);
  // Nor when a colleague checks in whoever is next, and the list is loaded again.
  await other.getByRole('button', { name: `Check In: ${before[3]}` }).click();
  await expect(attended(page, 4)).toBeVisible();
  const loadedAgain = page.waitForResponse(/ListQuickAttendanceMembers/);
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await loadedAgain;
  await page.waitForTimeout(200);
  await expect(page.locator('.person:focus-within')).toContainText(before[3]);

  // Nor do the rows of a search move.
  await page.getByRole('searchbox').fill('a');
  const found = await names();
  await other.getByRole('button', { name: `Check In: ${found[0]}` }).click();
  await expect(attended(page, 5)).toBeVisible();
  expect(await names()).toEqual(found);
});

test('a greeter finds people by keyboard: after Enter the next name is typed, in the whole list too', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  await expect(page.getByRole('heading', { level: 1 })).toContainText('Sunday School');
  await expect(page).toHaveTitle('Sunday School');
  await page.getByRole('tab', { name: /^All/ }).click();
  const box = page.getByRole('searchbox');
  const names = [await nameOf(page, 0), await nameOf(page, 3)];
  await box.focus();
  for (const [count, name] of names.entries()) {
    await page.keyboard.type(name, { delay: 80 });
    await expect(page.locator('.person').nth(4)).toBeHidden();
    await page.getByRole('button', { name: `Check In: ${name}` }).focus();
    await page.keyboard.press('Enter');
    await expect(attended(page, count + 1)).toBeVisible();
    await expect(box).toBeFocused();
  }
  // A press on somebody whose check-in is still on its way changes nothing.
  await expect(page.locator('.person .busy')).toHaveCount(0);
  // After the mouse, too: on the button, the next card before a code reader would take that person back.
  // Safari focuses no pressed button, but the panel around it.
  await page.evaluate(() => {
    const asSafari = (press: Event) => (press.preventDefault(), document.querySelector<HTMLElement>('.panel')!.focus());
    addEventListener('mousedown', asSafari, { once: true });
  });
  await page.getByRole('button', { name: `Check In: ${names[1]}` }).click();
  await expect(attended(page, 1)).toBeVisible();
  await expect(box).toBeFocused();
  await page.getByRole('button', { name: 'Clear' }).click();
  await expect(box).toHaveValue('');
  await expect(box).toBeFocused();
  await expect(page.locator('.person').nth(5)).toBeVisible();

  // Whose button had the focus is scrolled away, and Enter must not check in whoever is drawn with it now.
  await alone(page).first().locator('button[aria-pressed]').last().focus();
  await expect(async () => {
    await page.keyboard.press('PageDown');
    await expect(page.locator('cdk-virtual-scroll-viewport')).toBeFocused({ timeout: 500 });
  }).toPass({ timeout: 10_000 });
});

test("a code reader's card counts for its own person, whatever was pressed before", async ({ page }) => {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday Service');
  const { Model } = await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`);
  await page.goto(door);
  await expect(attended(page, 0)).toBeVisible();
  const backdrop = page.locator('.cdk-overlay-backdrop');
  const presses = [
    () => page.getByRole('tab', { name: /^All/ }).click(),
    async () => {
      await page.locator('pn-check-in-out-btn button[aria-haspopup]').first().click();
      await backdrop.click({ position: { x: 5, y: 5 } });
    },
    // Somebody changes their mind: the mouse is released beside the button, which keeps the focus.
    async () => {
      await page.locator('pn-check-in-out-btn button[aria-pressed=false]').first().hover();
      await page.mouse.down();
      await page.getByRole('searchbox').hover();
      await page.mouse.up();
    },
  ];
  for (const [count, press] of presses.entries()) {
    const { MemberId, FullName } = (Model as { MemberId: number; FullName: string }[]).at(-1 - count)!;
    await press();
    await expect(backdrop).toHaveCount(0);
    // A busy machine still draws the list, and nobody holds a card there so soon.
    await waitUntilAtRest(page);
    await page.keyboard.type(`${MemberId}\n`);
    await expect(page.getByText(`${FullName} Attended Successfully`)).toBeVisible();
    await expect(attended(page, count + 1)).toBeVisible();
  }
  // On an Arabic keyboard, the "b" of somebody's booking is another letter: its number is no member's all the same.
  await page.evaluate((number) => {
    for (const key of ['لا', ...`${number}`, 'Enter'])
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key, code: key === 'لا' ? 'KeyB' : '', bubbles: true }));
  }, Model[0].MemberId);
  await expect(page.locator('.toast-warning')).toContainText('NO DATA FOUND');
});

test('whoever is refused and pressed again has made no room for the next person', async ({ page }) => {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday School');
  const { Model } = await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`);
  await page.goto(door);
  const gone = await nameOf(page, 0);
  const { MemberId } = (Model as { MemberId: number; FullName: string }[]).find(({ FullName }) => FullName === gone)!;
  await ask(`Core/Member/Delete?id=${MemberId}`, {});
  const { x, y } = (await alone(page).first().locator('button[aria-pressed]').boundingBox())!;
  for (const _press of ['first', 'again']) {
    const refused = page.waitForResponse(/AddOrRemoveAttendance/);
    await page.mouse.click(x + 9, y + 9);
    await refused;
    await page.waitForTimeout(1000);
  }
  expect(await nameOf(page, 0)).toBe(gone);
  await expect(attended(page, 0)).toBeVisible();
});

test('whoever a dropped line left out is named until they are checked in', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  const names = [await nameOf(page, 0), await nameOf(page, 1)];
  const checkIn = (name: string) => alone(page).filter({ hasText: name }).locator('button[aria-pressed]').click();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort());
  for (const name of names) await checkIn(name);
  const notice = page.locator('.toast-error:not(.toast-out)');
  await expect(notice).toHaveText(new RegExp(`${names.join(', ')}: That didn't work`));
  await page.unroute(/AddOrRemoveAttendance/);
  await checkIn(names[0]);
  await expect(notice).toHaveText(new RegExp(`×?\\s*${names[1]}: That didn't work`));
  await checkIn(names[1]);
  await expect(notice).toHaveCount(0);
  await expect(attended(page, 2)).toBeVisible();
});

test('whom a dropped line left out a reload asks about, and one press checks them all in', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort());
  const notice = page.locator('.toast-error:not(.toast-out)');
  for (const count of [1, 2, 3]) {
    const name = await nameOf(page, count);
    await alone(page).nth(count).locator('button[aria-pressed]').click();
    await expect(notice).toContainText(name);
  }
  let asked = 0;
  page.on('dialog', (question) => (asked++, void question.dismiss()));
  await page.evaluate(() => location.reload());
  await expect.poll(() => asked).toBe(1);
  await page.unroute(/AddOrRemoveAttendance/);
  const stored = page.waitForResponse(/AddOrRemoveAttendance/);
  await notice.getByRole('button', { name: 'Try Again' }).click();
  await stored;
  await expect(attended(page, 3)).toBeVisible();
  await expect(notice).toHaveCount(0);
  await page.reload();
  await expect(attended(page, 3)).toBeVisible();
  expect(asked).toBe(1);
});

test('whom a dropped line left out is checked in although another of them was deleted meanwhile', async ({ page, context }) => {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday School');
  const { Model } = await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`);
  await page.goto(door);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  const notice = page.locator('.toast-error:not(.toast-out)');
  const all = page.getByRole('tab', { name: /^All/ });
  let gone = '';
  await context.setOffline(true);
  for (const at of [0, 1, 2]) {
    gone = await nameOf(page, at);
    await alone(page).nth(at).locator('button[aria-pressed]').click();
    await expect(notice).toContainText(gone);
  }
  const { MemberId } = (Model as { MemberId: number; FullName: string }[]).find(({ FullName }) => FullName === gone)!;
  await ask(`Core/Member/Delete?id=${MemberId}`, {});
  const everybody = (await all.textContent())!;
  await context.setOffline(false);
  await expect(all).not.toHaveText(everybody);
  await notice.getByRole('button', { name: 'Try Again' }).click();
  await expect(attended(page, 2)).toBeVisible();
});

test("whoever signs in next can't send what the last greeter has left unsaved", async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort());
  await alone(page).first().locator('button[aria-pressed]').click();
  const again = page.getByRole('button', { name: 'Try Again' });
  await expect(again).toBeVisible();
  await page.getByRole('button', { name: 'Log Out' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await expect(again).toHaveCount(0);
});

test('a tab that was pressed before the list is there stays', async ({ page }) => {
  const { door } = await occurrenceOf(page, 'Sunday School');
  await holdUp(page, /ListQuickAttendanceMembers/);
  await page.goto(door);
  const absent = page.getByRole('tab', { name: /^Absent/ });
  await absent.click();
  await expect(alone(page).first()).toBeVisible();
  await expect(absent).toHaveAttribute('aria-selected', 'true');
});

test('a roll is called by keyboard, from row to row', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  const focused = page.locator('.person:focus-within');
  await page.getByRole('tab', { name: /^Absent/ }).click();
  const names = [await nameOf(page, 0), await nameOf(page, 1), await nameOf(page, 2)];
  await alone(page).first().locator('button[aria-pressed]').focus();
  for (const at of [0, 1]) {
    // Held down a little too long, it is still one person's.
    for (const _ of [1, 2, 3]) await page.keyboard.down('Enter');
    await page.keyboard.up('Enter');
    await expect(attended(page, at + 1)).toBeVisible();
    await expect(focused).toContainText(names[at + 1]);
    await page.keyboard.press('Tab');
    await page.keyboard.press('Tab');
  }
  await page.getByRole('tab', { name: /^All/ }).click();
  await page.getByRole('button', { name: `Check In: ${names[2]}` }).focus();
  for (const _ of [1, 2, 3]) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(attended(page, 3)).toBeVisible();
  await page.waitForTimeout(300);
  await expect(attended(page, 3)).toBeVisible();
  await expect(page.getByRole('button', { name: `Check In: ${names[2]}` })).toBeFocused();
});

test("the notice of a dropped line lies over neither the search nor the list, and ends with the other greeter's check-in", async ({
  page,
  context,
}) => {
  const { door } = await occurrenceOf(page, 'Sunday School');
  await page.setViewportSize({ width: 820, height: 1100 });
  await page.goto(door);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  const names = await Promise.all([0, 1, 2, 3, 4].map((at) => nameOf(page, at)));
  const checkIn = (door: Page, name: string) =>
    alone(door).filter({ hasText: name }).first().locator('button[aria-pressed]').click();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort());
  const notice = page.locator('.toast-error:not(.toast-out)');
  for (const name of names) {
    await checkIn(page, name);
    await expect(notice).toContainText(name);
  }
  const search = page.locator('pn-list-members .search');
  const overlap = async () => {
    const [lies, begins] = [(await notice.boundingBox())!, (await search.boundingBox())!];
    return Math.max(lies.y + lies.height - begins.y, 0);
  };
  for (const width of [390, 820]) {
    await page.setViewportSize({ width, height: 844 });
    await expect.poll(overlap).toBe(0);
  }
  const other = await context.newPage();
  await other.goto(door);
  await other.getByRole('tab', { name: /^Absent/ }).click();
  for (const [count, name] of names.entries()) {
    await checkIn(other, name);
    await expect(attended(page, count + 1)).toBeVisible();
  }
  // A child's tag may still be missing, and then has a notice of its own.
  await expect(notice.filter({ hasText: names[0] })).toHaveCount(0);
});

test('a new child whose tag a dropped line kept back is named, and gets it when she is added again', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  await page.getByRole('button', { name: 'Add People' }).click();
  await page.getByRole('menuitem', { name: 'Add New Person' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('First Name').fill('Emma');
  await dialog.getByLabel('Last Name').fill('Newcomer');
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort(), { times: 1 });
  await dialog.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.locator('.toast-error')).toContainText("Emma Newcomer (Child Name Tag): That didn't work.");
  await expect(attended(page, 1)).toBeVisible();
  // The notice stays. On a phone, the dialog's buttons are at its top, too.
  await page.setViewportSize({ width: 390, height: 844 });
  await page.getByRole('button', { name: 'Add People' }).click();
  await page.getByRole('menuitem', { name: 'Add People' }).click();
  await dialog.getByRole('combobox').fill('Emma Newcomer');
  await page.getByRole('option').first().click();
  await dialog.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.frameLocator('iframe[title="Child Tags"]').locator('body')).toContainText('Emma');
});

test('once the line is back, children who were checked in without an answer get their tags, and once', async ({
  page,
  context,
}) => {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday School');
  await page.goto(door);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  const names = [await nameOf(page, 0), await nameOf(page, 1)];
  const notice = page.locator('.toast-error:not(.toast-out)');
  const checkIn = async (name: string) => {
    await alone(page).filter({ hasText: name }).locator('button[aria-pressed]').click();
    await expect(notice).toContainText(name);
  };
  const printed: string[] = [];
  await page.exposeFunction('printed', (text: string) => printed.push(text));
  await page.evaluate(() =>
    new MutationObserver((changes) => {
      const added = changes.flatMap((change) => [...change.addedNodes]) as HTMLIFrameElement[];
      for (const one of added)
        if (one.title === 'Child Tags') one.onload = () => (window as any).printed(one.contentDocument!.body.innerText);
    }).observe(document.body, { childList: true }),
  );
  await loseAnswer(page, /AddOrRemoveAttendance/);
  await checkIn(names[0]);
  await context.setOffline(true);
  await checkIn(names[1]);
  // A colleague has a line, and checks the second one in.
  const { Model } = await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`);
  const { MemberId } = (Model as { MemberId: number; FullName: string }[]).find(({ FullName }) => FullName === names[1])!;
  await ask('Meetings/Schedule/AddOrRemoveAttendance', [{ ScheduleId, MemberId, IsCheckIn: true }]);
  await context.setOffline(false);
  await expect(attended(page, 2)).toBeVisible();
  await expect(notice).toHaveCount(0);
  await expect.poll(() => printed.length).toBe(1);
  await page.waitForTimeout(500);
  expect(names.map((name) => printed[0].split(name.split(' ')[0]).length - 1)).toEqual([1, 1]);
});

test('a tablet that wakes up a week later asks before it checks people in to last Sunday', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  await page.getByRole('tab', { name: /^Absent/ }).click();
  await alone(page).first().locator('button[aria-pressed]').click();
  await expect(attended(page, 1)).toBeVisible();
  await moveClock(page, '2026-06-21T10:00');
  const press = () => alone(page).first().locator('button[aria-pressed]').click();
  await press();
  const question = page.getByRole('dialog');
  await expect(question).toContainText('06/14/2026');
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(attended(page, 1)).toBeVisible();
  await press();
  await question.getByRole('button', { name: 'Check In' }).click();
  await expect(attended(page, 2)).toBeVisible();
  // Said once, it holds for the day.
  await press();
  await expect(attended(page, 3)).toBeVisible();
});

test.describe('on a Tuesday', () => {
  test.use({ today: '2026-06-16T10:00' });

  for (const day of ['2026-06-14', '2026-06-21'])
    test(`the list of ${day} asks once before it takes check-ins, also after a reload`, async ({ page }) => {
      const { door } = await occurrenceOf(page, 'Sunday School', day);
      const question = page.getByRole('dialog');
      for (const _ of ['opened', 'reloaded']) {
        await page.goto(door);
        await page.getByRole('tab', { name: /^Absent/ }).click();
        await alone(page).first().locator('button[aria-pressed]').click();
        await expect(question).toContainText('This list is for Sunday School');
        await question.getByRole('button', { name: 'Cancel' }).click();
      }
      const before = Number(/\d+/.exec((await page.getByRole('tab', { name: /^Attended/ }).textContent())!));
      await page.locator('.bar button:has(pn-icon[icon=qrcode])').click();
      await expect(page.locator('video')).toHaveCount(0);
      await question.getByRole('button', { name: 'Check In' }).click();
      await expect(page.locator('pn-qr-code-scanner-dialog')).toBeVisible();
      await page.getByRole('button', { name: 'Cancel' }).last().click();
      await alone(page).first().locator('button[aria-pressed]').click();
      await expect(attended(page, before + 1)).toBeVisible();
    });
});
