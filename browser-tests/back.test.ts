import type { Page } from '@playwright/test';
import { demoEvent } from './booking/steps';
import { formPath } from './forms/steps';
import { serviceClient } from './harness/client';
import { button, holdUp, press, pressLast, read } from './harness/steps';
import { expect, signIn, siteOf, test } from './harness/test';

test.use({ viewport: { width: 390, height: 800 }, hasTouch: true, isMobile: true });

const QUESTION = 'Changes you made may not be saved.';
const dialogs = (page: Page) => page.getByRole('dialog');
const answer = (page: Page, name: string) => pressLast(page, name);

test('Back closes what lies on top, one layer after the other, and the booking below stays', async ({ page, service }) => {
  const { id } = await demoEvent(service, 'Weekend Retreat');
  await signIn(page, 'member', '/home');
  await page.goto(`/event/${id}`);
  await pressLast(page, /^Register Your Place/);
  const booking = page.url();
  await page
    .getByRole('button', { name: /^Tickets: .* Select/ })
    .first()
    .click();
  await expect(page.getByRole('menu')).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('menu')).toHaveCount(0);

  await pressLast(page, 'Add Guest');
  await expect(dialogs(page)).toHaveCount(1);
  await page.goBack();
  await expect(dialogs(page)).toHaveCount(0);
  await expect(button(page, 'Add Guest').last()).toBeVisible();
  await expect(page).toHaveURL(booking);

  await pressLast(page, 'Add Guest');
  await page.getByRole('textbox', { name: 'First Name' }).fill('Ann');
  // Nobody steps back before the letters are drawn.
  await expect(page.getByRole('textbox', { name: 'First Name' })).toHaveClass(/ng-dirty/);
  await page.goBack();
  await expect(page.getByText(QUESTION)).toBeVisible();
  await page.goBack();
  await expect(page.getByText(QUESTION)).toHaveCount(0);
  await expect(page.getByRole('textbox', { name: 'First Name' })).toHaveValue('Ann');
  // A step that comes while the last one is still being taken back counts for nothing.
  await expect(async () => {
    await page.goBack();
    await expect(page.getByText(QUESTION)).toBeVisible({ timeout: 2000 });
  }).toPass();
  await answer(page, 'Cancel');
  await expect(page.getByRole('textbox', { name: 'First Name' })).toHaveValue('Ann');
  await page.goBack();
  await answer(page, 'OK');
  await expect(dialogs(page)).toHaveCount(0);
  await expect(page).toHaveURL(booking);

  // The page's own menu lies below "Save": the second tap isn't for it.
  await pressLast(page, 'Add Guest');
  await page.getByRole('textbox', { name: 'First Name' }).fill('Ann');
  await page.getByRole('textbox', { name: 'Last Name' }).fill('Lee');
  await button(page, 'Save').dblclick();
  await expect(page.getByText('Ticket Count: 2')).toBeVisible();
  await expect(page.getByRole('menu')).toHaveCount(0);
});

test("a member's comment, gift and nominations aren't lost by a step back", async ({ page }) => {
  const staysAsked = async () => {
    await page.goBack();
    await expect(page.getByText(QUESTION)).toBeVisible();
    await answer(page, 'Cancel');
    await expect(dialogs(page)).toHaveCount(0);
  };
  const leave = async () => {
    await page.goBack();
    await answer(page, 'OK');
    await expect(page.getByText('Hello Marcos')).toBeVisible();
  };
  await signIn(page, 'member', '/home');
  await press(page, 'Nominate Now!');
  await page.getByLabel('Search by name or mobile').fill('bennett');
  await press(page, 'Search');
  await button(page, 'Nominate').first().dblclick();
  await staysAsked();
  await expect(page.getByText('Aaron Bennett')).toHaveCount(1);
  await leave();

  await page.getByText('Donate', { exact: true }).last().click();
  await page.getByLabel('Amount').first().fill('25');
  await press(page, 'Add Fund');
  await staysAsked();
  await expect(button(page, 'Give $25.00')).toBeVisible();
  await leave();

  await page.goto('/articles');
  await page.getByText('A table for the whole street').click();
  const comment = page.getByRole('textbox', { name: 'Type your comment here' });
  await comment.fill('Thank you!');
  await staysAsked();
  await expect(comment).toHaveValue('Thank you!');
});

test('whatever opens over a list closes with one Back, and after a reload Back leads to the page before', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await press(page, 'People');
  await expect(page).toHaveURL(/\/\w+\/Core\/Member/);
  const list = page.url();
  const tabs = page.locator('app-menu-tabs');
  const layers = {
    Search: [button(page, 'Search'), page.locator('quick-search.expanded input')],
    Filter: [button(page, 'Filter'), page.getByRole('dialog')],
    Menu: [tabs.getByRole('button', { name: 'More' }), tabs.locator('[aria-expanded=true]')],
    'A row': [page.locator('pn-table').getByRole('button', { name: 'More' }).first(), page.getByRole('menu')],
  };
  for (const [name, [opener, layer]] of Object.entries(layers)) {
    await opener.click();
    await expect(layer, name).toBeVisible();
    await page.goBack();
    await expect(layer, name).toHaveCount(0);
    await expect(page).toHaveURL(list);
  }
  await button(page, 'Filter').click();
  await expect(dialogs(page)).toHaveCount(1);
  await page.reload();
  await expect(button(page, 'Filter')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/Core\/Group/);
});

