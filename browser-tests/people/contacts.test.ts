import { serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';
import { openDialog } from './open-dialog';

test('a contact is added, corrected, made a member of the church, and another one is deleted', async ({ page, service }) => {
  await signIn(page);
  const contact = await openDialog(page, 'manageContact', '0');
  await contact.getByLabel('First Name').fill('Zelda');
  await contact.getByLabel('Last Name').fill('Marsh');
  await contact.getByLabel('Mobile Phone').fill('571 555 0177');
  await expect(contact.getByLabel('National ID Number')).toHaveCount(0);
  const answer = page.waitForResponse(/Core\/Contact\/Create/);
  await contact.getByRole('button', { name: 'Save' }).click();
  const { Key } = (await (await answer).json()).ResultData;
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await openDialog(page, 'manageContact', `${Key}?isView=true`);
  await expect(contact.getByText('571 555 0177')).toBeVisible();
  await expect(contact.getByText('Ministries')).toHaveCount(0);
  await contact.getByRole('button', { name: 'Edit' }).click();
  await contact.getByLabel('Mobile Phone').fill('12');
  await contact.getByRole('button', { name: 'Save' }).click();
  await expect(contact.getByText('Mobile Number is not valid.')).toBeVisible();
  await contact.getByLabel('Mobile Phone').fill('571 555 0188');
  await contact.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await openDialog(page, 'manageContact', `${Key}?isView=true`);
  await expect(contact.getByText('571 555 0188')).toBeVisible();
  const wide = page.viewportSize()!;
  await page.setViewportSize({ width: 390, height: 844 });
  await contact.getByRole('button', { name: 'More' }).first().click();
  await page.getByRole('menuitem', { name: 'Add Person' }).click();
  await page.setViewportSize(wide);
  await expect(page).toHaveURL(new RegExp(`MemberDashboard.*${Key}`));
  const ask = await serviceClient(service);
  expect((await ask(`Core/Member/Edit?id=${Key}`)).Model).toMatchObject({ IsContact: false, Mobile: '571 555 0188' });

  const { Model } = await ask('Core/Contact/New');
  const other = await ask('Core/Contact/Create', { ...Model, Name: { ...Model.Name, FirstName: 'Zubin', SecondName: 'Marsh' } });
  const found = () => ask('Core/Member/ListMembersByName?searchName=Zubin%20Marsh&excludedMemberId=0');
  expect(await found()).toHaveLength(1);
  await openDialog(page, 'manageContact', `${other.Key}?isView=true`);
  await contact.getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(2);
  await page.getByRole('dialog').last().getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect((await found()) ?? []).toEqual([]);
});
