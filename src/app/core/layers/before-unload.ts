import type { RunningBackgroundTasksService } from '../data/background/running-background-tasks.service';
import { hearFirst } from './first-heard';
import type { Layers } from './layers';

/** In milliseconds. Within this time after `leadsAway()`, the browser must not ask. */
const AT_ONCE = 1000;

let ledAwayAt = -Infinity;

/**
 * To be called before the program itself leaves the page, so that the browser doesn't ask: the person has already been asked,
 * will come back, or must not stay because somebody else has signed in.
 */
export function leadsAway(): void {
  ledAwayAt = performance.now();
}

/** When typed text or a background task would be lost, the browser asks before a reload, a closed tab or another site. */
export function askBeforeUnload(window: Window, layers: Layers, tasks: RunningBackgroundTasksService): void {
  // A link to a phone number or a mail address opens another app and the page stays, but the browser would ask all the same.
  hearFirst(document, ['click'], ({ target }: MouseEvent) => {
    const link = target instanceof Element && target.closest('a');
    if (link && link.href && !/^https?:/.test(link.protocol)) leadsAway();
  });
  window.addEventListener('beforeunload', (event) => {
    if (performance.now() - ledAwayAt < AT_ONCE) return;
    if (!tasks.$workerTasks.value.length && !layers.wouldAsk) return;
    event.preventDefault();
    // Chrome and Edge ask only for this before version 119.
    event.returnValue = true;
  });
}

/**
 * When Back shows a page again, WebKit empties what says `autocomplete="off"`, though the program still holds the text. Elsewhere
 * the attribute stays: without it, Chromium writes such a text to the disk, and it may be the number of a bank account.
 */
export function keepTextForBack(window: Window): void {
  if (!navigator.vendor.startsWith('Apple')) return;
  let fields: Element[] = [];
  window.addEventListener('pagehide', () => {
    fields = [...window.document.querySelectorAll('[autocomplete=off]')];
    fields.forEach((field) => field.removeAttribute('autocomplete'));
  });
  window.addEventListener('pageshow', () => fields.forEach((field) => field.setAttribute('autocomplete', 'off')));
}
