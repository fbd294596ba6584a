import { readFileSync } from 'node:fs';
import { Locator, Page } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { accounts, expect } from '../harness/test';

/** From the side menu through the index. */
export async function openReport(page: Page, name: string): Promise<void> {
  await page.getByRole('link', { name: 'Reports', exact: true }).click();
  await page.locator('pn-list-items').getByRole('link', { name, exact: true }).click();
  await expect(page.locator('pn-list-items')).toHaveCount(0);
}

export const rowsOf = (around: Page | Locator) => around.locator('pn-table tbody tr');

export const pressFilter = (page: Page) => page.getByRole('button', { name: 'Filter', exact: true }).click();

export async function choose(page: Page, label: string, option: string): Promise<void> {
  await page.getByRole('combobox', { name: label }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
  await expect(page.getByRole('listbox')).toHaveCount(0);
}

export async function fillIn(box: Locator, text: string): Promise<void> {
  await box.fill(text);
  await box.blur();
}

export async function fromMenu(row: Locator, entry: string): Promise<void> {
  await row.getByRole('button', { name: /^More/ }).click();
  await row.page().getByRole('menuitem', { name: entry, exact: true }).click();
}

export async function confirm(page: Page, question: string, button: string): Promise<void> {
  const dialog = page.getByRole('dialog').filter({ hasText: question });
  await dialog.getByRole('button', { name: button }).click();
  await expect(dialog).toHaveCount(0);
}

export async function closeDialog(page: Page): Promise<void> {
  const count = await page.getByRole('dialog').count();
  await page.getByRole('dialog').last().getByRole('button', { name: 'Close' }).first().click();
  await expect(page.locator('mat-dialog-container')).toHaveCount(Math.max(count - 1, 0));
}

/** The rows of the exported file, without its headings. */
export async function exportedRows(page: Page, around: Page | Locator = page) {
  const saved = page.waitForEvent('download');
  await around.getByRole('button', { name: 'Export' }).click();
  return (await readSheet(readFileSync(await (await saved).path()))).slice(1);
}

/** Asks the service as the administrator, for what a walk needs to be there. */
export async function serviceOf(page: Page) {
  const { name: UserName, password: Password } = accounts.administrator;
  const { ResultData } = await (await page.request.post('/api/Account/Login', { data: { UserName, Password } })).json();
  const headers = { Authorization: `Bearer ${JSON.parse(ResultData.Token).access_token}` };
  const ask = async (method: string, options: Parameters<Page['request']['fetch']>[1]) => {
    const answer = await (await page.request.fetch(`/api/${method}`, { ...options, headers })).json();
    expect(answer.Type, `${method}: ${answer.Message}`).not.toBe('error');
    return answer.ResultData ?? answer;
  };
  return {
    get: (method: string) => ask(method, {}),
    post: (method: string, data: object) => ask(method, { method: 'POST', data }),
    upload: (method: string, name: string, mimeType: string, buffer: Buffer) =>
      ask(method, { method: 'POST', multipart: { file: { name, mimeType, buffer } } }),
  };
}
