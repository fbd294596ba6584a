import type { Page } from '@playwright/test';
import { dialog, press, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';

/** Types as somebody who knows the program. */
const QUICK = { delay: 80 };

/** Every answer to such a request comes that many milliseconds later. */
const answerAfter = (page: Page, request: RegExp, delay: number) =>
  page.route(request, async (route) => {
    const response = await route.fetch();
    await new Promise((resolve) => setTimeout(resolve, delay));
    await route.fulfill({ response });
  });

for (const delay of [0, 300, 1500]) {
  test(`gift after gift is typed on, and every key reaches its own (answers after ${delay} ms)`, async ({ page }) => {
    await signIn(page, 'administrator', '/Core/Contributions/Add');
    const close = page.getByRole('button', { name: 'Close Batch' });
    await close.click();
    await expect(close).toBeDisabled();
    await answerAfter(page, /SaveContribution/, delay);
    await page.locator('#giver').focus();
    // By number, by name and by number again; the last digit and Enter come at once.
    await page.keyboard.type('101\n25.10\n102\n1.234\njoseph brooks\n0.20\n104\n7', QUICK);
    await page.keyboard.type('5\n');
    await expect(page.locator('.batch')).toContainText('$1,334.30');
    await expect(page.locator('#giver')).toHaveValue('');
    await page.getByRole('button', { name: 'View Batch' }).click();
    const rows = page.getByRole('row').filter({ has: page.locator('pn-giving-member-view') });
    await expect(rows).toHaveCount(4);
    for (const [giver, amount] of [
      ['101', '$25.10'],
      ['102', '$1,234.00'],
      ['Joseph Brooks', '$0.20'],
      ['104', '$75.00'],
    ])
      await expect(rows.filter({ hasText: giver }).filter({ hasText: amount })).toHaveCount(1);
  });
}

test('a gift whose giver nobody is comes back whole, and the gifts that follow are saved', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  const [giver, amount] = [page.locator('#giver'), page.locator('#amount')];
  await answerAfter(page, /IsEnvelopeNumberExist|SaveContribution/, 300);
  await giver.focus();
  // Nobody has the first envelope, and "brooks" is only half a name.
  await page.keyboard.type('9999\n25\n101\n30\nbrooks\n26\n', QUICK);
  await expect(page.getByText(/Invalid Envelope Number|Choose from the list/)).toBeVisible();
  await page.keyboard.type('102\n31\n', QUICK);
  const returned: string[] = [];
  for (let count = 0; count < 2; count++) {
    await expect(giver).toHaveValue(/9999|brooks/);
    returned.push(`${await giver.inputValue()} ${await amount.inputValue()}`);
    await giver.fill('104');
    await amount.press('Enter');
  }
  expect(returned.sort()).toEqual(['9999 $25.00', 'brooks $26.00']);
  await expect(giver).toHaveValue('');
  await page.getByRole('button', { name: 'View Batch' }).click();
  const rows = page.getByRole('row').filter({ has: page.locator('pn-giving-member-view') });
  for (const [number, sum] of [
    ['104', '$25.00'],
    ['101', '$30.00'],
    ['104', '$26.00'],
    ['102', '$31.00'],
  ])
    await expect(rows.filter({ hasText: sum }).filter({ hasText: number }).first()).toBeVisible();
});

test('an amount is typed on while the gift before it is refused', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await page.getByRole('switch', { name: 'Anonymous' }).click();
  const refusal = { json: { Type: 'error', Message: 'The batch is closed' } };
  const refuse = () => new Promise((resolve) => setTimeout(resolve, 500));
  await page.route(/SaveContribution/, (route) => refuse().then(() => route.fulfill(refusal)), { times: 1 });
  await page.locator('#amount').focus();
  await page.keyboard.type('25\n1234.50\n', { delay: 120 });
  await expect(page.locator('#amount')).toHaveValue('$25.00');
  // A blank that was meant to scroll, or a letter that is taken back, leaves it there.
  for (const key of [' ', '7']) {
    await page.keyboard.press(key);
    await page.keyboard.press('Backspace');
    await expect(page.locator('#amount')).toHaveValue('$25.00');
  }
  await expect(page.locator('.batch')).toContainText('$1,881.45');
});

