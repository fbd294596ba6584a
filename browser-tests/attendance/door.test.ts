import type { Page } from '@playwright/test';
import { followServiceClock } from '../harness/clock';
import { ProviderDatabase } from '../harness/provider-database';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { attended, occurrenceOf } from './occurrence';

test.use({ today: '2026-06-14T10:15', sparse: true });

test('a family checked in on one device shows on the other, and the guests that two greeters count add up', async ({
  page,
  context,
}) => {
  const { door } = await occurrenceOf(page, 'Sunday Service');
  const other = await context.newPage();
  await Promise.all([page.goto(door), other.goto(door)]);
  await expect(other.locator('pn-list-members .person').first()).toBeVisible();
  await page.locator('pn-check-in-out-btn button', { hasText: /\d/ }).first().click();
  await page.getByRole('menuitemcheckbox').nth(0).click();
  await page.getByRole('menuitemcheckbox').nth(1).click();
  await page.getByRole('menuitem', { name: 'Check In' }).click();
  await expect(attended(page, 2)).toBeVisible();
  await expect(attended(other, 2)).toBeVisible();
  await pictures(page, 'door');
  await expectAccessible(page);

  const openGuests = async (door: Page) => {
    await door.getByRole('button', { name: 'Add People' }).click();
    await door.getByRole('menuitem', { name: 'Add Guests' }).click();
    await expect(door.getByLabel('Number of Guests')).toBeFocused();
  };
  const update = async (door: Page) => {
    await door.getByRole('button', { name: 'Update' }).click();
    await expect(door.getByRole('dialog')).toBeHidden();
  };
  await openGuests(other);
  await openGuests(page);
  await page.keyboard.type('4');
  await expect(page.getByText('6 Total Attendance')).toBeVisible();
  await update(page);
  // Nothing changes under the other's finger but the total.
  await expect(other.getByText('6 Total Attendance')).toBeVisible();
  await expect(other.getByLabel('Number of Guests')).toHaveValue('0');
  await other.keyboard.type('2');
  await update(other);
  await openGuests(page);
  await expect(page.getByText('8 Total Attendance')).toBeVisible();
});

test('three children who are not in the list yet get their tags on two tablets, and a slip on the buttons costs no code', async ({
  page,
  browser,
  service,
}) => {
  const { door, ask } = await occurrenceOf(page, 'Sunday School');
  // Somebody whom the church knows, though nobody has ever written down when she was born.
  const { Model } = await ask('Core/Member/New');
  const Name = { ...Model.Name, FirstName: 'Mia', SecondName: 'Whitfield' };
  await ask('Core/Member/Create', { ...Model, Name });
  const tablets = await Promise.all(
    ['one', 'other'].map(async () => {
      const context = await browser.newContext({ baseURL: service.url, hasTouch: true, viewport: { width: 820, height: 1180 } });
      await followServiceClock(context);
      await context.addInitScript(() => (window.print = () => undefined));
      const tablet = await context.newPage();
      await signIn(tablet, 'administrator', door);
      return tablet;
    }),
  );
  const [one, other] = tablets;
  const codesOn = async (tablet: Page, child: string) => {
    const tags = tablet.frameLocator('iframe[title="Child Tags"]').last();
    await expect(tags.locator('body')).toContainText(child);
    const codes = await tags.locator('.unique-card-key').allTextContents();
    expect(codes).toEqual([codes[0], codes[0]]);
    return codes[0];
  };
  const choose = async (tablet: Page, entry: string) => {
    await tablet.getByRole('button', { name: 'Add People' }).tap();
    await tablet.getByRole('menuitem', { name: entry }).tap();
  };
  const dialog = (tablet: Page) => tablet.getByRole('dialog');
  const addNew = async (tablet: Page, name: string) => {
    await choose(tablet, 'Add New Person');
    await dialog(tablet).getByLabel('First Name').fill(name);
    await dialog(tablet).getByLabel('Last Name').fill('Newcomer');
  };
  await choose(other, 'Add People');
  await dialog(other).getByRole('combobox').fill('Mia Whitfield');
  await other.getByRole('option').first().tap();
  await addNew(one, 'Noah');
  await Promise.all([
    dialog(other).getByRole('button', { name: 'Add', exact: true }).tap(),
    dialog(one).getByRole('button', { name: 'Save', exact: true }).tap(),
  ]);
  const codes = [await codesOn(one, 'Noah'), await codesOn(other, 'Mia')];
  await expect(attended(one, 2)).toBeVisible();

  // His sister begins as the head of the family that she is entered with.
  await addNew(one, 'Emma');
  await dialog(one).getByRole('button', { name: 'Existing Person' }).tap();
  await dialog(one).getByRole('combobox', { name: 'Name' }).fill('Noah Newcomer');
  await one.getByRole('option', { name: 'Noah Newcomer' }).tap();
  await dialog(one).getByRole('button', { name: 'Add person' }).tap();
  await dialog(one).getByRole('button', { name: 'Save', exact: true }).tap();
  codes.push(await codesOn(one, 'Emma'));
  expect(new Set(codes).size).toBe(3);
  await expect(attended(other, 3)).toBeVisible();

  const mia = other.locator('.person', { hasText: 'Mia Whitfield' });
  const [leave, undo] = [mia.getByRole('button', { name: /^Check Out/ }), mia.getByRole('button', { name: /^Check In/ })];
  const [left, right] = [(await leave.boundingBox())!, (await undo.boundingBox())!];
  expect(Math.abs(left.y - right.y)).toBeLessThan(1);
  await pictures(other, 'tablet');
  await undo.tap();
  await expect(attended(one, 2)).toBeVisible();
  await other.waitForTimeout(1000);
  await undo.tap();
  await expect(attended(one, 3)).toBeVisible();
  expect(await codesOn(other, 'Mia')).toBe(codes[1]);

  await choose(one, 'Add Guests');
  const guests = dialog(one).getByLabel('Number of Guests');
  await guests.tap();
  await one.keyboard.type('3');
  await expect(guests).toHaveValue('3');
  // As an Arabic keyboard writes them.
  await guests.fill('١٢');
  await expect(dialog(one)).toContainText(/15\s*Total Attendance/);
  for (const tablet of tablets) await tablet.context().close();
});

