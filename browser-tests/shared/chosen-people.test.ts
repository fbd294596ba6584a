import type { Locator, Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import { dialog, press, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';
import { openDialog } from '../people/open-dialog';

type Service = Parameters<typeof serviceClient>[0];

const SPEED = { delay: 100 };
const WRONG = 'Choose from the list';
const named = (FirstName: string, SecondName: string, Mobile = '') => ({
  Name: { FirstName, SecondName, ThirdName: '', FourthName: '' },
  Mobile,
});

/** Three of one name, two of another, and two whom nobody else resembles. */
async function addPeople(service: Service) {
  const ask = await serviceClient(service);
  for (const Mobile of ['2025550171', '2025550172', '2025550173']) await newPerson(ask, '', named('Anna', 'Hayesbury', Mobile));
  for (const Mobile of ['2025550174', '2025550175']) await newPerson(ask, '', named('Olivia', 'Reedham', Mobile));
  const marcos = await newPerson(ask, '', { ...named('Marcos', 'Habibson'), Email: 'marcos@example.org' });
  const helena = await newPerson(ask, '', { ...named('Helena', 'Marshwood'), Email: 'helena@example.org' });
  return { ask, marcos, helena };
}

/** The changes that were sent. */
function changesTo(page: Page, method: RegExp): string[] {
  const sent: string[] = [];
  page.on('request', (request) => method.test(request.url()) && sent.push(request.postData() ?? request.url()));
  return sent;
}

async function type(page: Page, box: Locator, text: string): Promise<void> {
  await box.click();
  await page.keyboard.type(text, SPEED);
}

/** A press beside the box, whose list may lie over the buttons. */
const leave = (page: Page) => page.getByRole('heading').last().click();

for (const delay of [0, 600]) {
  test.describe(`answers after ${delay} ms`, () => {
    const slowDown = (page: Page) =>
      delay
        ? page.route(/api\//, (route) => new Promise((resolve) => setTimeout(resolve, delay)).then(() => route.continue()))
        : undefined;

    test('a family grows by "Add person" alone, and Save leads to a name that still stands there', async ({ page, service }) => {
      const { marcos } = await addPeople(service);
      const saved = changesTo(page, /Core\/Member\/Update/);
      await signIn(page);
      const person = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${marcos.Id}`);
      await slowDown(page);
      await person.getByRole('combobox', { name: 'Marital Status' }).scrollIntoViewIfNeeded();
      await press(person, 'Existing Person');
      const box = person.getByRole('combobox', { name: 'Name', exact: true });
      await type(page, box, 'Anna');
      await press(person, 'Save');
      await expect(box).toBeFocused();
      await expect(person.getByText(WRONG)).toBeVisible();
      await expect(box).toHaveValue('Anna');

      await box.fill('anna hayes');
      await expect(page.getByRole('option')).toHaveText([/Hayesbury.*0171/, /Hayesbury.*0172/, /Hayesbury.*0173/]);
      await page.getByRole('option', { name: '0172' }).click();
      await expect(person.getByText('Not added yet')).toBeVisible();
      await press(person, 'Save');
      await expect(box).toBeFocused();
      expect(saved).toEqual([]);
      await press(person, 'Add person');
      await expect(box).toHaveCount(0);
      await press(person, 'Save');
      await expect(page.getByRole('dialog')).toHaveCount(0);
      expect(saved).toHaveLength(1);
    });

    test('whoever was only chosen manages no event', async ({ page }) => {
      const saved = changesTo(page, /Event\/Create/);
      await signIn(page);
      const editor = await openDialog(page, 'ManageSchedule', '/Meetings/Schedule/New?day=2031-03-04T19:00');
      await slowDown(page);
      await editor.getByLabel('Title').fill('Gala');
      await editor.getByRole('switch', { name: 'Managers', exact: true }).click();
      const box = editor.getByRole('combobox', { name: 'Name', exact: true });
      await type(page, box, 'a');
      await press(editor, 'Save');
      await expect(box).toBeFocused();
      await expect(editor.getByText(WRONG)).toBeVisible();
      await press(editor, 'Add');
      await page.getByRole('option').first().click();
      await press(editor, 'Save');
      await expect(box).toBeFocused();
      await expect(editor.getByText('Not added yet')).toBeVisible();
      expect(saved).toEqual([]);
      await box.fill('');
      await press(editor, 'Save');
      await expect(editor).toBeHidden();
      expect(JSON.parse(saved[0]).Managers).toEqual([]);
    });

    test('nobody is left out of a follow-up because three have her name', async ({ page, service }) => {
      await addPeople(service);
      const saved = changesTo(page, /FollowUp\/Create/);
      await signIn(page, 'administrator', '/Core/FollowUp');
      await press(page, 'Add Follow Up');
      const people = dialog(page).getByRole('combobox', { name: 'People' });
      await expect(people).toBeVisible();
      await slowDown(page);
      await type(page, people, 'marcos habibson');
      await page.keyboard.press('Tab');
      await expect(dialog(page).getByRole('button', { name: 'Remove Marcos Habibson' })).toBeVisible();
      await type(page, people, 'Anna Hayesbury');
      await page.keyboard.press('Tab');
      await expect(dialog(page).getByText(WRONG)).toBeVisible();
      await pressInDialog(page, 'Save');
      await expect(people).toBeFocused();
      expect(saved).toEqual([]);
      await people.fill('anna hayes');
      await page.getByRole('option', { name: '0173' }).click();
      await expect(dialog(page).getByRole('button', { name: /^Remove/ })).toHaveCount(2);
    });

    test('whoever was marked in the list is nobody any more once another name is typed', async ({ page, service }) => {
      await addPeople(service);
      await signIn(page, 'administrator', '/Core/FollowUp');
      await press(page, 'Add Follow Up');
      const people = dialog(page).getByRole('combobox', { name: 'People' });
      await expect(people).toBeVisible();
      await slowDown(page);
      const mark = async (text: string, name: string) => {
        await type(page, people, text);
        await expect(page.getByRole('option', { name }).first()).toBeVisible();
        await page.keyboard.press('ArrowDown', SPEED);
      };
      await mark('marcos habibs', 'Marcos Habibson');
      await page.keyboard.press('Enter', SPEED);
      await type(page, people, 'helena marshwood');
      await page.keyboard.press('Tab');
      for (const name of ['Marcos Habibson', 'Helena Marshwood'])
        await expect(dialog(page).getByRole('button', { name: `Remove ${name}` })).toBeVisible();
      await mark('olivia r', 'Olivia Reedham');
      await page.keyboard.type('ay', SPEED);
      await page.keyboard.press('Tab');
      await expect(dialog(page).getByText(WRONG)).toBeVisible();
      await expect(dialog(page).getByRole('button', { name: /^Remove/ })).toHaveCount(2);
    });

    test('the waiting list asks which of two is meant, and takes a stranger', async ({ page, service }) => {
      await addPeople(service);
      const saved = changesTo(page, /ConfessionsWaiting\/New/i);
      await signIn(page, 'administrator', '/Confessions/ConfessionsWaiting');
      await slowDown(page);
      await press(page, 'Arrived Member');
      const person = dialog(page).getByRole('combobox', { name: 'Person' });
      await type(page, person, 'Olivia Re');
      await expect(person).toHaveValue('Olivia Reed');
      await leave(page);
      await pressInDialog(page, 'Save');
      await expect(person).toBeFocused();
      await expect(dialog(page).getByText(WRONG)).toBeVisible();
      expect(saved).toEqual([]);
      await person.fill('olivia');
      await page.getByRole('option', { name: '0175' }).click();
      await expect(dialog(page).getByText(WRONG)).toHaveCount(0);
      await person.fill('');
      await type(page, person, 'Zebedee');
      await pressInDialog(page, 'Save & Add New');
      // A member is called Helena, too.
      await type(page, person, 'Helena');
      await page.getByRole('option', { name: 'Helena', exact: true }).click();
      await pressInDialog(page, 'Save');
      await expect(page.getByRole('dialog')).toHaveCount(0);
      expect(saved.map((body) => JSON.parse(body).MemberName)).toEqual(['Zebedee', 'Helena']);
    });

    test('a report is filtered by somebody, or not at all', async ({ page, service }) => {
      const { marcos } = await addPeople(service);
      await signIn(page, 'administrator', '/Core/Report/SMS');
      const person = page.getByRole('combobox', { name: 'Person' });
      await expect(person).toBeVisible();
      await slowDown(page);
      const asked = changesTo(page, /[?&]MemberId=/);
      await type(page, person, 'marcos habibs');
      await press(page, 'Filter');
      await expect(person).toBeFocused();
      await expect(page.getByText(WRONG)).toBeVisible();
      expect(asked).toEqual([]);
      await person.fill('');
      await type(page, person, 'marcos habibs');
      await expect(person).toHaveValue(/habibson/i);
      await page.keyboard.press('Tab');
      await press(page, 'Filter');
      await expect.poll(() => asked).toEqual([expect.stringContaining(`MemberId=${marcos.Id}`)]);
    });

    test('people are merged only when both were chosen', async ({ page, service }) => {
      await addPeople(service);
      const merged = changesTo(page, /FixMergeMemberManually/);
      await signIn(page, 'administrator', '/Core/Member/Merge');
      await press(page, 'Start Merge Individual People');
      const [first, second] = ['first', 'second'].map((box) => page.getByRole('combobox', { name: `Select ${box} person name` }));
      await slowDown(page);
      for (const box of [first, second]) await type(page, box, 'Anna');
      await leave(page);
      await press(page, 'Merge Duplicates');
      await expect(first).toBeFocused();
      await expect(page.getByText(WRONG)).toHaveCount(2);
      expect(merged).toEqual([]);
    });

    test('an administrator is invited by her own name', async ({ page, service }) => {
      await addPeople(service);
      const invited = changesTo(page, /BulkInviteUsers/);
      await signIn(page, 'administrator', '/Account/Users');
      await press(page, 'Toggle Dropdown');
      await page.getByRole('menuitem', { name: 'Invite Users' }).click();
      const box = dialog(page).getByRole('combobox', { name: 'Select rec' });
      await expect(box).toBeVisible();
      await slowDown(page);
      await type(page, box, 'Lena Marsh');
      await page.keyboard.press('Enter');
      await page.waitForTimeout(delay + 500);
      await page.keyboard.press('Enter');
      await expect(dialog(page).getByRole('button', { name: /^Remove/ })).toHaveCount(0);
      await expect(dialog(page).getByText(WRONG)).toBeVisible();
      await pressInDialog(page, 'Invite');
      await expect(box).toBeFocused();
      expect(invited).toEqual([]);
      // An emptied box offers nobody.
      await box.fill('');
      await page.keyboard.press('Enter');
      await expect(dialog(page).getByRole('button', { name: /^Remove/ })).toHaveCount(0);
    });
  });
}

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true });

  test('a filter, and a dialog in Arabic, lead to the name that is nobody yet', async ({ page, service }) => {
    const { marcos } = await addPeople(service);
    await signIn(page, 'administrator', '/Core/Report/SMS');
    const asked = changesTo(page, /[?&]MemberId=/);
    const person = page.getByRole('combobox', { name: 'Person' });
    await page.locator('mobile-actions-view').getByRole('button', { name: 'More' }).tap();
    await page.getByRole('menuitem', { name: 'Filter' }).tap();
    await person.tap();
    await page.keyboard.type('marcos habibs', SPEED);
    await leave(page);
    await pressInDialog(page, 'Apply');
    await expect(dialog(page).getByText(WRONG)).toBeVisible();
    await expect(person).toBeFocused();
    await person.fill('marcos habibs');
    await page.getByRole('option', { name: 'Marcos Habibson' }).tap();
    await pressInDialog(page, 'Apply');
    await expect.poll(() => asked).toEqual([expect.stringContaining(`MemberId=${marcos.Id}`)]);

    await page.evaluate(() => {
      for (const key of ['language', 'preferences.language']) localStorage.setItem(key, JSON.stringify('ar'));
    });
    const saved = changesTo(page, /Confessions\/New|CreateConfession/);
    const confession = await openDialog(page, 'ManageConfession', '/Confession/Confessions/New');
    const box = confession.getByRole('combobox').first();
    await box.tap();
    await page.keyboard.type('أنا', SPEED);
    await leave(page);
    await press(confession, 'حفظ');
    await expect(confession.getByText('اختر من القائمة')).toBeVisible();
    await expect(box).toBeFocused();
    expect(saved).toEqual([]);
  });
});
