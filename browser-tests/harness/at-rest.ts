import { Page } from '@playwright/test';

/** Waits for fonts, and until nothing fades or slides any more; a spinner turns for ever and doesn't count. */
export async function waitUntilAtRest(page: Page): Promise<void> {
  await page.waitForFunction(
    () =>
      document.fonts.status === 'loaded' &&
      document
        .getAnimations()
        .every((animation) => animation.playState !== 'running' || animation.effect?.getComputedTiming().endTime === Infinity),
  );
}
