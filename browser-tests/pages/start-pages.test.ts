import type { Page } from '@playwright/test';
import { demoEvent } from '../booking/steps';
import { loseAnswer } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { press, pressInDialog } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, signInByForm, siteOf, test } from '../harness/test';
import { choose, confirm, drag, editor, paletteItem } from './builder-steps';

const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
const REFUSAL = { Type: 'error', JsonActionResultMode: 1 };

const cards = (page: Page) => page.locator('pn-com:visible');
const preview = (page: Page) => page.locator('.simulator pn-cards-viewer > *');

/** Gives the church service's id. */
async function openBuilder(page: Page): Promise<string> {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  await page.getByRole('button', { name: 'Go to the Builder' }).click();
  await expect(preview(page).first()).toContainText('Plan your first visit');
  return new URL(page.url()).pathname.split('/')[1];
}

async function clear(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Clear Cards' }).click();
  await confirm(page);
  await expect(cards(page)).toHaveCount(0);
  await expect(preview(page)).toHaveCount(0);
}

test.beforeEach(async ({ context }) => {
  await context.route(/youtube\.com|soundcloud\.com|example\.org/, (route) =>
    route.fulfill({ contentType: 'text/html', body: '<p>Elsewhere</p>' }),
  );
});

test.use({ viewport: { width: 1400, height: 1100 } });

