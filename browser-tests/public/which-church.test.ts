import type { Page } from '@playwright/test';
import { ControlType, MemberFieldKey } from '../../src/app/core/enums/enums';
import { CardType } from '../../src/app/pages/cards/card-enums';
import { fillSignUp } from '../admin/steps';
import { serviceClient } from '../harness/client';
import { holdUp, pressLast } from '../harness/steps';
import { answerPrompts, expect, signIn, siteOf, test } from '../harness/test';

async function register(page: Page, name: string): Promise<void> {
  await page.getByLabel('Email').fill(`${name}@example.org`);
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByLabel('First Name').fill(name);
  await page.getByLabel('Last Name').fill('Lund');
  await page.getByRole('button', { name: 'Create Account' }).click();
  await expect(page.getByText('Your registration was successful!')).toBeVisible();
}

test('who follows the sign-up link of a new church waits there for approval, and nowhere else', async ({
  page,
  browser,
  service,
}) => {
  await page.goto(`${siteOf(service)}/Account/Register`);
  await fillSignUp(page, 'Hillside Chapel', 'ruth@example.org');
  await page.getByRole('button', { name: 'Sign Up' }).click();
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard/);
  await page.goto(page.url().replace('Dashboard', 'MemberAccess'));
  const link = await page.getByLabel('Invitation Link').inputValue();
  expect(link).toBe(`${siteOf(service, 'hillsidechapel')}/Register`);

  const other = await browser.newContext();
  await answerPrompts(other);
  const visitor = await other.newPage();
  await visitor.goto(link);
  await expect(visitor.getByRole('heading', { name: 'Hillside Chapel' })).toBeVisible();
  await register(visitor, 'Nora');
  await other.close();

  await page.reload();
  await page.getByRole('button', { name: 'New Member Requests 1' }).click();
  await expect(page.getByRole('row', { name: /Nora Lund/ })).toBeVisible();
});

test("in a diocese, a church's own link names it in the form, by its name or by its number", async ({ page, service }) => {
  const site = siteOf(service, 'riverside');
  await page.goto(`${site}/Register`);
  await page.getByLabel('Email').fill('omar@example.org');
  await page.getByRole('button', { name: 'Next' }).click();
  const church = page.getByRole('combobox', { name: 'Church' });
  await church.click();
  await page.getByRole('option', { name: 'St. Mark' }).click();
  await expect(church).toContainText('St. Mark');

  const follow = async (name: string, shown: string, go: (address: string) => Promise<unknown>) => {
    await go(`/Register/${name}`);
    await page.getByLabel('Email').fill('omar@example.org');
    await page.getByRole('button', { name: 'Next' }).click();
    await expect(church).toContainText(shown);
  };
  for (const name of ['stmary', '1010']) await follow(name, 'St. Mary', (address) => page.goto(site + address));
  // In the phone app, a link opens in the running program.
  await follow('stmark', 'St. Mark', (address) => page.evaluate(`window.navigateByUrl('${address}')`));
});

test('whoever chooses the church after filling in the profile form loses nothing, and answers its own question', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const { Model } = await ask('riverside/Core/MemberAccessSettings/GetChurchServiceSetting');
  await ask('riverside/Core/MemberAccessSettings/Update', { ...Model, EnableNewMembers: true, EnableCustomRegistration: true });
  const field = { Alias: 'Godparent', ControlType: ControlType.TextField, ColumnKey: MemberFieldKey.TextField, IsShown: true };
  const section = { Id: 0, Title: '', Order: 0, Column: 1, DependencyFields: [], MemberFieldsConfigurations: [field] };
  await ask('stmary/Core/ManageMemberFields/UpdateMemberFieldsConfigurations', [section]);

  // On a phone's line the address is still being checked when "Register" is pressed.
  await holdUp(page, /RegisterationEmailAvailable/);
  await page.goto(`${siteOf(service, 'riverside')}/en/Register`);
  await page.getByLabel('First Name').fill('Omar');
  await page.getByLabel('Last Name').fill('Lund');
  await page.getByRole('textbox', { name: 'Email' }).fill('omar@example.org');
  const choose = async (church: string) => {
    await page.locator('pn-church-choice').getByRole('combobox').click();
    await page.getByRole('option', { name: church }).click();
  };
  const question = page.getByLabel('Godparent');
  await choose('St. Mary');
  await question.fill('Anna');
  await choose('St. Mark');
  await expect(question).toHaveCount(0);
  await choose('St. Mary');
  await expect(question).toHaveValue('Anna');
  await pressLast(page, 'Register');
  await expect(page.getByText('Thank you, Omar.')).toBeVisible();
  const waiting = { Page: 1, PageSize: 20, SearchText: 'Omar' };
  const { PendingApprovalRequests } = await ask('stmary/Core/MemberAccessSettings/ListMemberAccessPendingApprovals', waiting);
  const record = await ask(`stmary/Core/Member/Edit?id=${PendingApprovalRequests.Data[0].Id}`);
  expect(JSON.stringify(record)).toContain('Anna');
});

test('an address that is no church’s shows nothing of any other, and leads to the site that all share', async ({
  page,
  service,
}) => {
  for (const path of ['/Giving', '/events', '/guest', '/Register']) {
    await page.goto(siteOf(service, 'nowhere') + path);
    await expect(page.getByRole('heading', { name: 'Wrong address' })).toBeVisible();
  }
  await page.getByRole('link', { name: 'home page' }).click();
  await expect(page).toHaveURL(`${siteOf(service)}/Account/Login`);
});

test('a member reads what a ministry publishes for everybody, from a card as by its links', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const add = (church: string, card: object) =>
    ask(`${church}/Core/DashboardBuilder/ManageAccountCard`, { Visibility: 4, ...card });
  const camp = `/1008/public/pages/${await add('1008', { Type: CardType.Page, Title: 'Summer camp' })}`;
  await add('grace', { Type: CardType.Link, Description: 'With the youth', LinkUrl: service.url + camp });
  await signIn(page, 'member');
  await page.getByRole('link', { name: 'With the youth' }).click();
  await expect(page.getByRole('heading', { name: 'Summer camp' })).toBeVisible();
  for (const [link, name] of [
    [camp, 'Summer camp'],
    ['/events?pnId=1008', 'Youth Ministry'],
    ['/Calendar/1008', 'Youth Ministry'],
  ]) {
    await page.goto(link);
    await expect(page.getByRole('heading', { name })).toBeVisible();
  }
});
