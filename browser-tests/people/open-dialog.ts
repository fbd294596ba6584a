import { Locator, Page } from '@playwright/test';

/** Opens a dialog by its address over the dashboard of the signed-in user. */
export async function openDialog(page: Page, route: string, url: string): Promise<Locator> {
  const [, churchService] = new URL(page.url()).pathname.split('/');
  await page.goto(`/${churchService}/Core/Dashboard(modal:${route}/${encodeURIComponent(url)})`);
  return page.getByRole('dialog').first();
}
