import { expect, Page } from '@playwright/test';
import { waitUntilAtRest } from './at-rest';

/** The start page fixes the zoom on purpose. */
const EXCEPTIONS = ['meta-viewport', 'meta-viewport-large'];

const MOST_ELEMENTS = 3;

/** Fails on whatever axe finds on the page or, while a dialog is open, in the topmost one. Wait for the content first. */
export async function expectAccessible(page: Page): Promise<void> {
  expect(await axeFindings(page), 'what axe found').toEqual([]);
}

export async function axeFindings(page: Page): Promise<string[]> {
  const { AxeBuilder } = await import('@axe-core/playwright');
  await waitUntilAtRest(page);
  // The legacy mode spares axe a second page of its own; it only can't look into frames of other origins.
  const axe = new AxeBuilder({ page }).setLegacyMode().options({ iframes: false, resultTypes: ['violations'] });
  const dialog = await page.evaluate(() => [...document.querySelectorAll('mat-dialog-container')].at(-1)?.id);
  if (dialog) axe.include(`#${dialog}`);
  // A toast fades away by itself, at a moment that no walk controls.
  axe.exclude('.toast-container');
  const { violations } = await axe.disableRules(EXCEPTIONS).analyze();
  return violations.flatMap(({ id, nodes }) =>
    nodes.slice(0, MOST_ELEMENTS).map(({ html, failureSummary }) => `${id}: ${html.slice(0, 200)} ${failureSummary}`),
  );
}
