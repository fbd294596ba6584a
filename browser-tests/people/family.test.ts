import { Locator, Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';
import { openDialog } from './open-dialog';

test('a new person is saved at once with a new spouse and a family that is there already', async ({ page }) => {
  await signIn(page);
  const saved: string[] = [];
  page.on(
    'request',
    (request) => request.method() === 'POST' && /Core\/Member\/(Create|Update)/.test(request.url()) && saved.push(request.url()),
  );

  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  await person.getByLabel('First Name').fill('Zadok');
  await person.getByLabel('Last Name').fill('Whitfield');
  await person.getByLabel('Address Line', { exact: true }).fill('Edith Street 5 & more');

  await person.getByRole('button', { name: 'New Person' }).click();
  const relative = page.getByRole('dialog').last();
  await expect(relative.getByLabel('Address Line', { exact: true })).toHaveValue('Edith Street 5 & more');
  await expect(relative.getByRole('button', { name: 'New Person' })).toHaveCount(0);
  await relative.getByLabel('First Name').fill('Zoey');
  await relative.getByLabel('Last Name').fill('Whitfield');
  await relative.getByRole('combobox', { name: /Country$/ }).click();
  await page.getByRole('option', { name: 'Canada' }).click();
  await expect(relative.getByRole('combobox', { name: /State$/ })).toContainText('Alberta');
  await relative.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);

  await person.getByRole('combobox', { name: 'Role of Zoey Whitfield' }).click();
  await page.getByRole('option', { name: 'Spouse' }).click();
  await person.getByRole('button', { name: 'Zoey Whitfield', exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(2);
  await expect(relative.getByRole('combobox', { name: /State$/ })).toContainText('Alberta');
  await relative.getByLabel('First Name').fill('Zoe');
  await relative.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);

  await person.getByRole('button', { name: 'Existing Person' }).click();
  await person.getByRole('combobox', { name: 'Name', exact: true }).fill('Bennett');
  await page.getByRole('option').first().click();
  await person.getByRole('button', { name: 'Add person' }).click();
  await expect(person.getByRole('combobox', { name: /^Role of .* Bennett$/ })).not.toHaveCount(0);
  const names = await person.locator('pn-member-family li .name').allTextContents();
  expect(saved).toEqual([]);

  const answer = page.waitForResponse(/Core\/Member\/Create/);
  await person.getByRole('button', { name: 'Save' }).click();
  const { ResultData } = await (await answer).json();
  const again = await openDialog(page, 'ManageMember', `/Core/Member/Edit/${ResultData.Key}`);
  // The family is drawn when it comes near.
  await again.getByRole('combobox', { name: 'Marital Status' }).scrollIntoViewIfNeeded();
  await expect(again.getByRole('combobox', { name: 'Role of Zoe Whitfield' })).toContainText('Spouse');
  await expect(again.locator('pn-member-family li')).toHaveCount(names.length);
  expect(saved).toHaveLength(1);
});

test('whoever is noticed by the mobile number comes back from the archive into the family, and a relative typed before stays', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const known = await newPerson(ask, 'Zeno', { Mobile: '571 555 0142' });
  await ask('Core/Member/ToggleArchiveMember', { Id: known.Id, Option: 1 });
  const isArchived = async () => {
    const { Data } = await ask('Core/Report/ListArchivedMember?PageSize=1000');
    return !!Data?.some((row: { Id: number }) => row.Id === known.Id);
  };
  expect(await isArchived()).toBe(true);

  await signIn(page);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  const relative = page.getByRole('dialog').last();
  await person.getByRole('button', { name: 'New Person' }).click();
  await relative.getByLabel('First Name').fill('Zoe');
  await relative.getByLabel('Last Name').fill('Whitfield');
  await relative.getByRole('button', { name: 'Add', exact: true }).click();

  await person.getByRole('button', { name: 'New Person' }).click();
  await relative.getByLabel('Mobile Phone').fill(known.Mobile);
  await relative.getByLabel('Home Phone').focus();
  await expect(relative.getByText('Similar people')).toBeVisible();
  // Somebody else has the same phone, and would be lost.
  await relative.getByLabel('First Name').fill('Zilla');
  await relative.getByLabel('Last Name').fill('Whitfield');
  await relative.getByLabel('Mobile Phone').focus();
  await relative.getByRole('button', { name: /^Restore/ }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  expect(await isArchived()).toBe(false);
  await expect(person.getByRole('combobox', { name: 'Role of Zeno Whitfield' })).toBeVisible();
  await person.getByRole('button', { name: 'Zoe Whitfield', exact: true }).click();
  await expect(relative.getByLabel('First Name')).toHaveValue('Zoe');
});

test('a ministry takes over a person whom the church knows already', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const known = await newPerson(ask, 'Zeno', { Mobile: '571 555 0142' });
  const ministry = (await ask('Core/Member/ListMinistries')).find(({ Value }: { Value: string }) => Value === 'Youth Ministry');

  await signIn(page);
  await page.goto(`/${ministry.Key}/Core/Dashboard`);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  await person.getByLabel('Mobile Phone').fill(known.Mobile);
  await person.getByLabel('Home Phone').focus();
  await person
    .locator('pn-similar-members')
    .getByRole('button', { name: /Zeno Whitfield/ })
    .click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const { Model } = await ask(`Core/Member/Edit?id=${known.Id}`);
  expect(Model.MemberMinistries).toContainEqual({ MinistryName: 'Youth Ministry' });
});

