import { newPerson, serviceClient } from '../harness/client';
import { expect, expectAccessible, moveClock, pictures, signIn, test } from '../harness/test';
import { choose, confirm, fromRowMenu, totalOf } from './steps';

test.beforeEach(async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  const close = page.getByRole('button', { name: 'Close Batch' });
  await close.click();
  await expect(close).toBeDisabled();
  await page.locator('#giver').focus();
});

test('a treasurer types a run of gifts by keyboard, and deletes one', async ({ page }) => {
  const [giver, batch] = [page.locator('#giver'), page.locator('.batch')];
  const typeAmount = async (amount: string) => {
    await page.keyboard.press('Tab');
    await page.keyboard.press('Tab');
    await page.keyboard.type(amount);
  };
  await page.keyboard.type('١٠١\n25.10\n');
  await expect(batch).toContainText('$25.10');
  await expect(giver).toBeFocused();
  await expect(giver).toHaveValue('');

  // She is in the amount box before the name has been looked up.
  await page.keyboard.type('joseph brooks');
  await typeAmount('0.20');
  await expect(giver).toHaveValue('Joseph Brooks');
  await page.keyboard.press('Enter');
  await expect(giver).toHaveValue('');
  await expect(batch).toContainText('$25.30');

  await page.getByRole('button', { name: 'View Batch' }).click();
  await expect(totalOf(page)).toContainText('$25.30');
  await fromRowMenu(page, page.getByRole('row', { name: '$0.20' }), 'Delete');
  await confirm(page, 'Delete');
  await expect(totalOf(page)).toContainText('$25.10');
  await expect(page.locator('pn-contributions-summary')).not.toContainText('$25.30');
  // From one batch the menu leads to all gifts.
  await expect(totalOf(page)).toContainText('Batch Number');
  await page.getByRole('navigation', { name: 'Menu' }).getByRole('link', { name: 'Contributions', exact: true }).click();
  await expect(totalOf(page)).toContainText(/\$\d+,/);
  await expect(totalOf(page)).not.toContainText('Batch Number');
});

test("an amount that is typed after Tab is the giver's, and a row says what is unusual", async ({ page }) => {
  const [giver, rows] = [page.locator('#giver'), page.locator('pn-entry-rows li')];
  await choose(page, page.getByRole('combobox', { name: 'Fund' }), 'Missions');
  await giver.focus();
  await page.keyboard.type('joseph brooks');
  await page.keyboard.press('Tab');
  await page.keyboard.type('20\n');
  await expect(rows.last()).toContainText(/joseph brooks · \$20.00 · Missions(?! ·)/i);
  // A split gift is saved by Enter once all its lines are there.
  await page.getByRole('switch', { name: 'Add multiple funds' }).click();
  await giver.focus();
  await page.keyboard.type('101\n10\n5\n\n');
  await expect(page.locator('.batch')).toContainText('$35.00');
  await expect(giver).toBeFocused();
  await choose(page, page.getByRole('combobox', { name: 'Batch' }), 'Sunday Offering');
  await giver.focus();
  await page.keyboard.type('101\n10\n\n');
  await expect(rows.last()).toContainText(/101 · \$10.00 · Missions · .*Sunday Offering/);
});

test('with enlarged letters, too, it is to be seen that a gift was saved, and only once for many', async ({ page }) => {
  await page.setViewportSize({ width: 780, height: 350 });
  const saved = page.getByRole('status').filter({ hasText: 'The contribution was saved.' });
  await page.keyboard.type('101\n10\n');
  await expect(saved).toBeInViewport({ ratio: 1 });
  await page.keyboard.type('102\n11\n103\n12\n101\n13\n');
  await expect(page.locator('.batch')).toContainText('$34.00');
  await expect(saved).toHaveCount(1);
  // On a phone, the notice stands over the button that is pressed for the next gift.
  await page.setViewportSize({ width: 360, height: 600 });
  await page.keyboard.type('101\n14\n102\n15');
  await expect(saved.last()).toBeInViewport();
  const add = (await page.getByRole('button', { name: 'Add', exact: true }).boundingBox())!;
  await page.mouse.click(add.x + add.width / 2, add.y + add.height / 2);
  await expect(page.locator('.batch')).toContainText('$63.00');
  // The form is empty as after a gift that was saved.
  await page.keyboard.type('999\n16\n');
  await expect(page.getByRole('alert').filter({ hasText: '999 · $16.00' })).toContainText('Invalid Envelope Number');
});

