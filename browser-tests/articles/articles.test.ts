import type { Page } from '@playwright/test';
import { demoEvent } from '../booking/steps';
import { loseAnswer } from '../harness/answers';
import { waitUntilAtRest } from '../harness/at-rest';
import { serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import { button, dialog, pressInDialog } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, signInByForm, test } from '../harness/test';

const SUPPER = 'A table for the whole street';
const DOT = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

const card = (page: Page, name: string) => page.getByRole('article', { name });

test('staff write an article, keep it as a draft, publish it with a notification, print, copy and delete it', async ({
  page,
  service,
}) => {
  await signIn(page, 'administrator', '/articles');
  await expect(page.getByRole('article')).toHaveCount(5);
  await expectAccessible(page);
  await pictures(page, 'articles');
  await button(page, 'Add Article').click();
  await button(page, 'Save as Draft').click();
  await expect(page.getByText('This field is required')).toHaveCount(2);
  await page.locator('#article-title').fill('Harvest <b>feast</b>');
  await page.getByRole('textbox', { name: 'Text' }).fill('Bring a pumpkin.');
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Cover Image' }).click();
  await (await chooser).setFiles({ name: 'dot.png', mimeType: 'image/png', buffer: Buffer.from(DOT, 'base64') });
  await expect(page.locator('pn-image-uploader img')).toBeVisible();
  // The editor takes the free height, and its writing area goes with it.
  const heightOf = async (part: string) => (await page.locator(part).boundingBox())!.height;
  await page.setViewportSize({ width: 1400, height: 1300 });
  await expect.poll(() => heightOf('.jodit-container')).toBeGreaterThan(600);
  expect(await heightOf('.jodit-workplace')).toBeGreaterThan(600);
  await page.setViewportSize({ width: 1400, height: 900 });

  await button(page, 'Manage Categories').click();
  await dialog(page).getByRole('textbox', { name: 'Name' }).fill('2027');
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByRole('group', { name: '2027' })).toBeVisible();
  await expectAccessible(page);
  await pressInDialog(page, 'Close');
  await page.locator('#article-categories').last().click();
  await page.getByRole('option', { name: '2027' }).click();
  await page.keyboard.press('Escape');
  await button(page, 'Preview').click();
  await expect(dialog(page).getByRole('article')).toHaveText(/Harvest <b>feast<\/b>\s*Bring a pumpkin/);
  await pressInDialog(page, 'Close');

  await page.route(/Post\/Create/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await button(page, 'Save as Draft').click();
  await expect(page.getByText('Not now')).toBeVisible();
  await button(page, 'Save as Draft').click();
  await expect(card(page, 'Harvest').getByRole('img', { name: 'Draft' })).toBeVisible();
  await card(page, 'Harvest').getByRole('button', { name: 'Edit' }).click();
  await expect(page.locator('pn-multiSelect')).toContainText('2027');
  await expectAccessible(page);
  await pictures(page, 'article-editor');
  await button(page, 'Publish').click();
  await page.getByRole('menuitem', { name: 'Publish And Send' }).click();
  await expect(card(page, 'Harvest').getByRole('img', { name: 'Published' })).toBeVisible();
  expect(await sentMessages(service, { channel: 'push', text: 'Harvest' })).not.toEqual([]);

  await card(page, 'Harvest').click();
  const printing = page.waitForEvent('popup');
  await button(page, 'Download').click();
  const sheet = await printing;
  await expect(sheet.locator('body')).toHaveText(/Harvest <b>feast<\/b>\s*Bring a pumpkin\./);
  await sheet.close();
  await button(page, 'Copy').click();
  await button(page, 'Save as Draft').click();
  await expect(card(page, 'Harvest').locator('img')).toHaveCount(2);
  await card(page, 'Harvest').first().getByRole('button', { name: 'Delete' }).click();
  await pressInDialog(page, 'Delete');
  await expect(card(page, 'Harvest')).toHaveCount(1);

  await card(page, SUPPER).getByRole('button', { name: 'Copy' }).click();
  await button(page, 'Publish').click();
  await page.getByRole('menuitem', { name: 'Publish', exact: true }).click();
  await expect(card(page, SUPPER).first()).toContainText('Published 06/10/2026');
});