test('an administrator builds the start pages, and finds them in the same order after a reload', async ({ page }) => {
  await openBuilder(page);
  await expect(paletteItem(page, 'Donate Button')).toBeDisabled();
  await expectAccessible(page);
  await pictures(page, 'home-builder');
  await clear(page);

  await drag(paletteItem(page, 'Link Card'), page.locator('.controls'));
  await editor(page).locator('input[type=file]').setInputFiles({ name: 'dot.png', mimeType: 'image/png', buffer: PIXEL });
  await editor(page).getByLabel('Description').fill('Our website');
  await expectAccessible(page);
  await editor(page).getByRole('textbox', { name: 'Link' }).fill('example.org');
  await press(editor(page), 'Save');
  await expect(editor(page).getByText('URL is not valid')).toBeVisible();
  await pictures(page, 'link-editor');
  await editor(page).getByRole('textbox', { name: 'Link' }).fill('https://example.org/ ');
  await editor(page).getByRole('radio', { name: 'Both' }).check();
  await press(editor(page), 'Save');
  await expect(preview(page).locator('img')).toHaveAttribute('src', /\/api\/files\//);

  await drag(paletteItem(page, 'Video Card'), cards(page).first());
  await editor(page).getByLabel('YouTube Video Id').fill('https://www.youtube.com/watch?v=AbCdEfGhIjk');
  await expect(editor(page).getByLabel('YouTube Video Id')).toHaveValue('AbCdEfGhIjk');
  await editor(page).getByLabel('Description').fill('Last Sunday');
  await press(editor(page), 'Save');
  await expect(preview(page)).toHaveText(['Last Sunday', 'Our website']);
  await expect(preview(page).locator('iframe')).toHaveAttribute('src', 'https://www.youtube.com/embed/AbCdEfGhIjk');

  await paletteItem(page, 'Event Card').click();
  await choose(editor(page), 'Event', 'Youth Meeting');
  await editor(page).getByRole('radio', { name: 'Member' }).check();
  await press(editor(page), 'Save');

  await drag(cards(page).nth(1).locator('.kind'), cards(page).first());
  await expect(preview(page)).toHaveText(['Our website', 'Last Sunday']);
  await press(cards(page).nth(1), 'Duplicate');
  await press(cards(page).nth(2), 'Edit');
  await editor(page).getByLabel('Description').fill('Next Sunday');
  await editor(page).getByRole('switch', { name: 'Visible' }).click();
  await press(editor(page), 'Save');
  await page.locator('pn-segment').getByText('Member').click();
  await expect(preview(page)).toHaveText([/Our website/, /12 June 2026\s*Youth Meeting/]);
  await press(cards(page).first(), 'Delete');
  await confirm(page);
  await expect(preview(page)).toHaveText([/Youth Meeting/]);

  await page.reload();
  await expect(cards(page)).toHaveText([/Last Sunday/, /Next Sunday/, /Youth Meeting/]);
  await expect(preview(page)).toHaveText(['Last Sunday']);
});

test('a new page card is filled with cards of its own, which a visitor then reads', async ({ page, browser, baseURL }) => {
  const church = await openBuilder(page);
  await clear(page);
  await paletteItem(page, 'Page Card').click();
  await editor(page).getByLabel('Title').fill('Sermons');
  await press(editor(page), 'Manage Page Content');
  await expect(page.locator('.level')).toContainText('Sermons');
  await expect(page.getByRole('button', { name: 'Clear Cards' })).toBeHidden();

  await drag(paletteItem(page, 'Description Card'), page.locator('.level .controls'));
  await editor(page).locator('[contenteditable=true]').fill('Listen again');
  await press(editor(page), 'Save');
  for (const track of ['here', 'gone']) {
    await paletteItem(page, 'Audio Card').click();
    await editor(page).getByRole('textbox', { name: 'Link' }).fill(`https://soundcloud.com/grace/${track}`);
    await press(editor(page), 'Save');
  }
  await paletteItem(page, 'Upcoming Events Card').click();
  await editor(page).getByLabel('Days').fill('5');
  await pictures(page, 'page-content');
  await press(page.locator('.level'), 'Back');
  await pressInDialog(page, 'Cancel');
  await press(editor(page), 'Save');
  await pictures(page, 'page-content-saved');
  await press(page.locator('.level'), 'Back');
  await editor(page).getByLabel('Title').fill('All sermons');
  await press(editor(page), 'Save');
  await expect(preview(page)).toHaveText(['All sermons']);

  const visitor = await browser.newPage({ baseURL, serviceWorkers: 'block' });
  await visitor.route(/soundcloud\.com/, (route) => {
    const html = route.request().url().includes('here') ? '<iframe src="https://w.soundcloud.com/player/?url=1"></iframe>' : '';
    return route.fulfill({ json: { html }, headers: { 'Access-Control-Allow-Origin': '*' } });
  });
  await visitor.goto(`/${church}/guest`);
  await visitor.getByRole('link', { name: 'All sermons' }).click();
  await expect(visitor.getByText('Listen again')).toBeVisible();
  await expect(visitor.locator('pn-audio-card iframe')).toHaveAttribute(
    'src',
    /^https:\/\/w\.soundcloud\.com\/player\/\?url=1&show_teaser=false/,
  );
  await expect(visitor.getByText('This track was not found.')).toBeVisible();
  await expect(visitor.getByText('Sunday Service').first()).toBeVisible();
  await expect(visitor.getByText('Upcoming events in 5 days')).toBeVisible();
  await visitor.close();
});

test("a card dropped into a members' page is for members, and a visitor who comes there is told so", async ({
  page,
  service,
}) => {
  const church = await openBuilder(page);
  await clear(page);
  await paletteItem(page, 'Page Card').click();
  await editor(page).getByLabel('Title').fill('Door codes');
  await editor(page).getByRole('radio', { name: 'Member' }).check();
  await press(editor(page), 'Manage Page Content');
  await drag(paletteItem(page, 'Description Card'), page.locator('.level .controls'), 85);
  await expect(editor(page).getByRole('radio', { name: 'Member' })).toBeChecked();

  const { Cards } = await (await serviceClient(service))('Core/DashboardBuilder/GetAccountCards');
  await page.context().clearCookies();
  await page.evaluate(() => localStorage.clear());
  await page.goto(`${siteOf(service, 'grace')}/${church}/public/pages/${Cards[0].Model.Id}`);
  await expect(page.getByText('This page was removed, or it is not open to you.')).toBeVisible();
  await pictures(page, 'missing-page');
});

test('what is refused or finds no connection is told and undone, and nothing that was typed is lost', async ({ page }) => {
  await openBuilder(page);
  const before = await cards(page).count();
  await paletteItem(page, 'Link Card').click();
  await editor(page).getByLabel('Description').fill('Our website');
  const changes = {
    DeleteAccountCard: () => press(cards(page).first(), 'Delete').then(() => confirm(page)),
    OrderAccountCards: () => drag(cards(page).nth(1).locator('.kind'), cards(page).first()),
    ManageAccountCard: () => press(cards(page).first(), 'Duplicate'),
  };
  for (const [method, change] of Object.entries(changes)) {
    await page.route(new RegExp(method), (route) => route.fulfill({ json: { ...REFUSAL, Message: `No ${method}` } }), {
      times: 1,
    });
    await Promise.all([page.waitForResponse(/GetAccountCards/), change(), expect(page.getByText(`No ${method}`)).toBeVisible()]);
    await expect(cards(page).first()).toContainText('Plan your first visit');
    await expect(cards(page)).toHaveCount(before + 1);
  }

  const cut = /DashboardBuilder/;
  await page.route(cut, (route) => route.abort());
  await Promise.all([page.waitForEvent('requestfailed', (request) => request.method() === 'POST'), changes.DeleteAccountCard()]);
  await expect(cards(page).first()).toContainText('Plan your first visit');
  await press(editor(page), 'Save');
  const link = cards(page).last();
  await expect(link).toContainText(/Not saved.*Our website/s);

  await page.unroute(cut);
  await press(link, 'Edit');
  await press(link, 'Save');
  await expect(preview(page).last()).toHaveText('Our website');
  await expect(link).not.toContainText('Not saved');
});

test('a new card whose answer was lost is there once, and one that is not stored is not left without a question', async ({
  page,
}) => {
  await openBuilder(page);
  const before = await cards(page).count();
  await paletteItem(page, 'Link Card').click();
  await editor(page).getByLabel('Description').fill('Our website');
  await loseAnswer(page, /ManageAccountCard/);
  await Promise.all([page.waitForResponse(/GetAccountCards/), press(editor(page), 'Save')]);
  const link = cards(page).filter({ hasText: 'Our website' });
  await expect(link).toHaveCount(1);
  await expect(link).not.toContainText('Not saved');
  await expect(cards(page)).toHaveCount(before + 1);
  await press(link, 'Delete');
  await confirm(page);
  await expect(link).toHaveCount(0);
  await expect(preview(page).filter({ hasText: 'Our website' })).toHaveCount(0);

  await paletteItem(page, 'Link Card').click();
  await editor(page).getByLabel('Description').fill('Our website');
  await page.route(/ManageAccountCard/, (route) => route.fulfill({ json: { ...REFUSAL, Message: 'Not now' } }), { times: 1 });
  await press(editor(page), 'Save');
  await expect(link).toContainText('Not saved');
  await press(page, 'Back');
  await expect(page.getByRole('dialog')).toContainText('may not be saved');
  await pressInDialog(page, 'Cancel');
  await expect(link).toContainText('Not saved');
});

test("a card that is saved twice before the first answer is stored once, with the church's links", async ({ page }) => {
  await openBuilder(page);
  await clear(page);
  const { promise: answered, resolve: answer } = Promise.withResolvers<void>();
  await page.route(/ManageAccountCard/, (route) => answered.then(() => route.continue()));
  await paletteItem(page, 'Social Media Card').click();
  await expect(editor(page).getByLabel('Facebook Link')).toHaveValue('https://example.org/facebook');
  await press(editor(page), 'Save');
  await expect(paletteItem(page, 'Social Media Card')).toBeDisabled();
  await press(cards(page), 'Edit');
  await editor(page).getByLabel('Zoom Link').fill('https://example.org/zoom');
  await press(editor(page), 'Save');
  // A reload would end what is still on its way.
  const mayReload = () => page.evaluate(() => dispatchEvent(new Event('beforeunload', { cancelable: true })));
  expect(await mayReload()).toBe(false);
  answer();
  await expect(preview(page).locator('[href="https://example.org/zoom"]')).toHaveCount(1);
  await expect(preview(page)).toHaveCount(1);
  await expect.poll(mayReload).toBe(true);
});

test('a card gets a new text from one and new readers from another, and keeps both and its place', async ({ page, service }) => {
  await openBuilder(page);
  await clear(page);
  const ask = await serviceClient(service);
  const stored = async () => (await ask('Core/DashboardBuilder/GetAccountCards')).Cards.map(({ Model }: any) => Model);
  const add = (Description: string, Order: number) =>
    ask('Core/DashboardBuilder/ManageAccountCard', {
      Type: 6,
      Visibility: 2,
      LinkUrl: 'https://example.org/',
      Description,
      Order,
    });
  const ids = [await add('First', 0), await add('Second', 1)];
  await page.reload();
  await press(cards(page).first(), 'Edit');
  const [first, second] = await stored();
  await ask('Core/DashboardBuilder/ManageAccountCard', { ...first, Description: 'Welcome' });
  await ask('Core/DashboardBuilder/OrderAccountCards', {
    OrderedCards: [
      { CardId: ids[1], Order: 0 },
      { CardId: ids[0], Order: 1 },
    ],
  });
  await editor(page).getByRole('radio', { name: 'Both' }).check();
  await press(editor(page), 'Save');
  await expect(cards(page)).toHaveText([/Second/, /Welcome/]);
  expect(await stored()).toEqual(
    expect.arrayContaining([
      { ...first, Description: 'Welcome', Visibility: 4, Order: 1 },
      { ...second, Order: 0 },
    ]),
  );
});

test('a list of events keeps its calendars when it is saved without their list having arrived', async ({ page }) => {
  await openBuilder(page);
  const list = cards(page).filter({ hasText: 'Upcoming Events Card' });
  await page.locator('pn-segment').getByText('Member').click();
  await expect(preview(page).getByText('Sunday Service').first()).toBeAttached();
  await press(list, 'Edit');
  await list.getByRole('radio', { name: 'Specific' }).check();
  await list.getByRole('combobox', { name: 'Calendars' }).click();
  await page.getByRole('option', { name: 'Study' }).click();
  await page.keyboard.press('Escape');
  await press(list, 'Save');
  await expect(preview(page).getByText('Sunday Service')).toHaveCount(0);

  await page.route(/ListCalendars/, (route) => route.abort());
  await press(list, 'Edit');
  await list.getByLabel('Title').fill('Coming up');
  await press(list, 'Save');
  await expect(preview(page).getByText('Coming up')).toBeAttached();
  await expect(preview(page).getByText('Sunday Service')).toHaveCount(0);
});

test("a visitor taps through the guest page's cards; an event's date is stored when it is first opened", async ({
  page,
  service,
}) => {
  await page.goto(siteOf(service, 'grace'));
  await expect(page.getByRole('link', { name: 'Facebook Link' })).toBeVisible();
  await expect(page.getByText('Read the Bible with us')).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'guest-page');
  const live = page.getByRole('link', { name: 'Live Streaming' });
  const [opened] = await Promise.all([page.context().waitForEvent('page'), live.press('Enter')]);
  await expect(opened).toHaveURL('https://example.org/live');
  await opened.close();
  await page.getByRole('button', { name: 'Donate' }).click();
  await expect(page.getByLabel('Amount').first()).toBeVisible();
  await page.goBack();
  await page.getByRole('link', { name: 'Plan your first visit' }).click();
  await expect(page).toHaveURL(/\/public\/pages\/\d+$/);
  await expect(page.getByText('Come as you are')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'content-page');
  for (const [card, there] of [
    ['A table for the whole street', 'We laid the tables for sixty'],
    ['Tell us that you are coming', 'How did you hear of us?'],
  ]) {
    await page.getByRole('link', { name: card }).click();
    await expect(page.getByText(there)).toBeVisible();
    await page.goBack();
  }
  await page.getByRole('link', { name: 'Community Supper' }).click();
  await expect(page).toHaveURL(/\/events\/\w+/);
  await expect(page.getByRole('heading', { name: 'Community Supper' })).toBeVisible();
});

