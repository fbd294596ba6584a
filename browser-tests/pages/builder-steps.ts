import type { Locator, Page } from '@playwright/test';
import { expect } from '../harness/test';

export const paletteItem = (page: Page, name: string) =>
  page.locator('pn-builder-palette').getByRole('button', { name, exact: true });

/** The control whose editor was opened last on the page in sight. */
export const editor = (page: Page) => page.locator('pn-com.ctrl-edit-mode:visible').last();

export async function confirm(page: Page, button = 'Delete'): Promise<void> {
  await page.getByRole('dialog').getByRole('button', { name: button }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

export async function choose(within: Locator, label: string, option: string): Promise<void> {
  const choice = within.page().getByRole('option', { name: option, exact: true });
  // A list that is still loading doesn't open.
  await expect(async () => {
    if (!(await choice.isVisible())) await within.getByRole('combobox', { name: label }).click();
    await expect(choice).toBeVisible({ timeout: 1000 });
  }).toPass();
  await choice.click();
  await expect(within.page().getByRole('listbox')).toHaveCount(0);
}

/** Drags with the mouse to just inside the target's upper edge, which places a thing before it, or further down. */
export async function drag(handle: Locator, target: Locator, depth = 8): Promise<void> {
  const page = handle.page();
  // Near the page's edges a drag scrolls it, and the target would slide away.
  await target.evaluate((element) => element.closest('main')!.scrollBy(0, element.getBoundingClientRect().top - 300));
  await handle.hover();
  const [from, to] = [(await handle.boundingBox())!, (await target.boundingBox())!];
  await page.mouse.down();
  await page.mouse.move(from.x + from.width / 2 + 12, from.y + from.height / 2, { steps: 3 });
  await expect(page.locator('.cdk-drag-preview')).toBeVisible();
  await page.mouse.move(to.x + to.width / 2, to.y + depth + 4, { steps: 2 });
  await page.mouse.move(to.x + to.width / 2, to.y + depth);
  await page.mouse.up();
  await expect(page.locator('.cdk-drag-preview')).toHaveCount(0);
}
