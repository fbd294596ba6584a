import { RoleType } from '../../src/app/core/enums/enums';
import { newPerson, serviceClient } from '../harness/client';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

test('staff flag, link, decline and accept the requests', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  await page.getByRole('button', { name: 'New Member Requests 4' }).click();
  const row = (text: string) => page.getByRole('row').filter({ hasText: text });
  const confirm = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click();
  await expect(row('Lindqvist')).toHaveCount(2);
  await expectAccessible(page);
  await pictures(page, 'member-requests');

  const flag = page.getByRole('button', { name: 'Flagged: Priya Varghese' });
  await page.route(/updateFlag/, (route) => route.abort(), { times: 1 });
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('updateFlag'));
  await flag.click();
  await lost;
  await expect(flag).toHaveAttribute('aria-pressed', 'false');

  const suggested = row('Identical person found as');
  const known = await suggested.locator('pn-person-link').last().innerText();
  await suggested.getByRole('button', { name: /^Accept/ }).click();
  const question = page.getByRole('dialog');
  await expect(question).toContainText(`Identical person found as ${known}`);
  await expectAccessible(page);
  await question.getByRole('button', { name: known }).click();
  await expect(question).toHaveCount(2);
  await page.goBack();
  await question.getByRole('button', { name: 'Link', exact: true }).click();
  await expect(question).not.toContainText('Identical');
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(row('Unlink Person')).toContainText(known);
  await page.getByRole('button', { name: 'Unlink Person' }).click();
  await confirm('Unlink Person');
  await expect(row('Identical person found as')).toHaveCount(1);

  await row('Priya').getByRole('button', { name: 'Link Person' }).click();
  await page.getByRole('dialog').getByRole('combobox').click();
  await page.getByRole('option').first().click();
  await confirm('Link');
  await expect(page.getByText('The request was linked.').last()).toBeVisible();

  await row('Priya').getByRole('button', { name: 'Decline' }).click();
  await confirm('Decline');
  await expect(row('Priya')).toHaveCount(0);

  await page.getByRole('checkbox', { name: 'Include family members' }).click();
  await expect(row('Lindqvist')).toHaveCount(1);
  await row('Tobias').getByRole('checkbox').click();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  const download = page.waitForEvent('download');
  await page.getByRole('menuitem', { name: 'Export' }).click();
  expect((await download).suggestedFilename()).toMatch(/Member Requests.*xlsx$/);

  await row('Tobias').getByRole('button', { name: /^More/ }).click();
  await page.getByRole('menuitem', { name: 'Accept & Add to Ministry' }).click();
  await expect(page.getByRole('dialog')).toContainText('Youth Ministry');
  await confirm('Accept');
  await expect(row('Lindqvist')).toHaveCount(0);

  // Where there is no check box, whoever hears the page selects by the photo, too.
  await page.setViewportSize({ width: 390, height: 800 });
  await page.getByRole('button', { name: /^Select row/ }).click();
  await expect(page.getByRole('button', { name: 'BULK ACTIONS' })).toBeVisible();
});

test("a link to one request opens that person's page over the list", async ({ page }) => {
  const listing = page.waitForResponse(/ListMemberAccessPendingApprovals/);
  await signIn(page, 'administrator', '/Core/MemberRequests');
  const [{ Id, FullName }] = (await (await listing).json()).ResultData.PendingApprovalRequests.Data;
  await page.goto(`/Core/MemberRequests/${Id}`);
  await expect(page.getByRole('dialog')).toContainText(FullName);
});

test('whoever answers requests without being an administrator goes back to the dashboard', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { Id } = await newPerson(ask, 'Zoe');
  const Constructs = ['members', 'memberAccess'].map((Slug) => ({ Slug, Permissions: [{ Slug: 'read', IsChecked: true }] }));
  const role = await ask('Core/Role/CreateRole', { Name: 'Doorkeeper', RoleType: RoleType.CustomRole, Constructs });
  const user = { MemberId: Id, Email: 'zoe@example.org', FirstName: 'Zoe', SecondName: 'Whitfield', Password: 'First-2026' };
  await ask('Account/CreateUser', { ...user, UserName: user.Email, SecurityRoleId: role });
  await signIn(page, { name: user.Email, password: user.Password }, '/Core/MemberRequests');
  await page.getByRole('main').getByRole('button', { name: 'Back' }).click();
  await expect(page.locator('pn-dashboard-card').first()).toBeVisible();
  expect(await page.getByText("You can't open this page").count()).toBe(0);
});