test('two tablets check grown-ups out, and no name is cut off', async ({ page, context }) => {
  const { EventId, ScheduleId, ask, door } = await occurrenceOf(page, 'Sunday Service');
  const event = await ask(`Meetings/Event/Edit?eventId=${EventId}`);
  await ask('Meetings/Event/Update', { ...event, IsCheckOutEnabled: true, IsFamilyCheckinEnabled: false });
  const { Model } = await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`);
  await ask(
    'Meetings/Schedule/AddOrRemoveAttendance',
    (Model as { MemberId: number }[]).map(({ MemberId }) => ({ ScheduleId, MemberId, IsCheckIn: true })),
  );
  const other = await context.newPage();
  for (const tablet of [page, other]) {
    await tablet.setViewportSize({ width: 820, height: 1180 });
    await tablet.goto(door);
  }
  const leave = (tablet: Page) => tablet.getByRole('button', { name: /^Check Out: / });
  for (const at of [0, 1, 2, 3]) {
    await leave(page).nth(at).click();
    await expect(page.locator('.text-red')).toHaveCount(at + 1);
    // What this tablet has sent comes back to it, too.
    await expect(other.locator('.text-red')).toHaveCount(at + 1);
    await page.waitForTimeout(300);
  }
  for (const tablet of [page, other]) await expect(tablet.locator('.text-red')).toHaveCount(4);

  // With their families, the buttons are wider.
  await ask('Meetings/Event/Update', { ...event, IsCheckOutEnabled: true });
  await page.reload();
  await page.getByRole('searchbox').fill('mikhail');
  const drawn = page.locator('.person').locator('pn-member-info, .door');
  for (const width of [820, 768, 1024]) {
    await page.setViewportSize({ width, height: 1180 });
    await expect(page.locator('.person', { hasText: 'ميخائيل' }).first()).toContainText('10:15 AM');
    const cutOff = () =>
      drawn.evaluateAll(
        (all) =>
          all.filter((one) => one.scrollHeight > one.closest('.person')!.clientHeight || one.scrollWidth > one.clientWidth)
            .length,
      );
    await expect.poll(cutOff).toBe(0);
  }

  // With letters twice as large, the end of a row is cut, and not the name.
  await page.setViewportSize({ width: 820, height: 1180 });
  await page.addStyleTag({ content: 'html { font-size: 200% }' });
  const unreadable = () =>
    page.locator('.person .name').evaluateAll(
      (all) =>
        all.filter((one) => {
          const [name, row] = [one, one.closest('.person')!].map((part) => part.getBoundingClientRect());
          return name.top < row.top || name.width < 50;
        }).length,
    );
  await expect.poll(unreadable).toBe(0);
});

test("whoever is there already is not missing from the list of those who aren't", async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday Service')).door);
  const alone = page.locator('pn-list-members .person', { has: page.locator('button[aria-pressed]') }).first();
  const name = (await alone.locator('.name').innerText()).trim();
  await page.getByRole('searchbox', { name: /registration id/ }).fill(name);
  await alone.locator('button[aria-pressed]').click();
  await expect(page.getByText(`${name} Already Attended`)).toBeVisible();
  await attended(page, 1).click();
  await page.getByRole('searchbox', { name: /registration id/ }).fill('Abigail Palmer');
  await expect(page.getByText('Absent People: Abigail Palmer')).toBeVisible();
  await page.getByRole('searchbox', { name: /registration id/ }).fill('Nobody at all');
  await expect(page.getByText('NO DATA FOUND')).toBeVisible();
});

test('a tap that comes right after another greeter has checked the same person in undoes nothing', async ({ page, context }) => {
  const { door } = await occurrenceOf(page, 'Sunday Service');
  const other = await context.newPage();
  const alone = (door: Page) => door.locator('pn-check-in-out-btn button[aria-pressed]').first();
  for (const device of [page, other]) {
    await device.goto(door);
    await device.getByRole('tab', { name: /^All/ }).click();
  }
  await alone(other).evaluate((button: HTMLElement) => {
    const tap = new MutationObserver(() => (tap.disconnect(), button.click()));
    tap.observe(button, { attributeFilter: ['aria-pressed'] });
  });
  await alone(page).click();
  await expect(attended(other, 1)).toBeVisible();
  await expect(attended(page, 1)).toBeVisible();
});

test('a refused or lost check-in is put back; a saved one prints two tags with one code', async ({ page }) => {
  const { door } = await occurrenceOf(page, 'Sunday School');
  await page.addInitScript(() => (window.print = () => undefined));
  await page.goto(door);
  const button = page.getByRole('button', { name: /^Check In: / }).first();
  const refusal = { Type: 'attention', Message: 'The class is full.' };
  await page.route(/AddOrRemoveAttendance/, (route) => route.fulfill({ json: refusal }), { times: 1 });
  await button.click();
  await expect(page.locator('.toast-warning')).toHaveText(refusal.Message);
  await expect(attended(page, 0)).toBeVisible();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort(), { times: 1 });
  await button.click();
  await expect(page.locator('.toast-error')).toBeVisible();
  await expect(attended(page, 0)).toBeVisible();
  await button.click();
  const codes = page.frameLocator('iframe[title="Child Tags"]').locator('.unique-card-key');
  await expect(codes).toHaveCount(2);
  expect(new Set(await codes.allTextContents()).size).toBe(1);
  const checkOut = page.getByRole('button', { name: /^Check Out: / });
  await checkOut.click();
  await expect(checkOut).toHaveAttribute('aria-pressed', 'true');
  await pictures(page, 'checked-out');
});

test('a family answers the check-in form page by page, and a lost answer keeps the page', async ({ page, browser, service }) => {
  const { EventId, headers, door } = await occurrenceOf(page, 'Sunday Service');
  const read = async (method: string) =>
    (await (await page.request.get(`/api/Meetings/Event/${method}`, { headers })).json()).ResultData;
  const form = (await read('GetFormListForEvents')).find((one: { Value: string }) => one.Value === 'Visitor Card');
  const data = { ...(await read(`Edit?eventId=${EventId}`)), CheckInFormId: form.Key };
  await page.goto(door);
  const alone = page.locator('pn-check-in-out-btn button', { hasNotText: /\d/ }).first();
  await expect(alone).toBeVisible();
  expect((await (await page.request.post('/api/Meetings/Event/Update', { headers, data })).json()).Type).toBe('success');
  // The list is from before the form, and learns of it by the refusal.
  await alone.click();
  await expect(page.locator('.toast-error')).toBeVisible();
  await page.locator('pn-check-in-out-btn button', { hasText: /\d/ }).first().click();
  const names = (await page.getByRole('menuitemcheckbox').allTextContents()).map((name) => name.trim());
  await page.getByRole('menuitemcheckbox').nth(0).click();
  await page.getByRole('menuitemcheckbox').nth(1).click();
  await page.getByRole('menuitem', { name: 'Check In' }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByText(names[0])).toBeVisible();
  await expectAccessible(page);
  const wish = dialog.getByLabel('Is there something');
  await wish.fill('For our journey');
  await dialog.getByRole('button', { name: 'Next' }).click();
  await expect(dialog.getByText(names[1])).toBeVisible();
  // Nothing was typed here, but closing would lose the page before.
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await dialog.last().getByRole('button', { name: 'Cancel' }).click();
  await page.goBack();
  await expect(dialog.getByText(names[0])).toBeVisible();
  await expect(wish).toHaveValue('For our journey');
  await dialog.getByRole('button', { name: 'Next' }).click();
  await expect(dialog.getByText(names[1])).toBeVisible();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort(), { times: 1 });
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(dialog.getByRole('alert')).toContainText('This may have been saved already');
  const lastPage = page.url();
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(attended(page, 2)).toBeVisible();
  // A tablet may load the page again by itself: the answers before are gone, and only this person would be checked in.
  await page.goto(lastPage);
  await expect(page).not.toHaveURL(/modal/);

  // A member who checks in on their own phone is asked the same.
  const phone = await (await browser.newContext({ baseURL: service.url })).newPage();
  await followServiceClock(phone.context());
  await signIn(phone, 'member');
  await phone.getByRole('button', { name: 'Check In: Sunday Service' }).first().click();
  await phone.locator('pn-self-checkin .people button[aria-pressed=false]').first().click();
  await phone.locator('pn-self-checkin').getByRole('button', { name: 'Check In' }).click();
  await phone
    .getByRole('dialog')
    .filter({ has: phone.getByRole('textbox') })
    .getByRole('button', { name: 'Check In' })
    .click();
  await expect(attended(page, 3)).toBeVisible();
  await phone.context().close();
});

test('the next tap opens the form to which the office has changed, or none', async ({ page }) => {
  const { EventId, ask, door } = await occurrenceOf(page, 'Sunday School');
  const forms: { Key: number; Value: string }[] = await ask('Meetings/Event/GetFormListForEvents');
  const askFor = async (name?: string) => {
    const CheckInFormId = forms.find(({ Value }) => Value === name)?.Key ?? 0;
    await ask('Meetings/Event/Update', { ...(await ask(`Meetings/Event/Edit?eventId=${EventId}`)), CheckInFormId });
  };
  await askFor('Visitor Card');
  await page.goto(door);
  const first = page.getByRole('button', { name: /^Check In: / }).first();
  await expect(first).toBeVisible();
  await askFor('Camp Registration');
  await first.click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(page.locator('.toast-error')).toContainText('T-shirt size');
  const close = async () => {
    const learnt = page.waitForResponse(/ListQuickAttendanceMembers/);
    await dialog.getByRole('button', { name: 'Close' }).click();
    await learnt;
  };
  await close();
  await first.click();
  await expect(dialog.getByText('T-shirt size')).toBeVisible();
  await dialog.getByRole('button', { name: 'Close' }).click();

  // The list hears of another form while a newcomer is typed in.
  await page.getByRole('button', { name: 'Add People' }).click();
  await page.getByRole('menuitem', { name: 'Add New Person' }).click();
  await dialog.getByLabel('First Name').fill('Zora');
  await dialog.getByLabel('Last Name').fill('Whitfield');
  await askFor('Visitor Card');
  const heard = page.waitForResponse(/ListQuickAttendanceMembers/);
  await page.evaluate(() => window.dispatchEvent(new Event('online')));
  await heard;
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog.getByText('How did you hear of us?')).toBeVisible();

  await askFor();
  await close();
  await first.click();
  await expect(attended(page, 1)).toBeVisible();
});

test('a newcomer can be added at the door after the office has switched the check-in form on', async ({ page }) => {
  const { EventId, ask, door } = await occurrenceOf(page, 'Sunday Service');
  await page.goto(door);
  await expect(page.locator('pn-list-members .person').first()).toBeVisible();
  const forms: { Key: number; Value: string }[] = await ask('Meetings/Event/GetFormListForEvents');
  const CheckInFormId = forms.find(({ Value }) => Value === 'Visitor Card')!.Key;
  await ask('Meetings/Event/Update', { ...(await ask(`Meetings/Event/Edit?eventId=${EventId}`)), CheckInFormId });
  const learnt = page.waitForResponse(/ListQuickAttendanceMembers/);
  await page.getByRole('button', { name: 'Add People' }).click();
  await learnt;
  await page.getByRole('menuitem', { name: 'Add New Person' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('First Name').fill('Zora');
  await dialog.getByLabel('Last Name').fill('Whitfield');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog.getByText('Zora Whitfield')).toBeVisible();
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(attended(page, 1)).toBeVisible();

  // The list hears that the form is switched off while the next one is typed in, who must not be stored without being there.
  await page.getByRole('button', { name: 'Add People' }).click();
  await page.getByRole('menuitem', { name: 'Add New Person' }).click();
  await dialog.getByLabel('First Name').fill('Ned');
  await dialog.getByLabel('Last Name').fill('Whitfield');
  await ask('Meetings/Event/Update', { ...(await ask(`Meetings/Event/Edit?eventId=${EventId}`)), CheckInFormId: 0 });
  const heard = page.waitForResponse(/ListQuickAttendanceMembers/);
  await page.evaluate(() => window.dispatchEvent(new Event('online')));
  await heard;
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(attended(page, 2)).toBeVisible();
});

test("with the provider's database members and greeters reach each other's door, and the last to leave clears it", async ({
  page,
  context,
  browser,
  service,
}) => {
  const database = new ProviderDatabase();
  await database.serve(context);
  const { door } = await occurrenceOf(page, 'Sunday Service');
  const other = await context.newPage();
  await Promise.all([page.goto(door), other.goto(door)]);
  await expect(attended(other, 0)).toBeVisible();
  await page.locator('pn-check-in-out-btn button[aria-pressed]').first().click();
  await expect(attended(other, 1)).toBeVisible();

  const phone = await (await browser.newContext({ baseURL: service.url })).newPage();
  await followServiceClock(phone.context());
  await database.serve(phone.context());
  await signIn(phone, 'member');
  await phone.getByRole('button', { name: 'Check In: Sunday Service' }).first().click();
  await phone.locator('pn-self-checkin .people button[aria-pressed=false]').first().click();
  await phone.locator('pn-self-checkin').getByRole('button', { name: 'Check In' }).click();
  for (const greeter of [page, other]) await expect(attended(greeter, 2)).toBeVisible();
  await phone.context().close();

  await other.close();
  await page.getByRole('link', { name: 'Events' }).first().click();
  await expect.poll(() => database.tree).toEqual({ CheckIn: {} });
});

test('a tablet that slept at the door shows everybody whom the others have checked in meanwhile', async ({
  page,
  context,
  browser,
  service,
}) => {
  const database = new ProviderDatabase();
  const { door } = await occurrenceOf(page, 'Sunday School');
  const tablet = await (await browser.newContext({ baseURL: service.url })).newPage();
  await followServiceClock(tablet.context());
  for (const device of [context, tablet.context()]) await database.serve(device);
  await Promise.all([page.goto(door), signIn(tablet, 'administrator', door)]);
  const checkIn = async (count: number) => {
    await page
      .getByRole('button', { name: /^Check In/, pressed: false })
      .first()
      .click();
    await expect(attended(page, count)).toBeVisible();
    await page.waitForTimeout(500);
  };
  await expect(attended(tablet, 0)).toBeVisible();
  await checkIn(1);
  await expect(attended(tablet, 1)).toBeVisible();
  // The database keeps only the last change.
  const wake = await database.letSleep(tablet.context());
  for (const count of [2, 3, 4]) await checkIn(count);
  wake();
  await expect(attended(tablet, 4)).toBeVisible();
  await tablet.context().close();
});

test('a mobile number with Enter checks in, an unknown number says so, and the person has it in their tab', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday Service')).door);
  const mobile = (await page.locator('.facts bdi').first().textContent())!.replace(/\D/g, '');
  const box = page.getByRole('searchbox', { name: /registration id/ });
  await box.fill('99999999');
  await box.press('Enter');
  await expect(page.locator('.toast-warning')).toContainText('NO DATA FOUND');
  // With the reader on, the digits that it types are no search.
  await page.getByRole('button', { name: 'Barcode reader' }).click();
  await page.keyboard.type(mobile);
  await expect(box).toHaveValue(mobile);
  await expect(page.locator('pn-list-members .person').nth(5)).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByText('Attended Successfully')).toBeVisible();
  await attended(page, 1).click();
  await expect(page.locator('pn-list-members .person')).toHaveCount(1);
  await page.locator('pn-list-members .person .name').click();
  await page.getByRole('tab', { name: 'Events' }).click();
  await expect(page.locator('pn-member-meeting-dates .pn-card', { hasText: '06/14/2026' })).toContainText('Checked In');
});

test("nobody is shown with another person's photo while their own is on its way", async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday Service')).door);
  const photos = page.locator('pn-list-members .photo:has(img[src*="/api/files/"])');
  const differentOnes = async () => {
    const pictures = await Promise.all([0, 1, 2, 3].map((at) => photos.nth(at).screenshot()));
    return new Set(pictures.map((picture) => picture.toString('base64'))).size;
  };
  await expect.poll(differentOnes).toBeGreaterThan(1);
  await page.route('**/api/files/**', () => undefined);
  await page.getByRole('searchbox').fill('a');
  await page.getByRole('searchbox').fill('e');
  await expect.poll(differentOnes).toBe(1);
});

test('a double click checks in one person, and a device that was cut off catches up under its open family menu', async ({
  page,
  context,
}) => {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday Service');
  const { Model } = await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`);
  await page.goto(door);
  await expect(page.locator('quick-search')).toBeHidden();
  await page.locator('pn-check-in-out-btn button[aria-pressed]').first().dblclick();
  await expect(attended(page, 1)).toBeVisible();
  await expect(page.locator('.busy')).toHaveCount(0);
  // On the next person's button, a key would check them in.
  await expect(page.getByRole('searchbox')).toBeFocused();

  await page.locator('pn-check-in-out-btn button[aria-haspopup]').first().click();
  const relative = page.getByRole('menuitemcheckbox').first();
  await relative.click();
  const name = (await relative.textContent())!.trim();
  await context.setOffline(true);
  const others = (Model as { MemberId: number; FullName: string }[]).filter(({ FullName }) => FullName !== name);
  await ask(
    'Meetings/Schedule/AddOrRemoveAttendance',
    others.map(({ MemberId }) => ({ ScheduleId, MemberId, IsCheckIn: true })),
  );
  await context.setOffline(false);
  await expect(attended(page, others.length)).toBeVisible();
  await page.getByRole('menuitem', { name: 'Check In' }).click();
  await expect(attended(page, others.length + 1)).toBeVisible();
});