test("a member who signed in on the shared site is led by the cards to their own church's pages", async ({ page, service }) => {
  const { id, ask } = await demoEvent(service, 'Weekend Retreat');
  const { Data } = await ask('Core/Post/List', { SearchText: 'A table' });
  const [{ Key: FormId }] = await ask('Core/DashboardBuilder/GetAllowedForms');
  const add = (card: object) => ask('Core/DashboardBuilder/ManageAccountCard', { Visibility: 3, ...card });
  await add({ Type: 5, FormId, Description: 'Say hello' });
  await add({ Type: 6, LinkUrl: `${service.url}/public/articles/${Data[0].ScrambledId}`, Description: 'Shared' });
  await add({ Type: 6, LinkUrl: `${service.url}/events/${id}`, Description: 'Three days away' });
  // What a visitor is told on the shared site belongs to no church of theirs, and a ministry's gifts may go through its church.
  await page.route(/GetUserStateVm/, async (route) => {
    const json = await (await route.fetch()).json();
    json.ResultData.ApplicationSettings.GivingChurchServiceId = json.ResultData.IsLoggedIn ? '777777' : '999999';
    await route.fulfill({ json });
  });
  await signInByForm(page, 'member');
  const church = new URL(page.url()).pathname.split('/')[1];

  await page.getByRole('button', { name: 'Donate' }).click();
  await expect(page).toHaveURL(/\/Giving\/777777$/);
  await page.goBack();
  for (const [card, there] of [
    ['Say hello', 'How did you hear of us?'],
    ['Shared', 'We laid the tables for sixty'],
    ['Three days away', 'Start Date'],
  ]) {
    await page.getByRole('link', { name: card }).click();
    await expect(page.getByText(there)).toBeVisible();
    await page.goBack();
  }
  await page.getByRole('link', { name: 'Read the Bible with us' }).click();
  await expect(page.locator('pn-header')).toContainText('Read the Bible with us');
  await expect(page.getByText('the Gospel of Luke')).toBeVisible();
  await pictures(page, 'member-content-page');
  await page.getByRole('link', { name: 'Reading Luke together' }).click();
  await expect(page.getByText('Is there a copy of the plan')).toBeVisible();
  await press(page.getByRole('main'), 'Back');
  await page.getByRole('link', { name: 'Bible Study' }).click();
  await expect(page).toHaveURL(new RegExp(`/${church}/event/\\w+`));
});
