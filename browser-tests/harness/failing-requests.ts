import { expect, type Page, test } from '@playwright/test';
import type { PageWatch } from './page-watch';

const MS_PER_PAGE = 15_000;
/** Nobody has asked for these, or waits for them. */
const UNNOTICED =
  /Notification\/(Messages|GetUserNotificationsNotReadCount|SubscribeTo\w+)|GetCurrentUserPendingInvitation|HaveMissingData|RealtimeDatabase|SaveUserVisit|RefreshUserToken/;
/** As a person sees it: a toast, a line at the head of the page or dialog, or at a field. */
const TOLD = '[role=alert], mat-error, .pn-refusal';
const MOST_BUTTONS = 12;

/** Runs in the page: a reading that failed is repeated at once, and a message is soon gone, but noted. */
export function hurry(): void {
  const shorter = (ms?: number) => (ms === 1000 ? 10 : ms === 5000 ? 100 : ms);
  const { setTimeout: once, setInterval: often } = window;
  Object.assign(window, {
    setTimeout: (run: () => void, ms?: number, ...rest: unknown[]) => once(run, shorter(ms), ...rest),
    setInterval: (run: () => void, ms?: number, ...rest: unknown[]) => often(run, shorter(ms), ...rest),
  });
  const isToast = (node: Node) => node instanceof Element && node.matches('pn-toast, :has(pn-toast)');
  new MutationObserver((changes) => {
    const added = changes.flatMap(({ addedNodes }) => [...addedNodes]).filter(isToast);
    if (added.length) (window as unknown as { noteToast?(): void }).noteToast?.();
  }).observe(document, { childList: true, subtree: true });
}

/** Without a connection, and with a service that is down, each page and all that its buttons open says that something failed. */
export async function expectFailuresTold(page: Page, watch: PageWatch, addresses: string[]): Promise<void> {
  test.setTimeout(test.info().timeout + addresses.length * MS_PER_PAGE);
  let isFailing = false;
  let failed: string[] = [];
  let turn = 0;
  await page.route(/\/api\//, (route) => {
    const path = new URL(route.request().url()).pathname;
    if (!isFailing) return route.continue();
    if (!UNNOTICED.test(path) && route.request().method() !== 'HEAD') failed.push(path);
    return turn % 2 ? route.fulfill({ status: 502, body: 'Bad Gateway' }) : route.abort();
  });
  let toasts = 0;
  await page.exposeFunction('noteToast', () => toasts++);
  const faults: string[] = [];
  /** Whatever is done meanwhile must not fail in silence. */
  const whileFailing = async (name: string, act: () => Promise<unknown>) => {
    turn++;
    // Failures that follow each other at once have one message.
    await expect(page.locator('pn-toast')).toHaveCount(0);
    failed = [];
    toasts = 0;
    isFailing = true;
    await act();
    await watch.settle();
    isFailing = false;
    const isTold = toasts > 0 || (await page.locator(TOLD).filter({ visible: true }).count()) > 0;
    if (failed.length && !isTold) faults.push(`${name}: ${[...new Set(failed)].join(', ')}`);
  };

  for (const address of addresses) {
    await whileFailing(address, () => watch.go(address));
    await page.evaluate(() => dispatchEvent(new Event('online')));
    await watch.settle();
    const missing = page.getByText('This could not be loaded.').filter({ visible: true });
    if (await missing.count()) faults.push(`${address} does not load by itself later`);
    await watch.open(address);
    const buttons = page.locator('.layout-content').getByRole('button').filter({ visible: true });
    const names = await buttons.evaluateAll((all) => all.map((one) => one.getAttribute('aria-label') ?? one.textContent!.trim()));
    for (const name of [...new Set(names)].slice(0, MOST_BUTTONS)) {
      const button = buttons.nth(names.indexOf(name));
      await whileFailing(`${address} ${name}`, () => button.click({ timeout: 1000 }).catch(() => undefined));
      for (let left = 3; left && (await page.locator('.cdk-overlay-backdrop').count()); left--) {
        await page.keyboard.press('Escape');
        await watch.settle();
      }
      if (!page.url().includes(address)) await watch.open(address);
    }
  }
  expect(faults).toEqual([]);
}
