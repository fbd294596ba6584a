import { expect, signIn, test } from '../harness/test';
import { serviceOf } from '../reports/steps';

test('notifications are read, marked, opened by a link, removed and cleared', async ({ page }) => {
  await signIn(page);
  const menuItem = page.getByRole('link', { name: /^Notifications/ });
  await expect(menuItem).toHaveText(/3/);
  await menuItem.click();
  const rows = page.locator('pn-notifications .item');
  const unread = page.locator('pn-notifications .unread');
  await expect(rows).toHaveCount(6);
  await expect(unread).toHaveCount(0);
  await expect(menuItem).toHaveText('Notifications');

  const choose = async (row: string, action: string) => {
    await rows.filter({ hasText: row }).getByRole('button', { name: 'More actions' }).click();
    await page.getByRole('menuitem', { name: action }).click();
  };
  await choose('Volunteers wanted', 'Mark as Unread');
  await expect(unread).toHaveText(/Volunteers wanted/);
  await expect(menuItem).toHaveText(/1/);
  await choose('Thank you', 'Remove');
  await expect(rows).toHaveCount(5);

  const dialog = page.getByRole('dialog');
  // A press on its text, over which the row's button lies.
  await rows.getByText('Bring something to share').click({ force: true, position: { x: 20, y: 5 } });
  await expect(dialog.getByRole('link')).toHaveAttribute('href', 'https://example.org/picnic');
  const address = page.url();
  expect(address).toMatch(/nid=\d+/);
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(page).not.toHaveURL(/nid/);
  await page.goto(address);
  await expect(dialog).toContainText('Picnic after the service');
  await dialog.getByRole('button', { name: 'Close' }).click();

  await page.getByRole('button', { name: 'Clear all' }).click();
  await dialog.getByRole('button', { name: 'Clear List' }).click();
  await expect(page.getByText("You don't have any notifications")).toBeVisible();
  await expect(page.getByRole('button', { name: 'Clear all' })).toBeHidden();
});

test('the notice of a sign-up that needs no approval opens the new person, also while another church is open', async ({
  page,
}) => {
  const api = await serviceOf(page);
  const { Model } = await api.get('Core/MemberAccessSettings/GetChurchServiceSetting');
  await api.post('Core/MemberAccessSettings/Update', { ...Model, EnableAutoApproval: true });
  const data = { LoginUserEmail: 'new@example.org', FirstName: 'Noah', SecondName: 'Newcomer', Gender: 1 };
  await page.request.post('/api/Member/Accounts/RegisterNewMember', { data });

  const { ChurchServicesInfo } = await api.get('Account/GetAllUserChurchServices');
  await signIn(page, 'administrator', `/${ChurchServicesInfo.at(-1).ChurchServiceId}/Core/Notifications`);
  await expect(page.getByRole('navigation').getByText('Diocese of Riverside').first()).toBeVisible();
  await page.getByRole('button', { name: 'Member Registration' }).first().click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('Noah Newcomer');
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(dialog).toBeHidden();
  await expect(page).not.toHaveURL(/modal|Error/);
});
