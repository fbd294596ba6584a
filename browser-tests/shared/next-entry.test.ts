import type { Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import type { RunningService } from '../harness/service';
import { button, dialog, press, pressInDialog, read } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

/** Types as somebody who knows the program. */
const QUICK = { delay: 80 };

/** Every answer to such a request comes that many milliseconds later. */
const answerAfter = (page: Page, request: RegExp, delay: number) =>
  page.route(request, async (route) => {
    const response = await route.fetch();
    await new Promise((resolve) => setTimeout(resolve, delay));
    await route.fulfill({ response });
  });

/** The service books the next gift, and nobody hears of it. */
const loseAnswer = (page: Page, request = /SaveContribution/) =>
  page.route(request, (route) => route.fetch().then(() => route.abort()), { times: 1 });

const refuse = (page: Page, request = /SaveContribution/) =>
  page.route(request, (route) => route.fulfill({ json: { Type: 'error', Message: 'The batch is closed' } }), { times: 1 });

async function type(page: Page, text: string, delay = QUICK.delay): Promise<void> {
  for (const part of text.split(/(\t)/))
    if (part === '\t') await page.keyboard.press('Tab', { delay });
    else await page.keyboard.type(part, { delay });
}

const rows = (page: Page) => page.locator('pn-entry-rows li');
const refused = (page: Page) => page.locator('pn-entry-rows .refused');

/** In a batch of its own. */
async function beginGifts(page: Page): Promise<void> {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await press(page, /^Close Batch/);
  await expect(button(page, /^Close Batch/)).toBeDisabled();
  await expect(page.locator('.batch')).toContainText('$0.00');
  await page.locator('#giver').focus();
}

/** The giver and the amount of each, in the order in which they were typed, for each batch that was opened since. */
async function bookedGifts(service: RunningService): Promise<string[][]> {
  const ask = await serviceClient(service);
  const { Lists } = await ask('Core/Contribution/InitContribution');
  const [newest, ...others] = Lists.BatchesList.map(({ Key }: { Key: number }) => Key).sort((a: number, b: number) => b - a);
  const giftsOf = async (batch: number) => {
    const { Data } = await ask('Core/Contribution/ListContributions', { Page: 1, PageSize: 100, Batches: [batch] });
    const gifts = Data.sort((a: any, b: any) => a.Id - b.Id);
    return gifts.map((gift: any) => `${gift.EnvelopeNumber || gift.MemberFullName || '-'} ${gift.Funds[0].Amount}`);
  };
  return [await giftsOf(others[0]), await giftsOf(newest)];
}

for (const delay of [0, 600, 1500]) {
  test(`gift after gift is typed on, and every key reaches its own (answers after ${delay} ms)`, async ({ page, service }) => {
    await beginGifts(page);
    await answerAfter(page, /SaveContribution/, delay);
    // By number, by name and by number again; the last digit and Enter come at once.
    await type(page, '101\n25.10\n102\n1.234\njoseph brooks\n0.20\n104\n7');
    await page.keyboard.type('5\n');
    await expect(page.locator('.batch')).toContainText('$1,334.30');
    await expect(page.locator('#giver')).toHaveValue('');
    const [, gifts] = await bookedGifts(service);
    expect(gifts).toEqual(['101 25.1', '102 1234', expect.stringMatching(/ 0.2$/), '104 75']);
    // A row that says so goes soon.
    await expect(rows(page)).toHaveCount(0);
  });
}

for (const [keys, delay] of [
  [70, 0],
  [150, 600],
]) {
  test.describe(`with ${keys} ms between keys and answers after ${delay} ms`, () => {
    test.beforeEach(async ({ page }) => {
      await beginGifts(page);
      await answerAfter(page, /IsEnvelopeNumberExist|SaveContribution|SaveBatch|ListMembersFor/, delay);
    });

    test('a gift whose answer got lost is booked once, however often it is tried, and an equal one is another', async ({
      page,
      service,
    }) => {
      await loseAnswer(page);
      await type(page, '101\n25\n102\n30\n101\n25\n', keys);
      await expect(page.locator('.batch')).toContainText('$80.00');
      await expect(refused(page)).toHaveText(/^101 · \$25.00.*This may have been saved already. Look before you save again./);
      await expect(page.locator('#giver')).toHaveValue('');
      await loseAnswer(page);
      await press(page, 'Try Again');
      await expect(refused(page)).toContainText('Look before');
      // Corrected or removed here, it would still be booked.
      await expect(refused(page).getByRole('button')).toHaveText(['Try Again']);
      // Two quick presses while the page is busy: the second comes before anything is drawn.
      await button(page, 'Try Again').evaluate((one: HTMLElement) => (one.click(), one.click()));
      await expect(refused(page)).toHaveCount(0);
      await expect(rows(page)).toHaveCount(0);
      await expect(page.locator('.batch')).toContainText('$80.00');
      expect((await bookedGifts(service))[1]).toEqual(['101 25', '102 30', '101 25']);
    });

    test('the envelope after loose cash is no money', async ({ page, service }) => {
      await type(page, '\t ', keys);
      await type(page, '\t10\n', keys);
      // The second coin: nobody is typed in, and Enter leads to the amount.
      await type(page, '\n11\n104\n25\n', keys);
      await expect(page.locator('.batch')).toContainText('$46.00');
      expect((await bookedGifts(service))[1]).toEqual(['- 10', '- 11', '104 25']);
      await expect(page.getByRole('switch', { name: 'Anonymous' })).not.toBeChecked();
    });

    test('an unknown envelope stands in nobody’s way and gets its owner in its row', async ({ page, service }) => {
      await type(page, '999\t\t35\n101\t\t36\nbrooks\t\t12\n', keys);
      await expect(refused(page)).toHaveText([/999 · \$35.00.*Invalid Envelope Number/, /brooks.*Choose from the list/]);
      expect((await bookedGifts(service))[1]).toEqual(['101 36']);
      await press(page, 'Add Envelope');
      await dialog(page).getByRole('combobox').click();
      await page.getByRole('option', { disabled: false }).first().click();
      await pressInDialog(page, 'Save');
      await expect(refused(page)).toHaveCount(1);
      await expect(page.locator('.batch')).toContainText('$71.00');
      expect((await bookedGifts(service))[1]).toEqual(['101 36', '999 35']);
    });

    test('a batch is closed once all of its gifts are booked, and the later ones wait for the next', async ({
      page,
      service,
    }) => {
      await refuse(page);
      await type(page, '101\n11\n102\n12\n', keys);
      await press(page, /^Close Batch/);
      await type(page, '104\n13\n101\n16\n', keys);
      await expect(refused(page)).toHaveText(/101 · \$11.00.*The batch is closed/);
      await expect(rows(page).filter({ hasText: 'Waits for the entries above' })).toHaveCount(3);
      expect((await bookedGifts(service))[1]).toEqual(['102 12']);
      // The batch that is still open shows what it holds.
      await expect(page.locator('.batch')).toContainText('$12.00');
      await press(page, 'Correct');
      await type(page, '104\t\t15\n', keys);
      await expect(page.locator('.batch')).toContainText('$29.00');
      expect(await bookedGifts(service)).toEqual([
        ['102 12', '104 15'],
        ['104 13', '101 16'],
      ]);
    });
  });
}

test('after a dead line one press sends all gifts, while the next one is being typed', async ({ page, service }) => {
  await beginGifts(page);
  await page.route(/SaveContribution/, (route) => route.fetch().then(() => route.abort()), { times: 2 });
  await page.route(/IsEnvelopeNumberExist\?.*104/, (route) => route.abort());
  await type(page, '101\n11\n102\n12\n104\n13\n101\n1');
  await expect(refused(page)).toHaveCount(3);
  await page.unroute(/IsEnvelopeNumberExist\?.*104/);
  await button(page, 'Try Again').first().click();
  await type(page, '4\n102\n15\n');
  await expect(page.locator('.batch')).toContainText('$65.00');
  expect((await bookedGifts(service))[1]).toEqual(['101 11', '102 12', '104 13', '101 14', '102 15']);
});

test('a gift whose removal is being asked about is not sent meanwhile', async ({ page, service }) => {
  await beginGifts(page);
  await answerAfter(page, /SaveContribution/, 1500);
  await type(page, '101\n11\n102\n12\n104\n13\n', 20);
  const answerOnceSent = async (others: string, answer: string | RegExp) => {
    await press(rows(page).filter({ hasText: /^\s*104/ }), 'Remove');
    await expect(page.locator('.batch')).toContainText(others);
    await press(page.getByRole('alertdialog').or(dialog(page)), answer);
  };
  await answerOnceSent('$23.00', 'Cancel');
  await expect(page.locator('.batch')).toContainText('$36.00');
  await expect(rows(page)).toHaveCount(0);
  await type(page, '101\n14\n104\n15\n', 20);
  await answerOnceSent('$50.00', /OK|Yes|Delete|Confirm/);
  await expect(rows(page)).toHaveCount(0);
  expect((await bookedGifts(service))[1]).toEqual(['101 11', '102 12', '104 13', '101 14']);
});

test('on a busy page, a gift that is on its way again is neither corrected nor removed', async ({ page, service }) => {
  await beginGifts(page);
  for (const [next, total] of [
    ['Correct', '$11.00'],
    ['Remove', '$22.00'],
  ]) {
    await refuse(page);
    await type(page, '101\n11\n');
    const second = await refused(page).getByRole('button', { name: next }).elementHandle();
    // The second press comes before anything is drawn.
    await button(page, 'Try Again').evaluate((one: HTMLElement, other) => (one.click(), (other as HTMLElement).click()), second);
    await expect(page.locator('.batch')).toContainText(total);
    await expect(page.locator('#giver')).toHaveValue('');
    await expect(page.getByRole('alertdialog').or(dialog(page))).toHaveCount(0);
  }
  expect((await bookedGifts(service))[1]).toEqual(['101 11', '101 11']);
});

test('a gift that is not booked is asked about before the page is left', async ({ page }) => {
  await beginGifts(page);
  await type(page, '999\n35\n');
  await expect(refused(page)).toHaveCount(1);
  await expectAccessible(page);
  await pictures(page, 'gift-rows');
  await press(page, 'View Batch');
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await read(page);
  await pressInDialog(page, 'Cancel');
  await press(page, 'Remove');
  await press(page.getByRole('alertdialog').or(dialog(page)), /OK|Yes|Delete|Confirm/);
  await expect(rows(page)).toHaveCount(0);
  await press(page, 'View Batch');
  await expect(page).toHaveURL(/batchId/);
});

test('sixty gifts, each once and in its batch, or there as not booked', async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (const Mobile of ['+15550100001', '+15550100002']) await newPerson(ask, 'Zita', { Mobile });
  const gifts = Array.from({ length: 60 }, (_, at) => {
    const amount = at + 1;
    const known = ['101', '102', '104'][at % 3];
    // Nobody's number, one of two namesakes, and loose cash: the second coin follows the first.
    const [giver, typed = giver] = { 7: ['999'], 11: ['zita whitfield'], 14: ['-', '\t \t'], 15: ['-', ''] }[at % 20] ?? [known];
    return { amount, giver, keys: typed.endsWith('\t') ? `${typed}${amount}\n` : `${typed}\n${amount}\n` };
  });
  const isNobody = ({ giver }: { giver: string }) => /999|zita/.test(giver);
  const written = (some: typeof gifts) => some.map(({ giver, amount }) => `${giver} ${amount}`);
  await beginGifts(page);
  await answerAfter(page, /IsEnvelopeNumberExist|SaveContribution|SaveBatch/, 300);
  for (const { keys, amount } of gifts) {
    if (amount === 20) await loseAnswer(page);
    await type(page, keys, 70);
    if (amount === 30) await press(page, /^Close Batch/);
  }
  // Four of the first half aren't booked, so the batch is open, and the second half waits.
  await expect(rows(page)).toHaveCount(4 + 1 + 30, { timeout: 30_000 });
  await press(refused(page).filter({ hasText: 'Look before' }), 'Try Again');
  for (const typed of ['999', 'zita', '999']) {
    await press(refused(page).filter({ hasText: typed }).first(), 'Correct');
    await type(page, '104', 70);
    await page.locator('#amount').press('Enter');
  }
  await expect(rows(page)).toHaveText([/zita.*32/, /999.*48/, /zita.*52/], { timeout: 60_000 });
  const [first, second] = [gifts.slice(0, 30), gifts.slice(30)].map((half) => half.filter((gift) => !isNobody(gift)));
  const booked = await bookedGifts(service);
  expect(booked[0].sort()).toEqual([...written(first), '104 8', '104 12', '104 28'].sort());
  expect(booked[1]).toEqual(written(second));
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
  test(`${what} are typed one after the other, and a name that is taken says so`, async ({ page }) => {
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
    await expect(refused(page)).toHaveText(/Letter.*Name already exists/);
    await expect(page.locator(field).first()).toHaveValue('');
    await pressInDialog(page, what === 'follow-up actions' ? 'Back' : 'Close');
    await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
    await pressInDialog(page, 'OK');
    await expect(refused(page)).toHaveCount(0);
    await expect(page.getByText('Changes you made may not be saved.')).toHaveCount(0);
  });
}

test('nobody is lost who was put on the waiting list', async ({ page }) => {
  const listed = (name: string) => page.locator('.app-page tbody tr').filter({ hasText: `${name}, a guest` });
  const typeName = async (name: string) => {
    await page.keyboard.type(`${name}, a guest`, QUICK);
    await page.keyboard.press('Tab');
  };
  await signIn(page, 'administrator', '/Confessions/ConfessionsWaiting');
  await press(page, 'Arrived Member');
  await answerAfter(page, /ConfessionsWaiting\/New/, 300);
  await page.locator('#waiting-person').focus();
  for (const name of ['Xavier', 'Walter']) {
    await typeName(name);
    await pressInDialog(page, 'Save & Add New');
  }
  for (const name of ['Xavier', 'Walter']) await expect(listed(name)).toHaveCount(1);
  await expect(rows(page)).toHaveCount(0);
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toContainText('This field is required');
  await page.locator('#waiting-person').focus();
  await loseAnswer(page, /ConfessionsWaiting\/New/);
  await typeName('Victor');
  await pressInDialog(page, 'Save');
  await typeName('Ulrich');
  await pressInDialog(page, 'Save');
  await expect(listed('Ulrich')).toHaveCount(1);
  await expect(refused(page)).toHaveText(/Victor.*Look before you save again/);
  await pressInDialog(page, 'Cancel');
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await pressInDialog(page, 'Cancel');
  // The dialog stays for the name that is typed meanwhile.
  await page.locator('#waiting-person').focus();
  await typeName('Theo');
  await pressInDialog(page, 'Try Again');
  await expect(refused(page)).toHaveCount(0);
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  for (const name of ['Victor', 'Theo']) await expect(listed(name)).toHaveCount(1);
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
