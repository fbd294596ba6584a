import { newPerson, serviceClient } from './harness/client';
import { dialog, holdUp, press, read } from './harness/steps';
import { expect, signIn, test } from './harness/test';
import { openDialog } from './people/open-dialog';

const FIRST_FIELDS = [
  ['ManageMember', '/Core/Member/New', 'First Name'],
  ['manageContact', '0', 'First Name'],
  ['ManageGroup', '/Core/Group/New', 'Name'],
  ['ManageSchedule', '/Meetings/Schedule/New', 'Title'],
  ['ManageFund', '0', 'Fund Name'],
  ['ManageBatch', '0', 'Batch Name'],
  ['ManageConfession', '/Confession/Confessions/New', 'Person'],
  ['manage-election', '0', 'Election Name'],
  ['FormsBuilder', '/Forms/New', 'Form Name'],
] as const;

test('a dialog has the cursor in its first field, and typing replaces what stands there', async ({ page, service }) => {
  const { Id } = await newPerson(await serviceClient(service), 'Zina');
  await signIn(page);
  for (const [route, address, name] of FIRST_FIELDS) {
    const opened = await openDialog(page, route, address);
    await expect(opened.getByLabel(name).first(), route).toBeFocused();
  }
  const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${Id}`);
  await expect(person.getByLabel('First Name')).toBeFocused();
  await expect(person.getByLabel('First Name')).toHaveValue('Zina');
  await page.keyboard.type('Zoe');
  await expect(person.getByLabel('First Name')).toHaveValue('Zoe');
});

for (const [typed, delay] of [
  ['Youth Choir', 0],
  ['117', 600],
] as const)
  test(`"${typed}" and Enter at a question don't answer it, and a blank alone presses; answers after ${delay} ms`, async ({
    page,
  }) => {
    await signIn(page, 'administrator', '/Core/Group');
    const more = page.getByRole('button', { name: /^More/ }).first();
    await expect(more).toBeVisible();
    await page.route(/api\//, (route) => new Promise((resolve) => setTimeout(resolve, delay)).then(() => route.continue()));
    await more.press('Enter');
    await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
    await expect(dialog(page).getByRole('button', { name: 'Delete' })).toBeFocused();
    await page.keyboard.type(`${typed}\n`, { delay: 100 });
    await press(dialog(page), 'Cancel');
    await expect(dialog(page)).toHaveCount(0);

    await page.getByRole('button', { name: 'Add Group' }).focus();
    await page.keyboard.type('a ', { delay: 100 });
    await expect(dialog(page).getByLabel('Name').first()).toBeFocused();
  });

test("a row's menu begins at its first entry, also after one of its dialogs", async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  const more = page.getByRole('button', { name: /^More/ }).first();
  // The first dialog of a visit loads while the menu closes, and the others open over it.
  for (const _ of [1, 2, 3]) {
    await more.press('Enter');
    await expect(page.getByRole('menuitem').first()).toBeFocused();
    await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
    await expect(dialog(page).getByRole('button', { name: 'Delete' })).toBeFocused();
    await read(page);
    await dialog(page).getByRole('button', { name: 'Cancel' }).press('Enter');
    await expect(more).toBeFocused();
  }
});

test('Enter that is pressed twice opens a question and does not answer it', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions');
  const rows = page.getByRole('row').filter({ has: page.locator('pn-giving-member-view') });
  const names = await rows.allInnerTexts();
  await rows.first().getByRole('button', { name: 'More' }).press('Enter');
  const question = dialog(page).getByRole('button', { name: 'Delete' });
  const browser = await page.context().newCDPSession(page);
  const begun = Date.now() / 1000;
  /** So many seconds after the beginning, however busy the machine is. */
  const pressEnter = async (after: number) => {
    const enter = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 13, text: '\r', timestamp: begun + after };
    for (const type of ['keyDown', 'keyUp'] as const) await browser.send('Input.dispatchKeyEvent', { type, ...enter });
  };
  await page.getByRole('menuitem', { name: 'Delete' }).focus();
  await pressEnter(0);
  await expect(question).toBeFocused();
  await pressEnter(0.1);
  await page.waitForTimeout(300);
  await expect(question).toBeFocused();
  await pressEnter(1);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(rows.first()).not.toHaveText(names[0], { useInnerText: true });
});

