import { Page } from '@playwright/test';

/** Runs in the page. A spinner turns for ever and doesn't count. */
async function drawnAndAtRest(): Promise<void> {
  const isMoving = (animation: Animation) =>
    animation.playState === 'running' && animation.effect?.getComputedTiming().endTime !== Infinity;
  // The loading view stays a moment after it has faded, and what blocks the page stays until the answer is there.
  const isWaiting = () => !!document.querySelector('.loading-page.faded, body > .pn-block-ui');
  do await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
  while (document.fonts.status !== 'loaded' || isWaiting() || document.getAnimations().some(isMoving));
}

/** Waits until all is drawn, fonts are there and nothing fades or slides any more. */
export async function waitUntilAtRest(page: Page): Promise<void> {
  await page.evaluate(drawnAndAtRest);
}