test('one of two people of the same name is chosen when the gift is corrected', async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (const Mobile of ['+15550100001', '+15550100002']) await newPerson(ask, 'Zita', { Mobile });
  await page.keyboard.type('zita whitfield\n12\n');
  await page.getByRole('button', { name: 'Correct' }).click();
  await page.keyboard.press('ArrowDown');
  await expect(page.getByRole('option')).toHaveText([/Zita.*0001/, /Zita.*0002/, 'Add Person', 'Add Contact']);
  await page.getByRole('option', { name: '0002' }).click();
  await page.locator('#amount').press('Enter');
  await expect(page.locator('.batch')).toContainText('$12.00');
});

test('what others have corrected in a gift meanwhile stays', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await page.keyboard.type('101\n20\n');
  await expect(page.locator('.batch')).toContainText('$20.00');
  await page.getByRole('button', { name: 'View Batch' }).click();
  await fromRowMenu(page, page.getByRole('row', { name: '$20.00' }), 'Edit');
  // The form is covered until the gift is there.
  await expect(page.getByRole('dialog').getByLabel('Amount')).toHaveValue('$20.00');
  await page.getByRole('dialog').getByLabel('Note').fill('For the roof');
  const { Lists } = await ask('Core/Contribution/InitContribution');
  const { Data } = await ask('Core/Contribution/ListContributions', {
    Page: 1,
    PageSize: 1,
    Batches: [Lists.BatchesList[0].Key],
  });
  const stored = async () => (await ask(`Core/Contribution/EditContribution?contributionId=${Data[0].Id}`)).Model;
  const [{ FundId }] = (await stored()).ContributionFunds;
  const corrected = { MemberId: null, EnvelopeNumber: 102, ContributionFunds: [{ Amount: 25, FundId }] };
  await ask('Core/Contribution/SaveContribution', { ...(await stored()), ...corrected });
  const expected = { ...(await stored()), Note: 'For the roof' };
  await confirm(page, 'Save');
  expect(await stored()).toEqual(expected);
  expect(expected).toMatchObject({ EnvelopeNumber: 102, ContributionFunds: [{ Amount: 25 }] });
});

test.describe('on the last day of a year', () => {
  test.use({ today: '2026-12-31' });

  test('a page that stays open overnight books into the new day, and "12/31" is the day before', async ({ page, service }) => {
    const date = page.locator('#date');
    await page.keyboard.type('101\n10\n');
    await expect(page.locator('.batch')).toContainText('$10.00');
    await moveClock(page, '2027-01-01T09:00');
    await page.keyboard.type('101\n11\n');
    await expect(page.locator('.batch')).toContainText('$21.00');
    await expect(date).toHaveValue('01/01/2027');
    await date.fill('12/31');
    await page.locator('#giver').focus();
    await page.keyboard.type('101\n12\n');
    await expect(page.locator('.batch')).toContainText('$33.00');
    await expect(date).toHaveValue('12/31/2026');
    const ask = await serviceClient(service);
    const { Lists } = await ask('Core/Contribution/InitContribution');
    const Batches = [Lists.BatchesList[0].Key];
    const { Data } = await ask('Core/Contribution/ListContributions', { Page: 1, PageSize: 9, Batches });
    const days = Data.sort((a: any, b: any) => a.Id - b.Id).map((gift: any) => gift.Date.slice(0, 10));
    expect(days).toEqual(['2026-12-31', '2027-01-01', '2026-12-31']);
  });
});

test('a giver whose name is deleted stays deleted', async ({ page }) => {
  const [giver, people] = [page.locator('#giver'), page.getByRole('option')];
  // On a busy machine the list of the letters before comes first, and would be drawn anew under the choice.
  const found = page.waitForResponse(/text=aaron%20b$/);
  await giver.pressSequentially('aaron b');
  await found;
  await expect(people.first()).toContainText('Aaron B');
  // Nobody has read it sooner.
  await page.waitForTimeout(200);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page.locator('#amount')).toBeFocused();
  await expect(giver).toHaveValue(/^Aaron B/);
  await giver.press('Control+a');
  await giver.press('Backspace');
  await expect(people).toHaveCount(0);
  await expect(giver).toHaveValue('');
});