test('gifts that are typed while a batch is being closed go into the next one', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  const saved: number[] = [];
  page.on('request', (request) => request.url().includes('SaveContribution') && saved.push(request.postDataJSON().BatchId));
  await answerAfter(page, /SaveBatch/, 3000);
  const closed = page.waitForResponse(/SaveBatch/);
  await page.getByRole('button', { name: 'Close Batch' }).click();
  await page.locator('#giver').focus();
  await page.keyboard.type('101\n25\n102\n3', QUICK);
  const { ResultData } = await (await closed).json();
  await expect(page.locator('.batch')).toContainText('$25.00');
  await page.keyboard.type('0\n', QUICK);
  await expect(page.locator('.batch')).toContainText('$55.00');
  expect(saved).toEqual([ResultData.Id, ResultData.Id]);
});

const NAMES = ['Visit at home', 'Letter', 'Call'];

const SERIES: [what: string, address: string, open: (page: Page) => Promise<unknown>, field: string, list: string][] = [
  [
    'follow-up actions',
    '/Core/FollowUp',
    async (page) => {
      await press(page, 'Add Follow Up');
      await pressInDialog(page, 'Actions');
    },
    'pn-follow-up-actions input',
    'pn-follow-up-actions .label-row',
  ],
  [
    'exercises',
    '/Confessions/Confession',
    (page) => press(page, 'Spiritual Exercises'),
    'pn-manage-exercise input',
    '[role=dialog] li',
  ],
  [
    'kinds of calendar',
    '/Core/Calendar',
    async (page) => {
      await press(page, 'Calendar options');
      await page.getByRole('menuitem', { name: 'Manage Calendars' }).click();
    },
    'manage-calendar-type-form input[name=tempName]',
    '[role=dialog] li',
  ],
];

for (const [what, address, open, field, list] of SERIES) {
  test(`${what} are typed one after the other, and a name that is taken comes back`, async ({ page }) => {
    await signIn(page, 'administrator', address);
    await open(page);
    await answerAfter(page, /Create|Exist/, 300);
    await page.locator(field).first().focus();
    await page.keyboard.type(NAMES.join('\n') + '\n', QUICK);
    for (const name of NAMES) await expect(page.locator(list).filter({ hasText: name })).toHaveCount(1);
    await expect(page.locator(field).first()).toHaveValue('');
    if (what === 'exercises') return;
    await page.keyboard.type('Letter\nPrayer\nCake\nTea\n', QUICK);
    for (const name of ['Prayer', 'Cake', 'Tea']) await expect(page.locator(list).filter({ hasText: name })).toHaveCount(1);
    await expect(page.locator(field).first()).toHaveValue('Letter');
    await expect(dialog(page).getByText('Name already exists')).toBeVisible();
    // Nothing has been typed into the field since it came back.
    await pressInDialog(page, what === 'follow-up actions' ? 'Back' : 'Close');
    await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  });
}

test('people are put on the waiting list one after the other', async ({ page }) => {
  await signIn(page, 'administrator', '/Confessions/ConfessionsWaiting');
  await press(page, 'Arrived Member');
  await answerAfter(page, /ConfessionsWaiting\/New/, 300);
  await page.locator('#waiting-person').focus();
  for (const name of ['Xavier, a guest', 'Walter, a guest', 'Victor, a guest']) {
    await page.keyboard.type(name, QUICK);
    await page.keyboard.press('Tab');
    await pressInDialog(page, 'Save & Add New');
  }
  for (const name of ['Xavier', 'Walter', 'Victor'])
    await expect(page.locator('.app-page tbody tr').filter({ hasText: `${name}, a guest` })).toHaveCount(1);
});

test('comments are written one after the other', async ({ page }) => {
  await signIn(page, 'member', '/articles');
  await page
    .getByRole('article')
    .first()
    .getByRole('button', { name: /^Comments/ })
    .click();
  const field = page.getByPlaceholder('Type your comment here');
  await answerAfter(page, /AddComment/, 600);
  await field.pressSequentially('Amen', QUICK);
  await press(page, 'Add Comment');
  await field.pressSequentially('Thank you', QUICK);
  await press(page, 'Add Comment');
  for (const text of ['Amen', 'Thank you'])
    await expect(page.locator('pn-comment').getByText(text, { exact: true })).toBeVisible();
  await expect(field).toHaveValue('');
});
