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

/**
 * Has the browser ask before a reload, a closed tab or another site: whenever a link inside the program would ask, and while
 * background tasks are running.
 */
export function askBeforeUnload(window: Window, layers: Layers, tasks: RunningBackgroundTasksService): void {
  // A link to a phone number or a mail address opens another app and the page stays, but the browser would ask all the same.
  hearFirst(document, ['click'], ({ target }: MouseEvent) => {
    const link = target instanceof Element && target.closest('a');
    if (link && link.href && !/^https?:/.test(link.protocol)) leadsAway();
  });
  window.addEventListener('beforeunload', (event) => {
    if (performance.now() - ledAwayAt < AT_ONCE) return;
    if (tasks.$workerTasks.value.length || layers.wouldAsk) event.preventDefault();
  });
}