test('a person with typed changes is kept on every way out', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await page.goto('/Core/Member/Index');
  await expect(page).toHaveURL(/\/\w+\/Core/);
  const list = page.url();
  await page.locator('pn-table').getByRole('button', { name: 'More' }).first().click();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  const person = page.locator('modal-dialog');
  const name = person.getByLabel('First Name');
  await name.fill('Aaa');
  const edited = page.url();
  await person.locator('input[type=file]').first().setInputFiles('public/assets/images/favico.png');
  await expect(dialogs(page)).toHaveCount(2);
  await page.goBack();
  await expect(dialogs(page)).toHaveCount(1);
  const stay = async () => {
    await read(page);
    await press(page, 'Cancel');
    await expect(dialogs(page)).toHaveCount(1);
    await expect(name).toHaveValue('Aaa');
    await expect(page).toHaveURL(edited);
  };
  await page.goBack();
  await stay();
  await page.evaluate(() => (history.back(), history.back()));
  await stay();
  await person.getByRole('button', { name: 'Back' }).click();
  await stay();
  await page.locator('app-menu-tabs button').first().click();
  await stay();
  await page.locator('app-menu-tabs button').last().click();
  await stay();
  await page.goBack();
  await press(page, 'No');
  await expect(dialogs(page)).toHaveCount(0);
  await expect(page).toHaveURL(list);
  await page.goForward();
  await expect(name).not.toHaveValue('Aaa');
  await page.reload();
  await expect(name).toBeVisible();
  await page.goBack();
  await expect(dialogs(page)).toHaveCount(0);
  await expect(page).toHaveURL(list);
});

test('a begun gift and a half-filled form stay when leaving them was a slip', async ({ page, service }) => {
  const tabs = page.locator('app-menu-tabs');
  const note = page.getByRole('textbox', { name: 'Note' });
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await note.fill('For the roof');
  await press(tabs, 'People');
  await answer(page, 'Cancel');
  await expect(note).toHaveValue('For the roof');
  await press(tabs, 'People');
  await answer(page, 'OK');
  await expect(page).toHaveURL(/Core\/Member/);
  // On a slow line, the form's defaults come after what was typed, and leave it there.
  await holdUp(page, /InitContribution$/);
  await page.goBack();
  await note.fill('For the roof');
  await expect(page.getByRole('combobox', { name: 'Fund' })).toContainText('General Fund');
  await page.goForward();
  await answer(page, 'Cancel');
  await expect(note).toHaveValue('For the roof');
  await page.goForward();
  await answer(page, 'OK');
  await expect(page).toHaveURL(/Core\/Member/);

  const form = await formPath(service, 'Camp Registration');
  await signIn(page, 'member', '/home');
  await expect(page).toHaveURL(/\d\/home/);
  await page.goto(page.url().replace('/home', form));
  const email = page.getByRole('textbox', { name: 'Email' });
  await email.fill('noa@example.org');
  await press(tabs, 'Home');
  await answer(page, 'Cancel');
  await expect(email).toHaveValue('noa@example.org');
});

test('a visitor comes back to the card that was pressed, and adding a relative leaves the form where it was', async ({
  page,
  service,
}) => {
  const height = () => page.evaluate(() => Math.round(scrollY));
  const site = siteOf(service, 'grace');
  await page.setViewportSize({ width: 390, height: 600 });
  await page.goto(`${site}/guest`);
  const cards = [page.getByRole('link', { name: /Sunday Service/ }).first(), button(page, 'Donate')];
  for (const [index, address] of [/\/events\//, /\/Giving\//].entries()) {
    await cards[index].waitFor();
    await page.evaluate(() => scrollTo(0, 300));
    await cards[index].click();
    await expect(page).toHaveURL(address);
    await page.goBack();
    await expect.poll(height).toBe(300);
  }

  const ask = await serviceClient(service);
  const { Model } = await ask('Core/MemberAccessSettings/GetChurchServiceSetting');
  await ask('Core/MemberAccessSettings/Update', { ...Model, EnableCustomRegistration: true });
  await page.goto(`${site}/Register`);
  await expect(page.getByLabel('First Name')).toBeVisible({ timeout: 30_000 });
  const add = button(page, 'New Person');
  await add.scrollIntoViewIfNeeded();
  await page.getByRole('combobox').first().click();
  await page.keyboard.press('Escape');
  await add.scrollIntoViewIfNeeded();
  await add.click();
  await dialogs(page).getByLabel('First Name').fill('Ruth');
  await dialogs(page).getByLabel('Last Name').fill('Stone');
  await press(dialogs(page), 'Add');
  await expect(dialogs(page)).toHaveCount(0);
  await page.waitForTimeout(500);
  for (const shown of ['Consent Form', 'Ruth Stone']) await expect(page.getByText(shown)).toBeInViewport();
});

test("the phone's tabs lead on from an open notification", async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Notifications');
  await page.getByRole('button', { name: 'Picnic after the service' }).first().click();
  await expect(dialogs(page)).toHaveCount(1);
  await holdUp(page, /\.js$/);
  await page.locator('app-menu-tabs button').first().click();
  await expect(page).toHaveURL(/Core\/Dashboard$/);
  await expect(dialogs(page)).toHaveCount(0);
});
