import { expect, expectAccessible, signIn, test } from './harness/test';
import { openDialog } from './people/open-dialog';

test("the sign-in page, the person form and the phone's filter dialog are accessible", async ({ page }) => {
  await page.goto('/Account/Login');
  await expect(page.getByLabel('Username')).toBeVisible();
  await expectAccessible(page);

  await signIn(page);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  await expect(person.getByLabel('First Name')).toBeVisible();
  await expectAccessible(page);

  await page.setViewportSize({ width: 390, height: 800 });
  await page.goto('/Core/Report/NewMembersRate');
  await page.getByRole('button', { name: 'Filter' }).click();
  await expect(page.getByRole('dialog').getByRole('combobox').first()).toBeVisible();
  await expectAccessible(page);
});