test('a draft that a colleague has published is not made public with half a sentence', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await ask('Core/Post/Create', { Title: 'Harvest', Body: 'Bring a pumpkin', Status: 1, Visibility: 2 });
  const [{ ScrambledId }] = (await ask('Core/Post/List', { SearchText: 'Harvest' })).Data;
  const stored = async () => (await ask(`Core/Post/Get?postScrambledId=${ScrambledId}`)).Model;
  await signIn(page, 'administrator', '/articles');
  await card(page, 'Harvest').getByRole('button', { name: 'Edit' }).click();
  await page.locator('#article-title').fill('Harvest and');
  await page.route(/Post\/Update/, (route) => route.abort(), { times: 1 });
  await Promise.all([page.waitForEvent('requestfailed'), button(page, 'Save as Draft').click()]);
  await ask('Core/Post/Update', { ...(await stored()), Status: 2 });
  await button(page, 'Save as Draft').click();
  await expect(page.getByText('has been published meanwhile')).toBeVisible();
  expect(await stored()).toMatchObject({ Title: 'Harvest', Status: 2 });

  await page.locator('#article-title').fill('Harvest and thanks');
  const publishAndTell = async () => {
    await button(page, 'Publish').click();
    await page.getByRole('menuitem', { name: 'Publish And Send' }).click();
  };
  await loseAnswer(page, /Post\/Update/);
  await Promise.all([page.waitForEvent('requestfailed'), publishAndTell()]);
  const told = await sentMessages(service, { channel: 'push', text: 'Harvest and thanks' });
  await publishAndTell();
  await expect(card(page, 'Harvest and thanks')).toBeVisible();
  expect(told).not.toEqual([]);
  expect(await sentMessages(service, { channel: 'push', text: 'Harvest and thanks' })).toEqual(told);
});

test('what a colleague has written into a text meanwhile is replaced only when that is meant', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await ask('Core/Post/Create', { Title: 'Harvest', Body: '<p>Bring a pumpkin</p>', Status: 1, Visibility: 2 });
  const [{ ScrambledId }] = (await ask('Core/Post/List', { SearchText: 'Harvest' })).Data;
  const stored = async () => (await ask(`Core/Post/Get?postScrambledId=${ScrambledId}`)).Model;
  await signIn(page, 'administrator', '/articles');
  await card(page, 'Harvest').getByRole('button', { name: 'Edit' }).click();
  const text = page.getByRole('textbox', { name: 'Text' });
  const write = async (words: string) => {
    await text.press('Control+End');
    await text.pressSequentially(words);
  };
  await expect(text).toContainText('pumpkin');
  await write(' and bread');
  await ask('Core/Post/Update', { ...(await stored()), Body: '<p>Bring wine</p>' });
  await button(page, 'Save as Draft').click();
  await expect(dialog(page)).toContainText('Somebody else has changed this text');
  await pressInDialog(page, 'Cancel');
  expect((await stored()).Body).toContain('wine');
  await expect(text).toHaveText('Bring a pumpkin and bread');

  // Others go on while the question stands there.
  await button(page, 'Save as Draft').click();
  await expect(dialog(page)).toContainText('Somebody else has changed this text');
  await ask('Core/Post/Update', { ...(await stored()), Status: 2 });
  await pressInDialog(page, 'Save');
  await expect(page.getByText('has been published meanwhile')).toBeVisible();
  await ask('Core/Post/Update', { ...(await stored()), Body: '<p>Bring cider</p>', Status: 1 });

  await button(page, 'Save as Draft').click();
  await loseAnswer(page, /Post\/Update/);
  await Promise.all([page.waitForEvent('requestfailed'), pressInDialog(page, 'Save')]);
  // What is stored now is their own.
  await write(' and salt');
  await button(page, 'Save as Draft').click();
  await expect(card(page, 'Harvest')).toBeVisible();
  expect((await stored()).Body).toContain('bread and salt');
});

test('See More skips no article after a deletion, and the filter outlives a reload', async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (let n = 1; n <= 22; n++) await ask('Core/Post/Create', { Title: `Psalm ${n}.`, Body: 'Sing', Status: 1, Visibility: 2 });
  await signIn(page, 'administrator', '/articles');
  await page.getByRole('textbox', { name: 'Search by title' }).fill('psalm');
  await button(page, 'Filter').click();
  await expect(page).toHaveURL(/search=psalm/);
  await page.reload();
  await card(page, 'Psalm 22.').getByRole('button', { name: 'Delete' }).click();
  await pressInDialog(page, 'Delete');
  await expect(page.getByRole('article')).toHaveCount(19);
  await button(page, 'See More ...').click();
  await expect(page.getByRole('article')).toHaveCount(21);
  await expect(button(page, 'See More ...')).toHaveCount(0);
});

