import type { Page } from '@playwright/test';
import { newPerson, serviceClient } from './harness/client';
import { button, dialog, pressInDialog } from './harness/steps';
import { expect, signIn, test } from './harness/test';
import { openDialog } from './people/open-dialog';

/** Somebody who knows the program, in milliseconds a key. */
const QUICK = { delay: 80 };

/** The line answers so much later, in milliseconds. */
async function delayAnswers(page: Page, delay: number): Promise<void> {
  await page.unroute(/api\//);
  if (delay)
    await page.route(/api\//, (route) => new Promise((resolve) => setTimeout(resolve, delay)).then(() => route.continue()));
}

for (const delay of [0, 300]) {
  test(`the first Enter takes a person from the list, the next one saves; answers after ${delay} ms`, async ({
    page,
    service,
  }) => {
    await newPerson(await serviceClient(service), 'Zora');
    const saved: string[] = [];
    page.on('request', (request) => /"MemberId":\d/.test(request.postData() ?? '') && saved.push(request.postData()!));
    await signIn(page);
    await delayAnswers(page, delay);
    for (const [address, opener] of [
      ['/Confessions/Confession', 'Add Confession'],
      ['/Confessions/ConfessionsWaiting', 'Arrived Member'],
    ] as const) {
      await test.step(address, async () => {
        saved.length = 0;
        await page.goto(address);
        await button(page, opener).first().click();
        const person = dialog(page).getByRole('combobox', { name: 'Person' });
        await person.click();
        await page.keyboard.type('zora w', QUICK);
        await page.keyboard.press('Enter', QUICK);
        await expect(page.getByRole('option').first()).toBeVisible();
        await expect(person).toHaveValue(/^zora w\w/i);
        expect(saved).toEqual([]);
        await page.keyboard.press('Enter', QUICK);
        await expect(page.getByRole('option')).toHaveCount(0);
        expect(saved).toEqual([]);
        await page.keyboard.press('Enter', QUICK);
        await expect(page.getByRole('dialog')).toHaveCount(0);
        expect(saved).toEqual([expect.stringMatching(/"MemberId":[1-9]/)]);
      });
    }
  });
}

test('a gift whose amount came first waits until the completed name was seen', async ({ page, service }) => {
  await newPerson(await serviceClient(service), 'Zora');
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  const [giver, amount, batch] = [page.locator('#giver'), page.locator('#amount'), page.locator('.batch')];
  await amount.fill('40');
  await giver.focus();
  const total = await batch.innerText();
  await page.keyboard.type('zora w', QUICK);
  await expect(giver).toHaveValue(/^zora w\w/i);
  await page.keyboard.press('Enter');
  await expect(amount).toBeFocused();
  await expect(batch).toHaveText(total, { useInnerText: true });
  await page.keyboard.press('Enter');
  await expect(giver).toHaveValue('');
  await expect(batch).not.toHaveText(total, { useInnerText: true });

  // Marked with the arrow, a name leads on to the amount as a typed one does.
  await page.keyboard.type('zora w', QUICK);
  await expect(page.getByRole('option').first()).toBeVisible();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(amount).toBeFocused();
});

test("a relative's birthdate that was marked red holds the form that hands it on", async ({ page }) => {
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  await person.getByLabel('First Name').fill('Ann');
  await person.getByLabel('Last Name').fill('Lee');
  await button(person, 'New Person').click();
  const relative = page.getByRole('dialog').nth(1);
  await relative.getByLabel('First Name').fill('Bea');
  await relative.getByLabel('Birthdate').fill('31/31/2014');
  await relative.getByLabel('First Name').press('Tab');
  await pressInDialog(page, 'Add');
  await expect(relative.getByLabel('Birthdate')).toBeFocused();
  await expect(dialog(page)).toContainText(/type it as/);
});

const QUESTION = 'Changes you made may not be saved.';

test('a half-filled group and a typed letter stay when leaving them was a slip', async ({ page }) => {
  await signIn(page);
  const group = await openDialog(page, 'ManageGroup', '/Core/Group/New');
  await group.getByLabel('Name').first().fill('Choir');
  await button(group, /^Users/).click();
  await expect(page.getByText(QUESTION)).toBeVisible();
  await pressInDialog(page, 'Cancel');
  await expect(group.getByLabel('Name').first()).toHaveValue('Choir');

  await page.goto('/Core/Member/Index');
  await button(page, 'Export').first().click();
  await page.getByRole('combobox', { name: 'Format' }).click();
  await page.getByRole('option', { name: 'Directory' }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await button(page, 'Export').first().click();
  await page.getByRole('combobox', { name: 'Format' }).click();
  await page.getByRole('option', { name: 'Letter' }).click();
  const letter = page.locator('.jodit-wysiwyg');
  await letter.click();
  await page.keyboard.type('Dear all', QUICK);
  await page.keyboard.press('Escape');
  await expect(page.getByText(QUESTION)).toBeVisible();
  await pressInDialog(page, 'Cancel');
  await expect(letter).toContainText('Dear all');

  // Also when the letters don't come.
  const LETTERS = /ListMembers/;
  await page.route(LETTERS, (route) => route.abort());
  await pressInDialog(page, 'Download');
  await expect(page.locator('.toast-error')).toBeVisible();
  await expect(letter).toContainText('Dear all');
  await page.unroute(LETTERS);
  await pressInDialog(page, 'Download');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test("a priest's notes outlast the choice of the person, and the last ones go with a wrong choice", async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (const name of ['Zoe', 'Yara', 'Xenia']) {
    const { Id } = await newPerson(ask, name);
    if (name === 'Xenia') continue;
    const day = { ConfessionDate: '2022-02-02', NextConfessionDate: '2022-03-03' };
    await ask('Confessions/Confession/CreateConfession', {
      MemberId: Id,
      Notes: `About ${name}`,
      SelectedSpiritualExerciseIds: [],
      ...day,
    });
  }
  await signIn(page, 'administrator', '/Confessions/Confession');
  await button(page, 'Add Confession').click();
  const notes = dialog(page).getByRole('textbox', { name: 'Notes' });
  const person = dialog(page).getByRole('combobox', { name: 'Person' });
  const choose = async (name: string) => {
    await person.fill(`${name} Whit`);
    await page.getByRole('option', { name: `${name} Whitfield` }).click();
  };
  await choose('Zoe');
  await expect(notes).toHaveValue('About Zoe');
  await choose('Xenia');
  await expect(notes).toHaveValue('');
  await delayAnswers(page, 300);
  await notes.click();
  await page.keyboard.type('Much calmer', QUICK);
  await choose('Yara');
  await expect(dialog(page)).toContainText('No of Confessions: 1');
  await expect(notes).toHaveValue('Much calmer');

  await notes.fill('');
  await choose('Zoe');
  await expect(notes).toHaveValue('About Zoe');
  await notes.press('Control+End');
  await page.keyboard.type('\nGrateful', QUICK);
  await choose('Xenia');
  await expect(notes).toHaveValue('Grateful');

  await notes.fill('');
  await choose('Zoe');
  await expect(notes).toHaveValue('About Zoe');
  await notes.press('Home');
  await page.keyboard.type('All ', QUICK);
  await page.keyboard.press('Delete');
  await page.keyboard.type('a', QUICK);
  await choose('Xenia');
  // Rewritten notes may be anybody's.
  await expect(page.getByText(QUESTION)).toBeVisible();
  await pressInDialog(page, 'OK');
  await expect(notes).toHaveValue('');
});

test('an Enter that is held, or accepts a candidate of an input method, saves nothing', async ({ page }) => {
  await signIn(page);
  const confession = await openDialog(page, 'ManageConfession', '/Confession/Confessions/New');
  const enter = (keyCode: number, repeat = false) =>
    confession.locator('#confession-date').evaluate(
      (field, key) => {
        field.dispatchEvent(new KeyboardEvent('keydown', { ...key, key: 'Enter', bubbles: true, cancelable: true }));
      },
      { keyCode, repeat },
    );
  await enter(229);
  await enter(13, true);
  await page.waitForTimeout(100);
  await expect(confession.getByText('This field is required')).toHaveCount(0);
  await enter(13);
  await expect(confession.getByText('This field is required')).toBeVisible();
});
