import type { Locator, Page } from '@playwright/test';
import { openDialog } from '../people/open-dialog';

export async function select(within: Locator, label: string, option: string): Promise<void> {
  await within.getByRole('combobox', { name: label }).click();
  await within.page().getByRole('option', { name: option, exact: true }).click();
  await within.page().getByRole('listbox').waitFor({ state: 'detached' });
}

export const openDashboard = (page: Page, id: number) =>
  openDialog(page, 'MemberDashboard', `/Core/Member/MemberDashboard/${id}`);
