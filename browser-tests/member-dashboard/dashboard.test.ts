import { RoleType } from '@app/core/enums/enums';
import { newPerson, serviceClient } from '../harness/client';
import { dialog, pressInDialog, read } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test, TEST_DAY } from '../harness/test';
import { openDashboard, select } from './steps';

test('staff keep a note on a person, jump to its writer and back, and archive the person', async ({ page, service }) => {
  await newPerson(await serviceClient(service), 'Zoe');
  await signIn(page);
  await page.getByRole('link', { name: 'People', exact: true }).click();
  await page.getByPlaceholder('Search by name, email or mobile').fill('Zoe Whitfield');
  await page.getByRole('row').getByText('Zoe Whitfield').first().click();
  const title = page.getByRole('heading', { name: 'Zoe Whitfield' });
  await expect(title).toBeVisible();

  await page.getByRole('tab', { name: 'Notes' }).click();
  await pressInDialog(page, 'Add Note');
  await dialog(page).getByRole('textbox', { name: 'Note' }).fill('Sings <b>alto</b>');
  await dialog(page).getByRole('checkbox').check();
  await page.route(/AddMemberNote/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await pressInDialog(page, 'Save');
  await expect(page.getByText('Not now')).toBeVisible();
  await expect(dialog(page).getByRole('textbox', { name: 'Note' })).toHaveValue('Sings <b>alto</b>');
  await pressInDialog(page, 'Save');
  const note = page.locator('member-notes pn-card-layout');
  await expect(note).toContainText('Sings <b>alto</b>');
  await expect(note.getByRole('img', { name: 'Private note' })).toBeVisible();

  await note.locator('pn-person-link button').click();
  await expect(page.getByRole('img', { name: 'Has a staff account' })).toBeVisible();
  await page.goBack();
  await expect(title).toBeVisible();

  await pressInDialog(page, 'Archive');
  await expect(dialog(page)).toContainText('archive this person?');
  await pressInDialog(page, 'Archive');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('row').filter({ hasText: 'Zoe Whitfield' })).toHaveCount(0);
});

test('a group is added, refused under a name that exists, and edited', async ({ page }) => {
  await signIn(page);
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await page.getByRole('button', { name: 'Add Group' }).first().click();
  const name = dialog(page).getByRole('textbox', { name: 'Group Name' });
  await name.fill('Choir');
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByText('A group with this name already exists.')).toBeVisible();
  await name.fill('Bell Ringers');
  await pressInDialog(page, 'Save');

  const row = page.getByRole('row').filter({ hasText: 'Bell Ringers' });
  await row.getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  await expect(name).toHaveValue('Bell Ringers');
  await dialog(page).getByRole('textbox', { name: 'Description' }).fill('Tuesdays in the tower');
  await pressInDialog(page, 'Save');
  await expect(row).toContainText('Tuesdays in the tower');
});

test('staff give a person an account, look after it and take it away; then delete and restore the person', async ({
  page,
  service,
}) => {
  const { Id } = await newPerson(await serviceClient(service), 'Zoe', { Email: 'zoe@example.org' });
  await signIn(page);
  const open = () => openDashboard(page, Id);
  const title = page.getByRole('heading', { name: 'Zoe Whitfield' });
  async function account(action: string): Promise<void> {
    await pressInDialog(page, 'Manage Account');
    await page.getByRole('menuitem', { name: action }).click();
  }
  await open();
  await account('Create Account');
  await select(dialog(page), 'Role', 'Administrator');
  await pictures(page, 'r15-create');
  await dialog(page).getByRole('textbox', { name: 'Password', exact: true }).fill('First-2026');
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await open();
  const mark = page.getByRole('img', { name: 'Has a staff account' });
  await expect(mark).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'dashboard');
  for (const [action, shown] of [
    ['Edit Account Info', 'Save'],
    ['Edit Roles', 'Delete'],
  ]) {
    await account(action);
    await expect(page.locator('modal-dialog').nth(1).getByRole('button', { name: shown }).first()).toBeVisible();
    await pressInDialog(page, 'Close');
    await expect(page.locator('modal-dialog')).toHaveCount(1);
  }
  await account('Remove Account');
  await pressInDialog(page, 'Remove Account');
  await expect(mark).toBeHidden();
  await expect(title).toBeVisible();

  for (const action of ['Delete', 'Restore']) {
    await pressInDialog(page, action);
    await expect(dialog(page)).toContainText(`${action.toLowerCase()} this person?`);
    await pressInDialog(page, action);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await open();
  }
  await expect(dialog(page).getByRole('button', { name: 'Archive' })).toBeVisible();
});

