import { expect, type Page, test } from '@playwright/test';
import type { PageWatch } from './page-watch';

const MS_PER_PAGE = 15_000;
/** Nobody has asked for these, or waits for them; a lost picture leaves its place. */
const UNNOTICED =
  /\/files\/|Notification\/(Messages|GetUserNotificationsNotReadCount|SubscribeTo\w+)|GetCurrentUserPendingInvitation|HaveMissingData|RealtimeDatabase|SaveUserVisit|RefreshUserToken|IsSsnUsed/;
/** As a person sees it: a toast, a line at the head of the page or dialog, or at a field. */
const TOLD = '[role=alert], mat-error, .pn-refusal';
const MOST_BUTTONS = 12;

/** Runs in the page: a reading that failed is repeated at once, and a message is soon gone, but noted. */
export function hurry(): void {
  const shorter = (ms?: number) => (ms === 1000 || ms === 5000 ? 10 : ms);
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

/** Runs in the page. What stands in each row, column or step of a list does the same there: only the first has a name. */
function namesOfKinds(buttons: Element[]): string[] {
  return buttons.map((button) => {
    const before = button.closest('tr, th, li, pn-table-pager button + button')?.previousElementSibling;
    const isKnown = before?.matches('button') || before?.querySelector('button');
    return isKnown ? '' : (button.getAttribute('aria-label') ?? button.textContent!.trim());
  });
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
    await page.waitForFunction(() => !document.querySelector('pn-toast'));
    failed = [];
    toasts = 0;
    isFailing = true;
    await act();
    await watch.settle();
    const isTold = async () => toasts > 0 || (await page.locator(TOLD).filter({ visible: true }).count()) > 0;
    // What was read is asked for a second time before it is told.
    if (failed.length)
      await expect
        .poll(isTold)
        .toBe(true)
        .catch(() => faults.push(`${name}: ${[...new Set(failed)].join(', ')}`));
    isFailing = false;
  };

  const dialogs = page.locator('mat-dialog-container');
  const opened = page.locator('.cdk-overlay-backdrop-showing');
  const question = dialogs.getByRole('button', { name: 'OK', exact: true });
  /** What the presses have changed is left behind. */
  const go = async (address: string) => {
    await Promise.race([watch.go(address), question.waitFor().catch(() => undefined)]);
    if (await question.isVisible()) await question.click();
    await watch.settle();
  };

  /** "Export" and its like are the same part on every page. */
  const pressed = new Set<string>();
  for (const address of addresses) {
    await whileFailing(address, () => go(address));
    await page.evaluate(() => dispatchEvent(new Event('online')));
    await watch.settle();
    const missing = page.getByText('This could not be loaded.').filter({ visible: true });
    if (await missing.count()) faults.push(`${address} does not load by itself later`);
    if (!page.url().includes(address)) await watch.open(address);
    const buttons = page.locator('.layout-content').getByRole('button', { disabled: false }).filter({ visible: true });
    const names = await buttons.evaluateAll(namesOfKinds);
    const others = [...new Set(names)].filter((name) => name && !pressed.has(name)).slice(0, MOST_BUTTONS);
    for (const name of others) {
      pressed.add(name);
      // The press before may have changed the page.
      const place = (await buttons.evaluateAll(namesOfKinds)).indexOf(name);
      if (place < 0) continue;
      await whileFailing(`${address} ${name}`, () =>
        buttons
          .nth(place)
          .click({ timeout: 1000 })
          .catch(() => undefined),
      );
      for (let left = 3; left && (await opened.count()); left--) {
        // Dialogs in which much is written ignore the key.
        const close = dialogs
          .last()
          .getByRole('button', { name: /^(Close|Back|Cancel|No.*)$/ })
          .first();
        if (await close.isVisible()) await close.click();
        else await page.keyboard.press('Escape');
        await watch.settle();
      }
      if (await opened.count()) faults.push(`${address} ${name} opens what can't be closed`);
      if (!page.url().includes(address)) await go(address);
    }
  }
  expect(faults).toEqual([]);
}
