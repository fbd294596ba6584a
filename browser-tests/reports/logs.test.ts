import { expect, expectAccessible, signIn, test } from '../harness/test';
import { choose, exportedRows, fillIn, openReport, pressFilter, rowsOf } from './steps';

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