test('a check in a new envelope is split over funds, looked at and changed', async ({ page }) => {
  const [amount, lines] = [page.locator('#amount'), page.locator('contribution-form li')];
  await page.keyboard.type('9999');
  await expect(page.getByText('Invalid Envelope Number')).toBeVisible();
  await choose(page, page.getByRole('combobox', { name: 'Method' }), 'Check');
  await page.getByLabel('Check Number').fill('4711');
  await page.getByRole('switch', { name: 'Add multiple funds' }).click();
  await amount.focus();
  await page.keyboard.type('10\n5.05\n');
  await choose(page, page.getByRole('combobox', { name: 'Fund' }), 'Missions');
  await amount.fill('7');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByText('There are unconfirmed fields')).toBeVisible();
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await expect(lines).toHaveText([/\$15\.05 - General Fund/, /\$7\.00 - Missions/]);
  await expectAccessible(page);
  await pictures(page, 'gift-entry');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByRole('button', { name: 'Add Envelope' }).click();
  const number = page.getByRole('dialog').getByLabel('Envelope Number');
  await expect(number).toHaveValue('9999');
  // As an Arabic keyboard writes it.
  await number.fill('٩٩٩٩');
  await page.getByRole('dialog').getByRole('combobox').click();
  await page.getByRole('option', { disabled: false }).first().click();
  await confirm(page, 'Save');
  await expect(page.locator('.batch')).toContainText('$22.05');

  await page.getByRole('button', { name: 'View Batch' }).click();
  const [row, dialog] = [page.getByRole('row', { name: '9999' }), page.getByRole('dialog')];
  await row.getByRole('button').first().click();
  await expect(dialog).toContainText('4711');
  await expect(lines).toHaveCount(2);
  await expectAccessible(page);
  await pictures(page, 'gift-view');
  await dialog.getByRole('button', { name: 'Edit' }).click();
  await dialog.getByRole('button', { name: 'Remove Missions' }).click();
  await amount.fill('20');
  // As on a phone with its keyboard open.
  await page.setViewportSize({ width: 390, height: 400 });
  await dialog.getByLabel('Note').click();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('There are unconfirmed fields')).toBeInViewport();
  await page.setViewportSize({ width: 1400, height: 900 });
  await amount.press('Enter');
  await pictures(page, 'gift-edit');
  await confirm(page, 'Save');
  await expect(totalOf(page)).toContainText('$35.05');
  await expect(row).toContainText('General Fund ($35.05)');

  await page.goto('/Core/Contributions/Envelopes');
  await page.getByPlaceholder('Search by name or envelope number').filter({ visible: true }).fill('9999');
  await expect(page.getByRole('row', { name: '101' })).toBeHidden();
  await pictures(page, 'envelopes');
  await fromRowMenu(page, row, 'Delete');
  await confirm(page, 'Delete');
  await expect(row).toBeHidden();
});

test('a giver who is new to the church is added without leaving the gift', async ({ page }) => {
  await page.locator('#amount').fill('12');
  await page.locator('#giver').click();
  // Nobody is marked any more when the people come into the list.
  await expect(page.getByRole('option', { name: 'Aaron' }).first()).toBeVisible();
  // Nobody has read it sooner.
  await page.waitForTimeout(200);
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').getByLabel('First Name').fill('Zelda');
  await page.getByRole('dialog').getByLabel('Last Name').fill('Newcomb');
  await confirm(page, 'Save');
  await expect(page.locator('#giver')).toHaveValue('Zelda Newcomb');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.locator('.batch')).toContainText('$12.00');
});

test('somebody who is added through the quick search takes nobody’s gift', async ({ page }) => {
  const giver = page.locator('#giver');
  await page.keyboard.type('joseph brooks');
  await page.keyboard.press('Tab');
  await expect(giver).toHaveValue('Joseph Brooks');
  await page.getByRole('combobox', { name: 'Search by name or mobile' }).fill('Newcomb');
  await page.getByRole('option', { name: 'Add Person' }).click();
  await page.getByRole('dialog').getByLabel('First Name').fill('Zelda');
  await page.getByRole('dialog').getByLabel('Last Name').fill('Newcomb');
  await confirm(page, 'Save');
  await expect(giver).toHaveValue('Joseph Brooks');
});
