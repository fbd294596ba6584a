import type { Page } from '@playwright/test';

export async function choose(page: Page, name: string, option: string | RegExp): Promise<void> {
  await page.getByRole('combobox', { name }).click();
  await page.getByRole('option', { name: option }).click();
}

/** Opens a page of the church service that is shown. */
export async function open(page: Page, path: string): Promise<void> {
  await page.goto(`/${new URL(page.url()).pathname.split('/')[1]}${path}`);
}

export async function fillSignUp(page: Page, name: string, email: string): Promise<void> {
  await page.getByLabel('Church Name').fill(name);
  await page.getByLabel('First Name').fill('Ruth');
  await page.getByLabel('Last Name').fill('Miller');
  await page.getByLabel('Mobile Phone').fill('7035550142');
  await page.getByRole('textbox', { name: 'Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill('Sunrise-2026');
}

/** The name of the current church service in the side menu. */
export const churchInMenu = (page: Page) => page.locator('pn-menu .church .text').first();