test('a member likes an article, and adds, changes and deletes a comment', async ({ page }) => {
  await signIn(page, 'member', '/articles');
  await expect(page.getByRole('article')).toHaveCount(3);
  await card(page, SUPPER).getByRole('button', { name: 'Like' }).click();
  await expect(card(page, SUPPER).getByRole('button', { name: 'Like', pressed: true })).toBeVisible();
  await card(page, SUPPER).getByRole('button', { name: 'Comments 3' }).click();
  await expect(button(page, 'Add Comment')).toBeInViewport();
  await page.getByPlaceholder('Type your comment here').fill('<b>Amen</b>');
  await page.route(/AddComment/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await button(page, 'Add Comment').click();
  // The row lies below the screen, so a notice says it, too.
  await expect(page.locator('.toast-message')).toHaveText('Not now');
  await button(page, 'Try Again').click();
  const own = page.locator('pn-comment').first();
  await expect(own).toContainText('<b>Amen</b>');
  await expect(button(page, 'Comments 4')).toBeVisible();
  await expectAccessible(page);
  // Whoever comes back reads the comments at once, and may correct one before they have come anew.
  let answer!: () => void;
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/GetPostComments/, (route) => isAnswered.then(() => route.continue()), { times: 1 });
  await page.goBack();
  await card(page, SUPPER).getByRole('button', { name: 'Comments 4' }).click();
  await button(page, 'Edit').click();
  await expect(button(page, 'Add Comment')).toBeDisabled();
  await pictures(page, 'article-comments');
  await own.getByRole('textbox').fill('Thank\nyou');
  const renewed = page.waitForResponse(/GetPostComments/);
  answer();
  await (await renewed).finished();
  await waitUntilAtRest(page);
  await button(page, 'Save').click();
  await expect(own.locator('p')).toHaveText('Thank you');
  await button(page, 'Edit').click();
  await button(page, 'Delete').click();
  await pressInDialog(page, 'Delete');
  await expect(button(page, 'Comments 3')).toBeVisible();
  await expect(button(page, 'Add Comment')).toBeEnabled();
});

test('whoever corrects a comment while another one is being sent goes on with it, however far down it stands', async ({
  page,
}) => {
  await signIn(page, 'member', '/articles');
  await card(page, SUPPER).getByRole('button', { name: 'Comments 3' }).click();
  const add = async (text: string) => {
    await page.getByPlaceholder('Type your comment here').last().fill(text);
    await button(page, 'Add Comment').click();
  };
  const comment = (text: string) => page.locator('pn-comment').filter({ hasText: text });
  for (const text of ['Psalm 1', 'Psalm 2', 'Psalm 3', 'Psalm 4', 'Psalm 5']) {
    await add(text);
    await expect(comment(text)).toBeVisible();
  }
  let answer!: () => void;
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/AddComment/, (route) => isAnswered.then(() => route.continue()));
  await add('Psalm 6');
  await button(comment('Psalm 1'), 'Edit').click();
  const field = page.locator('pn-comment').getByRole('textbox');
  await field.fill('Amen');
  const added = page.waitForResponse(/AddComment/);
  answer();
  await (await added).finished();
  await waitUntilAtRest(page);
  await button(comment('Psalm 4'), 'Edit').click();
  await pressInDialog(page, 'Cancel');
  await expect(field).toHaveValue('Amen');
  await button(page, 'Save').click();
  await expect(comment('Psalm 6')).toBeVisible();
  await expect(comment('Amen')).toBeVisible();
});

test("a member follows an article's links to a later heading, to an event and to the giving page", async ({ page, service }) => {
  const { id, ask } = await demoEvent(service, 'Weekend Retreat');
  const { CurrentChurchServiceId: church } = await ask('Account/GetCurrentUserSettings');
  const links = `<a href="#psalms">Psalms</a> <a href="/events/${id}">Retreat</a> <a href="/Giving/${church}">Give</a>`;
  const Body = `${links}${'<p>Sing</p>'.repeat(60)}<h2 id="psalms">Psalms of praise</h2>`;
  await ask('Core/Post/Create', { Title: 'Harvest', Body, Status: 2, Visibility: 2 });
  await signIn(page, 'member', '/articles');
  await card(page, 'Harvest').click();
  await page.getByRole('link', { name: 'Psalms' }).click();
  await expect(page.getByRole('heading', { name: 'Psalms of praise' })).toBeInViewport();
  for (const [link, there] of [
    ['Retreat', page.getByText('Start Date')],
    ['Give', page.getByLabel('Amount').first()],
  ] as const) {
    await page.getByRole('link', { name: link }).click();
    await expect(there).toBeVisible();
    await page.goBack();
  }
});

