import { expect, expectAccessible, signIn, test } from '../harness/test';
import { choose, closeDialog, exportedRows, fillIn, openReport, pressFilter, rowsOf, serviceOf } from './steps';

test('the log of people begins a week ago and leads to whom a change concerned', async ({ page }) => {
  await signIn(page);
  await openReport(page, 'People Log');
  const start = page.getByRole('textbox', { name: 'Start Date' });
  await expect(start).toHaveValue('06/03/2026');
  await expect(rowsOf(page)).toHaveText([/Delete/, /Archive/]);
  await expect(page.getByLabel('Include All Logs')).toHaveCount(0);
  await expectAccessible(page);

  await fillIn(start, '');
  await expect(page.getByText('This field is required')).toBeVisible();
  await fillIn(start, '01/01/2026');
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveCount(5);
  await rowsOf(page).first().getByRole('button', { name: 'Details' }).click();
  await expect(page.getByRole('dialog')).toContainText('Quentin Yelverton');
});

test('the access log shows a wrong password by its outcome', async ({ page }) => {
  await page.request.post('/api/Account/Login', { data: { UserName: 'leader@demo.church', Password: 'wrong' } });
  await signIn(page);
  await openReport(page, 'User Access Log');
  await expect(rowsOf(page).first().getByRole('img', { name: 'Success' })).toBeVisible();
  await expectAccessible(page);
  await choose(page, 'Status', 'Failed');
  await fillIn(page.getByRole('textbox', { name: 'Start Date' }), '06/10/2026');
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveCount(1);
  expect((await exportedRows(page))[0].slice(2, 4)).toEqual(['Log In', 'Failed']);
  await rowsOf(page).getByRole('button').click();
  await expect(page.getByRole('dialog')).toContainText('leader@demo.church');
});

test('an entry of the registration log opens its people, and a filter by person hides their column', async ({ page }) => {
  const [{ Key, Value }] = await (await serviceOf(page)).get('Core/Member/ListLightMembers?text=member@demo.church');
  const People = [
    { MemberId: Key, MemberName: Value, MemberMobile: '', MemberEmail: '' },
    { MemberId: 0, MemberName: 'A Guest', MemberMobile: '555 0100', MemberEmail: '' },
  ];
  const entry = { RegistrationId: 7, EventName: 'Retreat', EventDate: '2026-07-01', Date: '2026-06-09T10:00:00', People };
  const Data = [
    { ...entry, User: { Key, Value }, StatusString: 'Cancelled', Amount: 0 },
    { ...entry, User: { Key: 0, Value: '' }, StatusString: 'Registered', Amount: 12.5 },
  ];
  const asked: object[] = [];
  await page.route(/ListEventsRegistrationLogs/, (route) => {
    asked.push(route.request().postDataJSON());
    return route.fulfill({ json: { Type: 'success', ResultData: { Data, Total: 2, ServerPaging: true } } });
  });
  await signIn(page);
  await openReport(page, 'Events Registration Log');
  await expect(rowsOf(page)).toHaveText([/Cancelled/, /Registered\s*\$12.5/]);
  expect(asked[0]).toMatchObject({ StartDate: '2026-05-10', EndDate: '2026-06-10', Status: null, UserId: null, MemberId: null });
  await expectAccessible(page);

  await rowsOf(page).first().getByRole('button', { name: '2', exact: true }).click();
  await expect(rowsOf(page.getByRole('dialog')).getByRole('button')).toHaveText([Value]);
  await closeDialog(page);
  await page.getByRole('combobox', { name: 'Person' }).fill('member@demo.church');
  await page.getByRole('option', { name: Value }).click();
  await pressFilter(page);
  await expect(page.getByRole('columnheader', { name: 'People' })).toHaveCount(0);
});

test('the log of home churches follows a change that is made in a dialog over it', async ({ page }) => {
  await signIn(page);
  const church = Number(/\/(\d+)\//.exec(new URL(page.url()).pathname)![1]);
  // The demo's diocese is made right after its church.
  await page.goto(`/${church + 1}/Core/Report/HomeChurchLogs`);
  await expect(rowsOf(page)).toHaveText([/St. Mark\s*St. Mary.*Moved across the river/]);
  await expectAccessible(page);
  await rowsOf(page).getByRole('button').click();
  await page.getByRole('button', { name: 'Change Home Church' }).click();
  await choose(page, 'New Church', 'St. Mark');
  await page.getByLabel('Reason').fill('Came back');
  await page.getByRole('button', { name: 'Change', exact: true }).click();
  await expect(page.locator('pn-report-page tbody tr').first()).toContainText('Came back');
});