test('staff who may only read people edit their own record on their profile page', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { Id } = await newPerson(ask, 'Zoe', { Email: 'zoe@example.org' });
  const Constructs = [{ Slug: 'members', Permissions: [{ Slug: 'read', IsChecked: true }] }];
  const role = await ask('Core/Role/CreateRole', { Name: 'Reader', RoleType: RoleType.CustomRole, Constructs });
  const user = { MemberId: Id, Email: 'zoe@example.org', FirstName: 'Zoe', SecondName: 'Whitfield', Password: 'First-2026' };
  await ask('Account/CreateUser', { ...user, UserName: user.Email, SecurityRoleId: role });
  await signIn(page, { name: user.Email, password: user.Password });
  await openDashboard(page, Id);
  await pressInDialog(page, 'Edit');
  await dialog(page).getByRole('textbox', { name: 'First Name' }).fill('Zoey');
  await read(page);
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('main').getByText('Zoey Whitfield').first()).toBeVisible();
});

test("notes that a colleague has rewritten meanwhile aren't replaced unasked", async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { Id } = await newPerson(ask, 'Zoe');
  const [first, theirs, own] = ['Moved house', 'Moved house, needs a lift', 'Moved house, ill since Monday'];
  const followUp = { ...(await ask('Core/FollowUp/NewFollowUp')).Model, SelectedMemberIds: [Id] };
  const kinds = [
    ['Follow Ups', 'Core/FollowUp/Create', 'Core/FollowUp/Update', `Core/FollowUp/ListFollowUpsForUser?memberId=${Id}`],
    [
      'Confessions',
      'Confessions/Confession/CreateConfession',
      'Confessions/Confession/UpdateConfession',
      `Confessions/Confession/ListConfessionForUser?MemberId=${Id}&Page=1&PageSize=1`,
    ],
    ['Notes', 'Core/Member/AddMemberNote', 'Core/Member/UpdateMemberNote', `Core/Member/ListMembersNotes?memberId=${Id}`],
  ];
  const written = (text: string) => ({ ...followUp, MemberId: Id, ConfessionDate: TEST_DAY, Notes: text, Note: text });
  for (const [, add] of kinds) await ask(add, written(first));
  await signIn(page);
  await openDashboard(page, Id);
  for (const [tab, , update, list] of kinds) {
    await dialog(page).getByRole('tab', { name: tab, exact: true }).click();
    await dialog(page)
      .getByRole('tabpanel')
      .getByRole('button', { name: /^(Actions|More actions)/ })
      .click();
    await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
    const notes = dialog(page).getByRole('textbox', { name: /^Notes?$/ });
    await expect(notes).toHaveValue(first);
    await notes.fill(own);
    const stored = async () => [await ask(list)].flatMap((answer) => answer.Data ?? answer)[0];
    await ask(update, { ...written(theirs), Id: (await stored()).Id });
    await pressInDialog(page, 'Save');
    await expect(dialog(page)).toContainText('Somebody else has changed this text');
    await pressInDialog(page, 'Cancel');
    await expect(notes).toHaveValue(own);
    await pressInDialog(page, 'Cancel');
    await expect(page.getByRole('dialog')).toHaveCount(1);
    expect(Object.values(await stored())).toContain(theirs);
  }
});
