import type { Page } from '@playwright/test';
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
  test(`the first Enter takes a person from the list, the next one saves; answers after ${delay} ms`, async ({ page }) => {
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
        await page.keyboard.type('george h', QUICK);
        await page.keyboard.press('Enter', QUICK);
        await expect(page.getByRole('option').nth(1)).toBeVisible();
        await expect(person).toHaveValue(/^georg\S* \S/i);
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
