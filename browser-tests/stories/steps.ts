import type { Locator, Page } from '@playwright/test';
import { dialog, pressInDialog } from '../harness/steps';
import { expect } from '../harness/test';

export const row = (within: Page | Locator, text: string | RegExp) => within.getByRole('row').filter({ hasText: text });
export const button = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true }).first();
export const quickSearch = (page: Page) => page.getByRole('combobox', { name: 'Search by name or mobile' });
export const closed = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0);

/** Follows an entry of the side menu; `section` is opened first if the entry lies in one. */
export async function goTo(page: Page, name: string, section?: string): Promise<void> {
  const menu = page.locator('pn-menu');
  if (section && (await button(menu, section).getAttribute('aria-expanded')) === 'false') await button(menu, section).click();
  const link = menu.getByRole('link', { name, exact: true });
  const address = (await link.getAttribute('href'))!;
  await link.click();
  await page.waitForURL((url) => url.pathname.endsWith(address));
}

export async function closeDialog(page: Page): Promise<void> {
  await dialog(page).getByRole('button', { name: 'Close' }).first().click();
  await closed(page);
}

/** Through the search box that every page has. */
export async function openPerson(page: Page, name: string, searched = name): Promise<void> {
  await quickSearch(page).fill(searched);
  await page.getByRole('option', { name }).click();
  await expect(page.getByRole('tab', { name: 'Notes' })).toBeEnabled();
}

/** Chooses a tab of the open person, and gives what it shows. */
export async function tabOf(page: Page, name: string): Promise<Locator> {
  await dialog(page).getByRole('tab', { name, exact: true }).click();
  return dialog(page).locator('mat-tab-nav-panel > section:not([hidden])');
}

export async function savePerson(page: Page, fields: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(fields)) await dialog(page).getByRole('textbox', { name }).fill(text);
  await pressInDialog(page, 'Save');
  await closed(page);
}

export async function addGift(page: Page, giver: string, amount: string): Promise<void> {
  await goTo(page, 'Add Contributions', 'Contributions');
  await page.locator('#giver').fill(giver);
  await page.getByRole('option', { name: giver }).click();
  await page.locator('#amount').fill(amount);
  await button(page, 'Add').click();
  await expect(page.locator('#giver')).toHaveValue('');
}
