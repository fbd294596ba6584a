import type { Page } from '@playwright/test';
import { dialog } from '../harness/steps';

export const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });
export const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
/** The search box of the page behind the dialog has the same name. */
export const roleName = (page: Page) => dialog(page).getByRole('textbox', { name: 'Role Name' });
export const box = (page: Page, group: string, name: string) =>
  dialog(page).getByRole('group', { name: group, exact: true }).getByRole('checkbox', { name, exact: true });

export async function select(page: Page, label: string, option: string): Promise<void> {
  await dialog(page).getByRole('combobox', { name: label }).click();
  await page.getByRole('option', { name: option }).click();
}

export async function rowAction(page: Page, text: string, name: string): Promise<void> {
  await row(page, text).getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name, exact: true }).click();
}

export async function bulkAction(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Bulk actions' }).click();
  await page.getByRole('menuitem', { name, exact: true }).click();
}
