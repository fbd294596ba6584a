import { type Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import type { RunningService } from '../harness/service';
import { button, dialog, press, pressInDialog } from '../harness/steps';
import { accounts, expect, signIn, test } from '../harness/test';

type Rights = Record<string, string[]>;

/** The demo's group leader, with a role of these rights alone. */
async function withRole(service: RunningService, Name: string, rights: Rights) {
  const ask = await serviceClient(service);
  const role = await ask('Core/Role/GetRoleDetails?roleType=4');
  for (const { Slug, Permissions } of role.Constructs.flatMap((one: any) => [one, ...(one.Children ?? [])]))
    for (const box of Permissions) box.IsChecked = !!rights[Slug]?.includes(box.Slug);
  const SecurityRoleId = await ask('Core/Role/CreateRole', { ...role, Name });
  const { Data } = await ask('Account/ListChurchServiceUsers', { Page: 1, PageSize: 50 });
  const { MemberShipId } = Data.find((one: any) => one.UserName === accounts.leader.name);
  const [held] = (await ask(`Account/GetUserRolesOnAllMinistries?id=${MemberShipId}`)).UserRoles;
  await ask('Account/AddUpdateUserRole', { ...held, SecurityRoleId, Groups: [] });
  await newPerson(ask, 'Zoe', { Mobile: '2025550190' });
}

async function openFromMenu(page: Page, group: string, entry: string): Promise<void> {
  const menu = page.locator('pn-menu');
  await menu.getByRole('button', { name: group, exact: true }).click();
  await menu.getByRole('link', { name: entry, exact: true }).click();
}

async function choose(page: Page, name: string): Promise<void> {
  await page.getByRole('combobox', { name }).first().fill('Zoe Whit');
  await page.getByRole('option', { name: 'Zoe Whitfield' }).click();
}

test('a priest who sees confessions alone enters one and reads its report', async ({ page, service }) => {
  await withRole(service, 'Priest', { confessions: ['read', 'add', 'edit'] });
  await signIn(page, 'leader');
  await openFromMenu(page, 'Confessions', 'Confessions');
  await press(page, 'Add Confession');
  await choose(page, 'Person');
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('row', { name: 'Zoe Whitfield' })).toBeVisible();
  await expect(page.getByText('2025550190')).toHaveCount(0);
  // Her page would be refused.
  await expect(button(page, 'Zoe Whitfield')).toHaveCount(0);
  await page.getByRole('link', { name: 'Reports', exact: true }).click();
  await page.getByRole('link', { name: 'Confession Report', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Confession Report' })).toBeVisible();
  await expect(page.locator('tbody tr').first()).toBeVisible();
  await expect(page.locator('.toast-error')).toHaveCount(0);
});

test('a treasurer who only enters gifts and looks after the waiting list finds both in the menu', async ({ page, service }) => {
  await withRole(service, 'Treasurer', { contributions: ['add'], waitingList: ['read', 'add'] });
  await signIn(page, 'leader');
  await openFromMenu(page, 'Confessions', 'Waiting List');
  await expect(page).toHaveURL(/ConfessionsWaiting/);
  await openFromMenu(page, 'Contributions', 'Add Contributions');
  await expect(page.getByRole('combobox', { name: 'Method' })).toBeVisible();
  await choose(page, 'Person');
  await expect(dialog(page)).toHaveCount(0);
  await expect(button(page, 'View Batch')).toHaveCount(0);
  await openFromMenu(page, 'Settings', 'Tools');
  // The gift that was begun isn't wanted any more.
  await pressInDialog(page, 'OK');
  await expect(page.getByRole('link', { name: 'Import Contributions' })).toBeVisible();
  await expect(page.locator('.toast-error')).toHaveCount(0);
});

test('a committee without a right to requests opens its elections from its first page', async ({ page, service }) => {
  await withRole(service, 'Committee', { Election: ['read', 'edit'] });
  await signIn(page, 'leader');
  await press(page, 'Elections');
  await expect(page.getByRole('row', { name: 'Building Committee' })).toBeVisible();
  await press(page, 'Create Election');
  await expect(page.getByLabel('Election Name')).toBeVisible();
  await expect(page.locator('.toast-error')).toHaveCount(0);
});
