import { Page } from '@playwright/test';
import { expect, signIn, signInByForm, test } from './harness/test';
import { openDialog } from './people/open-dialog';

const answerWith = (page: Page, method: string, status: number, json: object) =>
  page.route(`**/api/**/${method}*`, (route) => route.fulfill({ status, json }));

const open = (page: Page, name: string) => page.getByRole('navigation', { name: 'Menu' }).getByRole('link', { name }).click();

const toasts = (page: Page) => page.locator('pn-toast');
const NOT_AUTHORIZED = /\/\w+\/Core\/Error\/NotAuthorized$/;

test("an answer's message shows in its kind, and only a lost connection is called one", async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  const deleteChoir = async () => {
    await page.getByRole('row', { name: 'Choir' }).getByRole('button', { name: 'More' }).click();
    await page.getByRole('menuitem', { name: 'Delete' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  };

  await answerWith(page, 'Group/Delete', 200, {
    Type: 'attention',
    Message: 'The choir sings today.',
    RedirectAction: '/Core/Member',
  });
  await deleteChoir();
  await expect(page.locator('.toast-warning')).toHaveText('The choir sings today.');
  await expect(page).toHaveURL(/\/Core\/Group$/);

  await page.route('**/Group/Delete*', (route) => route.abort());
  await deleteChoir();
  await expect(page.locator('.toast-error')).toContainText('Check your connection');

  await answerWith(page, 'Group/Delete', 200, {
    Type: 'error',
    Message: 'Move its people first.',
    RedirectAction: '/Core/Member',
  });
  await deleteChoir();
  await expect(page.getByRole('alert').filter({ hasText: 'Move its people first.' })).toBeVisible();
  await expect(page).toHaveURL(/\/\w+\/Core\/Member$/);
});

for (const [status, opened, told] of [
  [500, /\/\w+\/Core\/Error\/Exception$/, []],
  [302, NOT_AUTHORIZED, []],
  [401, /\/Account\/Login/, ['You have been signed out.']],
] as const) {
  test(`status ${status} opens a page that speaks for itself, or is told`, async ({ page }) => {
    await signIn(page);
    await answerWith(page, 'Group/List', status, { RedirectAction: '/Core/Error/NotAuthorized' });
    await open(page, 'Groups');
    await expect(page).toHaveURL(opened);
    // Counted at once: a toast that is waited for goes by itself.
    expect(await toasts(page).allInnerTexts()).toEqual(told);
  });
}

test('what was typed stays when the server fails, and the dialog says so', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await page.getByRole('row', { name: 'Choir' }).getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  const name = page.getByRole('dialog').getByRole('textbox').first();
  await name.fill('Choir of Saint Mary');
  await answerWith(page, 'Group/Update', 500, {});
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('This may have been saved already.');
  await expect(name).toHaveValue('Choir of Saint Mary');
  await page.unroute('**/api/**/Group/Update*');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('row', { name: 'Choir of Saint Mary' })).toBeVisible();
});

test('a look-up that fails in the background leaves the field alone in which somebody types', async ({ page }) => {
  await signIn(page);
  const person = await openDialog(page, 'ManageMember', '/Core/Member/New');
  const asked: string[] = [];
  await page.route(/ListMembersBy/, (route) => (asked.push(route.request().url()), route.abort()));
  await person.getByLabel('First Name').fill('Zadok');
  await person.getByRole('textbox', { name: /Mobile/ }).fill('2125550188');
  await person.getByRole('textbox', { name: /Email/ }).pressSequentially('zadok@example.org', { delay: 200 });
  expect(asked).toEqual([expect.stringContaining('Mobile'), expect.stringContaining('Mobile')]);
});

test('a failure of the server shows a visitor the public page for it', async ({ page }) => {
  await answerWith(page, 'Login', 500, {});
  await signInByForm(page);
  await expect(page).toHaveURL(/:\d+\/Error\/Exception$/);
  await expect(page.getByRole('heading', { name: 'Something Bad Happened' })).toBeVisible();
});

test('a refused download says so and saves nothing', async ({ page }) => {
  const files: string[] = [];
  page.on('download', (file) => files.push(file.suggestedFilename()));
  await signIn(page, 'administrator', '/Core/Group');
  await answerWith(page, 'ExportGroup', 302, { Type: 'error' });
  await page.getByRole('button', { name: 'Export' }).click();
  await expect(page).toHaveURL(NOT_AUTHORIZED);
  expect(files).toEqual([]);
});
