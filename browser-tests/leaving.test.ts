import type { Page } from '@playwright/test';
import { newPerson, serviceClient } from './harness/client';
import { dialog, press, pressInDialog, read } from './harness/steps';
import { expect, signIn, test } from './harness/test';

const QUESTION = 'Changes you made may not be saved.';

async function writeToChoir(page: Page): Promise<void> {
  await page.getByRole('row').filter({ hasText: 'Choir' }).getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Text People' }).click();
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('Practice is at seven');
}

/** The browser's own questions, each answered with a yes. */
function browserQuestions(page: Page): string[] {
  const asked: string[] = [];
  page.on('dialog', (question) => {
    asked.push(question.type());
    void question.accept();
  });
  return asked;
}

test('a reload asks where a link would: over typed text, not over a filter, a phone number or what is sent', async ({
  page,
  context,
}) => {
  const asked = browserQuestions(page);
  await signIn(page, 'administrator', '/Core/Group');
  await page
    .getByRole('textbox', { name: /Search/ })
    .first()
    .fill('Choir');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await page.reload();
  expect(asked).toEqual([]);
  await writeToChoir(page);
  await pressInDialog(page, 'Send');
  await expect(page.getByText('Sent. Recipients:')).toBeVisible();
  await page.reload();
  expect(asked).toEqual([]);

  // In a tab of its own: a Chrome with windows asks what shall make the call, and the tab takes no press until somebody answers.
  const tab = await context.newPage();
  const askedThere = browserQuestions(tab);
  await tab.goto(page.url());
  await writeToChoir(tab);
  await tab.evaluate(() => {
    const link = Object.assign(document.createElement('a'), { href: 'tel:123', textContent: 'Call' });
    document.querySelector('mat-dialog-container form')!.append(link);
  });
  await tab.getByText('Call', { exact: true }).click();
  expect(askedThere).toEqual([]);
  await tab.waitForTimeout(1100);
  await tab.reload();
  expect(askedThere).toEqual(['beforeunload']);
  await tab.close();
});

test('a page with settings asks as well, and stays as it was; whoever signs out is not held up', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  const website = page.getByLabel('Website Link');
  await website.fill('https://grace.church');
  page.once('dialog', (question) => void question.dismiss());
  await page.evaluate(() => location.reload());
  await expect(page.getByText(QUESTION)).toHaveCount(0);
  await expect(website).toHaveValue('https://grace.church');
  const asked = browserQuestions(page);
  await press(page, 'Log Out');
  await press(dialog(page), 'OK');
  await expect(page.getByLabel('Username')).toBeVisible();
  await page.reload();
  await expect(page.getByLabel('Username')).toBeVisible();
  expect(asked).toEqual([]);
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 } });

  test('Back asks about what the cursor still stands in', async ({ page, service }) => {
    const ask = await serviceClient(service);
    const { Id } = await newPerson(ask, 'Zorah');
    await signIn(page, 'administrator', '/Core/Member/Index');
    await page.evaluate((id) => (window as any).openUrlInModal(`/Core/Member/Edit/${id}`), Id);
    const person = page.getByRole('dialog').first();
    const question = page.getByText('Do you want to save');
    for (const name of [/City$/, /^Job Title$/]) {
      const field = person.getByRole('combobox', { name });
      await field.fill('Little Current');
      // No suggestion fits, so there is no list to close first.
      await expect(page.getByRole('option')).toHaveCount(0);
      await page.goBack();
      await expect(question).toBeVisible();
      await read(page);
      await pressInDialog(page, 'Cancel');
      await field.fill('');
      await field.press('Tab');
    }
  });
});