test('whoever clicks twice where once is enough has the cursor in the first field, too', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await page.getByRole('button', { name: /^More/ }).first().click();
  await holdUp(page, /EditGroup|Group\/Edit/);
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await expect(dialog(page)).toBeFocused();
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await expect(dialog(page).getByLabel('Name').first()).toBeFocused();
});

test('what is typed while a record is still loading changes nothing in it', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await page.getByRole('button', { name: /^More/ }).first().click();
  await page.route(/EditGroup|Group\/Edit/, (route) =>
    new Promise((resolve) => setTimeout(resolve, 500)).then(() => route.continue()),
  );
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await page.keyboard.type('Youth Choir', { delay: 80 });
  await expect(dialog(page).getByLabel('Name').first()).toHaveValue('Bible Study');
});

test('a dialog that has just opened calls no field empty', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('button', { name: 'Send Notifications' }).click();
  await expect(dialog(page).getByText('Grace Hayes')).toBeVisible();
  await expect(dialog(page).getByText('This field is required')).toHaveCount(0);
});

test('a gift is typed faster than the line answers', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await page.route(/api\//, (route) => new Promise((resolve) => setTimeout(resolve, 500)).then(() => route.continue()));
  const [giver, batch] = [page.locator('#giver'), page.locator('.batch')];
  await expect(giver).toBeFocused();
  const total = await batch.innerText();
  await page.getByRole('combobox', { name: 'Method' }).focus();
  await page.keyboard.type('Che');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('combobox', { name: 'Method' })).toHaveText('Check');
  await page.locator('#amount').fill('12');
  await giver.focus();
  await page.keyboard.type('joseph brooks');
  await page.keyboard.press('Enter');
  await expect(giver).toHaveValue('');
  await expect(batch).not.toHaveText(total);
  await expect(page.getByText('This field is required')).toHaveCount(0);
  await press(page, /Close Batch/);
  await expect(giver).toBeFocused();
});

test('Enter in the quick search opens somebody of the text that stands there', async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (const name of ['Grantham', 'Turnerson']) await newPerson(ask, name);
  await signIn(page);
  const search = page.getByRole('combobox', { name: 'Search by name or mobile' });
  await search.fill('grantham');
  await expect(page.getByRole('option', { name: 'Grantham' })).toBeVisible();
  await search.fill('turnerson');
  await search.press('Enter');
  await expect(dialog(page)).toContainText('Turnerson Whitfield');
});

test('Enter that is pressed once more while its dialog fades out stores nothing twice', async ({ page }) => {
  // As people have it: without motion a dialog is gone at once.
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await signIn(page, 'administrator', '/Core/Dashboard(modal:Services)');
  await press(dialog(page), 'Add Ministry');
  await page.getByLabel('Ministry Name').fill('Choir');
  const sent: string[] = [];
  page.on('request', (request) => request.url().includes('AddUpdateMinistry') && sent.push(request.url()));
  const answered = page.waitForResponse(/AddUpdateMinistry/);
  await page.keyboard.press('Enter');
  await answered;
  for (let press = 0; press < 5; press++) await page.keyboard.press('Enter', { delay: 20 });
  await expect(dialog(page).locator('.service', { hasText: 'Choir' })).toHaveCount(1);
  expect(sent).toHaveLength(1);
  await page.emulateMedia({ reducedMotion: 'reduce' });
});

test('a dialog that opens together with its page keeps the focus', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Notifications');
  await page.getByRole('button', { name: 'Picnic after the service' }).first().focus();
  await page.keyboard.press('Shift');
  const address = '/Core/Member/Index(modal:MemberDashboard/%2FCore%2FMember%2FMemberDashboard%2F1)';
  await page.evaluate((url) => (window as any).navigateByUrl(url), address);
  await expect(dialog(page)).toBeFocused();
  // The page's title takes it once all is drawn.
  await page.waitForTimeout(1000);
  await expect(dialog(page)).toBeFocused();
});
