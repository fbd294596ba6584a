// The small steps that most walks are made of.
import type { Locator, Page } from '@playwright/test';

type Name = string | RegExp;

/** The topmost one. */
export const dialog = (page: Page) => page.getByRole('dialog').last();
export const button = (within: Page | Locator, name: Name) => within.getByRole('button', { name, exact: true });
export const press = (within: Page | Locator, name: Name) => button(within, name).click();
export const pressInDialog = (page: Page, name: Name) => press(dialog(page), name);
/** Where a dialog or a menu may repeat a button of the page, theirs is the last. */
export const pressLast = (page: Page, name: Name) => button(page, name).last().click();

/** A press where the last one was counts as its second half, and not for what has opened there, until somebody can have read it. */
export const read = (page: Page) => page.waitForTimeout(500);

/** These requests are on their way long enough for another press. */
export const holdUp = (page: Page, requests: RegExp) =>
  page.route(requests, (route) => new Promise((done) => setTimeout(done, 1500)).then(() => route.continue()));

/** At one place, as fast as somebody who knows what comes. The browser counts the presses. */
export async function pressOften(page: Page, target: Locator, times: number, gap: number): Promise<void> {
  const { x, y, width, height } = (await target.boundingBox())!;
  await page.mouse.move(x + width / 2, y + height / 2);
  for (let clickCount = 1; clickCount <= times; clickCount++) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
    await page.waitForTimeout(gap);
  }
}