test('somebody of another group and a new person are added; the filter is kept, and the attended are exported', async ({
  page,
}) => {
  await page.goto((await occurrenceOf(page, 'Sunday School')).door);
  const dialog = page.getByRole('dialog');
  const choose = async (entry: string) => {
    await page.getByRole('button', { name: 'Add People' }).click();
    await page.getByRole('menuitem', { name: entry }).click();
  };
  await choose('Add People');
  await dialog.getByRole('combobox').fill('Fisher');
  await page.getByRole('option').first().click();
  await expectAccessible(page);
  await pictures(page, 'add-people');
  await dialog.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(attended(page, 1)).toBeVisible();
  await choose('Add New Person');
  await dialog.getByLabel('First Name').fill('Aaliyah');
  await dialog.getByLabel('Last Name').fill('Newcomer');
  await dialog.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(attended(page, 2)).toBeVisible();

  // Somebody whom the church knows is found while she is entered, and comes in by one press.
  await choose('Add New Person');
  await dialog.getByLabel('First Name').fill('Abigail');
  await dialog.getByLabel('Last Name').fill('Palmer');
  await page.keyboard.press('Tab');
  await dialog.getByRole('button', { name: 'Abigail Palmer' }).click();
  await expect(dialog).toBeHidden();
  await expect(attended(page, 3)).toBeVisible();

  await page.getByRole('button', { name: 'Export' }).click();
  await expectAccessible(page);
  const file = page.waitForEvent('download');
  await dialog.getByRole('button', { name: 'Download' }).click();
  expect((await file).suggestedFilename()).toBe('Attendees 2026-06-14.xlsx');

  const all = page.getByRole('tab', { name: /^All/ });
  const everybody = (await all.textContent())!;
  await page.getByRole('button', { name: 'Filter' }).click();
  await dialog.getByRole('checkbox', { name: 'Female' }).uncheck();
  await expectAccessible(page);
  await pictures(page, 'door-filter');
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await expect(all).not.toHaveText(everybody);
  const men = (await all.textContent())!;
  await choose('Add Guests');
  await expect(dialog.getByText('3 Total Attendance')).toBeVisible();
  await page.keyboard.press('Escape');
  await page.reload();
  await expect(all).toHaveText(men);
  await page.getByRole('button', { name: 'Filter' }).click();
  await dialog.getByRole('button', { name: 'Reset' }).click();
  await expect(all).toHaveText(everybody);
});