test('two tabs: a corrected number leaves the baby in the family and the father apart', async ({ page, context, service }) => {
  const ask = await serviceClient(service);
  const [father, baby] = [await newPerson(ask, 'Zadok'), await newPerson(ask, 'Zoey')];
  const relatives = [{ MemberId: father.Id, FamilyRole: 3 }];
  const mother = await newPerson(ask, 'Zilla', {
    Telephone: '703 555 0101',
    Address: { Model: { AddressLine: '1 Mill Lane' } },
    FamilyMembers: [{ IsCurrentMember: true, FamilyRole: 2 }, ...relatives],
  });
  const namesOf = async ({ Id }: { Id: number }) => {
    const { FamilyMembers, Mobile } = (await ask(`Core/Member/Edit?id=${Id}`)).Model;
    return [Mobile, ...(FamilyMembers ?? []).map(({ Name }: { Name: string }) => Name)];
  };
  await signIn(page);
  const other = await context.newPage();
  await other.goto(page.url());
  const edit = (tab: Page) => openDialog(tab, 'ManageMember', `/Core/Member/Edit/${mother.Id}`);
  const press = (form: Locator, name: string) => form.getByRole('button', { name, exact: true }).click();
  const save = async (form: Locator) => {
    await press(form, 'Save');
    await expect(form).toHaveCount(0);
  };

  const [early, late] = [await edit(other), await edit(page)];
  await early.getByLabel('Mobile Phone').fill('571 555 0142');
  await late.getByRole('combobox', { name: 'Marital Status' }).scrollIntoViewIfNeeded();
  await press(late, 'Remove Zadok Whitfield');
  await press(page.getByRole('dialog').last(), 'Delete');
  await press(late, 'Existing Person');
  await late.getByRole('combobox', { name: 'Name', exact: true }).fill('Zoey');
  await page.getByRole('option', { name: /Zoey/ }).click();
  await press(late, 'Add person');
  await expect(late.getByRole('combobox', { name: 'Role of Zoey Whitfield' })).toBeVisible();
  // Whoever joins keeps phone and address, unless somebody ticks these.
  const boxes = late.getByRole('checkbox', { name: /^Apply .* to all family members$/ });
  await expect(boxes).toHaveCount(2);
  for (const box of await boxes.all()) await expect(box).not.toBeChecked();
  await save(late);
  await save(early);
  expect(await namesOf(mother)).toEqual(['571 555 0142', 'Zilla Whitfield', 'Zoey Whitfield']);
  expect(await namesOf(father)).toEqual([null]);
  expect(await namesOf(baby)).toHaveLength(3);
});
