import { ErrorHandler, signal } from '@angular/core';
import { appInjector } from '../base/app-injector';

/** In milliseconds, between one try and the next; doubled each time. */
const FIRST_PAUSE = 2000;
const LONGEST_PAUSE = 60_000;
/** Whoever has left the page meanwhile isn't told for ever. */
const TOLD_UNTIL = 32_000;

/** For the code of what stands on a page: it comes later when its files are lost at first. What a press opens is pressed again. */
export async function untilLoaded<Code>(load: () => Promise<Code>): Promise<Code> {
  for (let pause = FIRST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    try {
      return await load();
    } catch (failure) {
      // Most browsers ask again. One that only remembers the loss, and names its file, is told of a second time: it needs the new
      // start that the error handler then offers.
      const isRemembered = /https?:/.test(String(failure)) && !hasAskedForScripts();
      if (pause === FIRST_PAUSE || (pause <= TOLD_UNTIL && isRemembered)) appInjector.get(ErrorHandler).handleError(failure);
      await new Promise((resolve) => setTimeout(resolve, pause));
      // Browsers keep a few hundred entries, and drop the newest.
      performance.clearResourceTimings();
    }
  }
}

function hasAskedForScripts(): boolean {
  const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
  return files.some(({ initiatorType }) => /script|other/.test(initiatorType));
}

/**
 * For a part of a page that comes later, `@defer (when hasMap())`: asked first, it begins to load the code, and gives true once
 * that is there. The framework by itself gives a part up for good when one of its files was lost once.
 */
export function isLoaded(load: () => Promise<unknown>): () => boolean {
  const isThere = signal(false);
  let isAsked = false;
  return () => {
    if (!isAsked) void untilLoaded(load).then(() => isThere.set(true));
    isAsked = true;
    return isThere();
  };
}
