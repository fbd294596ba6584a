import { BrowserContext, Page } from '@playwright/test';

/**
 * Runs in the page. Only `Date` is shifted: time keeps flowing, and timers stay the browser's own,
 * which Playwright's clock would replace.
 */
function shiftDate(offset: number): void {
  const page = window as { clockOffset?: number };
  const isShifted = page.clockOffset !== undefined;
  page.clockOffset = offset;
  if (isShifted) return;
  const MachineDate = Date;
  const now = () => MachineDate.now() + page.clockOffset!;
  window.Date = new Proxy(MachineDate, {
    construct: (target, values, newTarget) => Reflect.construct(target, values.length ? values : [now()], newTarget),
    apply: () => new MachineDate(now()).toString(),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
}

/** Sets the open pages, and all that open later, to the service's time. */
export async function followServiceClock(context: BrowserContext): Promise<void> {
  const { time } = await (await context.request.get('/service/clock')).json();
  const offset = time - Date.now();
  await context.addInitScript(shiftDate, offset);
  for (const page of context.pages()) await page.evaluate(shiftDate, offset);
}

/** Moves the service and the browser to a day or a local "YYYY-MM-DDTHH:mm"; the service's jobs that are due then run. */
export async function moveClock(page: Page, now: string): Promise<void> {
  await page.request.post('/service/clock', { data: { now }, failOnStatusCode: true });
  await followServiceClock(page.context());
}

/** How many times as fast a page's timers run after `hurryTimers`; the walk's own pauses become as much shorter. */
export const HURRY = 5;

/** Runs in the page. */
function runFaster(factor: number): void {
  const { setTimeout: once, setInterval: often } = window;
  const now = performance.now.bind(performance);
  performance.now = () => now() * factor;
  Object.assign(window, {
    setTimeout: (run: () => void, ms = 0, ...rest: unknown[]) => once(run, ms / factor, ...rest),
    setInterval: (run: () => void, ms = 0, ...rest: unknown[]) => often(run, ms / factor, ...rest),
  });
}

/** What comes only after a while comes sooner, from the next load on. Toasts are also gone sooner: for walks that read none. */
export async function hurryTimers(page: Page): Promise<void> {
  await page.addInitScript(runFaster, HURRY);
}

/** As in Safari and Firefox, from the next load on: timers that a press sets come before the page shows what it did. */
export async function drawLate(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const { requestAnimationFrame: next } = window;
    window.requestAnimationFrame = (draw) => next(() => next(draw));
  });
}
