import { Page } from '@playwright/test';

/** Runs in the page. A spinner turns for ever and doesn't count. */
async function drawnAndAtRest(): Promise<void> {
  const isMoving = (animation: Animation) =>
    animation.playState === 'running' && animation.effect?.getComputedTiming().endTime !== Infinity;
  do await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
  while (document.fonts.status !== 'loaded' || document.getAnimations().some(isMoving));
}

/** Waits until all is drawn, fonts are there and nothing fades or slides any more. */
export async function waitUntilAtRest(page: Page): Promise<void> {
  await page.evaluate(drawnAndAtRest);
}
