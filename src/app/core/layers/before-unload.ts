import type { RunningBackgroundTasksService } from '../data/background/running-background-tasks.service';
import { hearFirst } from './first-heard';
import type { Layers } from './layers';

/** In milliseconds. The browser asks right after the press that leads away. */
const AT_ONCE = 1000;

let ledAwayAt = -Infinity;

/** The program opens an address by itself: the person has been asked, comes back, or must not stay with another's rights. */
export function leadsAway(): void {
  ledAwayAt = performance.now();
}

/** The browser asks in its own words, whenever a link would ask, before a page is reloaded, closed or left for another site. */
export function askBeforeUnload(window: Window, layers: Layers, tasks: RunningBackgroundTasksService): void {
  // It wants to ask as well when another app takes a phone number, although the page stays.
  hearFirst(document, ['click'], ({ target }: MouseEvent) => {
    const link = target instanceof Element && target.closest('a');
    if (link && link.href && !/^https?:/.test(link.protocol)) leadsAway();
  });
  window.addEventListener('beforeunload', (event) => {
    if (performance.now() - ledAwayAt < AT_ONCE) return;
    if (tasks.$workerTasks.value.length || layers.wouldAsk) event.preventDefault();
  });
}