test("a visitor reads the public articles; a members' article opens after signing in", async ({ page, service }) => {
  const ask = await serviceClient(service);
  const cover = '<p style="position: fixed; inset: 0; z-index: 99999">Cover</p><form><input type="password"></form>';
  const [{ ScrambledId }] = (await ask('Core/Post/List', { SearchText: SUPPER })).Data;
  const inSight = 'style="position: relative; z-index: 100000"';
  const link = `<a ${inSight} href="${service.url}/public/articles/${ScrambledId}">Supper</a>`;
  const Body = `${cover}${link}<img alt="Dot" width="40" ${inSight} src="data:image/png;base64,${DOT}">`;
  const write = async (Visibility: number): Promise<string> => {
    await ask('Core/Post/Create', { Title: 'Vigil', Body, Status: 2, Visibility });
    const { Data } = await ask('Core/Post/List', { SearchText: 'Vigil' });
    return Data.find((post: { Visibility: number }) => post.Visibility === Visibility).ScrambledId;
  };
  const [forMembers, forAll] = [await write(2), await write(3)];

  await page.goto('/public/articles?pnId=grace');
  await expect(page.getByRole('article')).toHaveCount(3);
  await expect(page.getByRole('heading', { name: 'Grace Church' })).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'public-articles');
  await card(page, SUPPER).click();
  await expect(page.getByText('Login to show/write comments')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Grace Church' })).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'public-article');

  await page.goto(`/public/articles/${forAll}`);
  await page.getByRole('link', { name: 'Supper' }).click();
  await expect(page.getByRole('article')).toContainText(SUPPER);
  await page.goBack();
  await page.getByRole('heading', { name: 'Vigil' }).click();
  await expect(page.locator('article input')).toHaveCount(0);
  await page.getByRole('img', { name: 'Dot' }).click();
  await expect(dialog(page).locator('img')).toBeVisible();
  await page.goto('/public/articles/gone');
  await expect(page.getByText('This article is no longer available.')).toBeVisible();

  await signInByForm(page, 'member', `/public/articles/${forMembers}`);
  await expect(page.getByRole('article')).toContainText('Vigil');
  await page.goto(`/public/articles/${forMembers}`);
  await expect(page.getByRole('article')).toContainText('Vigil');
  await button(page, 'Back').click();
  await expect(card(page, SUPPER)).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true });

  test('a member scrolls through long comments without missing one, and shares the article', async ({ page, service }) => {
    const ask = await serviceClient(service);
    const [{ ScrambledId }] = (await ask('Core/Post/List', { SearchText: SUPPER })).Data;
    const numbers = Array.from({ length: 16 }, (_, n) => `No. ${n}:`);
    for (const number of numbers)
      await ask('Core/Post/AddComment', { PostScrambledId: ScrambledId, Comment: number + ' Amen'.repeat(95) });
    await signIn(page, 'member', `/articles/${ScrambledId}`);
    const comments = page.getByRole('region', { name: 'Comments' });
    const seen = new Set<string>();
    await expect(async () => {
      const inSight = await comments.evaluate((list) => {
        list.scrollBy(0, 150);
        const { top, bottom } = list.getBoundingClientRect();
        const isInSight = (box: DOMRect) => box.bottom > top && box.top < bottom;
        return [...list.querySelectorAll('p')]
          .filter((one) => isInSight(one.getBoundingClientRect()))
          .map((one) => one.textContent);
      });
      for (const text of inSight) seen.add(text.split(' Amen')[0]);
      expect([...seen]).toContain('No. 0:');
    }).toPass({ intervals: [20] });
    expect([...seen]).toEqual(expect.arrayContaining(numbers));

    await comments.scrollIntoViewIfNeeded();
    await page.locator('pn-header').getByRole('button', { name: 'Share' }).tap();
    const menu = page.getByRole('dialog', { name: 'Share' });
    await expect(menu).toBeInViewport({ ratio: 1 });
    await expect(menu.getByRole('textbox')).toHaveValue(`${service.url}/public/articles/${ScrambledId}`);
    await expectAccessible(page);
    await pictures(page, 'share-article');
  });
});

/** Runs in the page: puts elements of its own in the place of the texts, as Chrome does, also where somebody writes. */
function translate(): void {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const found: Text[] = [];
  while (texts.nextNode()) found.push(texts.currentNode as Text);
  for (const text of found) {
    if (text.parentElement!.closest('[translate=no], script, style')) continue;
    text.replaceWith(Object.assign(document.createElement('font'), { textContent: `Hola ${text.data}` }));
  }
}

test('an article that is edited in a translated page keeps its own words', async ({ page }) => {
  await signIn(page, 'administrator', '/articles');
  await card(page, 'The choir').getByRole('button', { name: 'Edit' }).click();
  const text = page.getByRole('textbox', { name: 'Text' });
  await expect(text).toContainText('rehearsal');
  await page.evaluate(translate);
  await text.press('Control+End');
  await text.pressSequentially(' Thank you!');
  const saved = page.waitForRequest(/Post\/Update/);
  await button(page, /Save as Draft/).click();
  const { Body } = (await saved).postDataJSON();
  expect(Body).toContain('Thank you!');
  expect(Body).not.toMatch(/Hola|<font/);
});
