import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { expect, Page } from '@playwright/test';
import type { ElementContext, Result, RunOptions } from 'axe-core';
import { waitUntilAtRest } from './at-rest';

/** The start page fixes the zoom on purpose. */
const EXCEPTIONS = ['meta-viewport', 'meta-viewport-large'];

const OPTIONS: RunOptions = {
  iframes: false,
  resultTypes: ['violations'],
  rules: Object.fromEntries(EXCEPTIONS.map((rule) => [rule, { enabled: false }])),
};

const MOST_ELEMENTS = 3;

let source: string | undefined;

/** Fails on whatever axe finds on the page or, while a dialog is open, in the topmost one. Wait for the content first. */
export async function expectAccessible(page: Page): Promise<void> {
  expect(await axeFindings(page), 'what axe found').toEqual([]);
}

export async function axeFindings(page: Page): Promise<string[]> {
  await waitUntilAtRest(page);
  // Once a document: it is larger than the program.
  if (!(await page.evaluate(() => 'axe' in window))) {
    source ??= readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');
    await page.evaluate(source);
  }
  const violations = await page.evaluate(findViolations, OPTIONS);
  return violations.flatMap(({ id, nodes }) =>
    nodes.slice(0, MOST_ELEMENTS).map(({ html, failureSummary }) => `${id}: ${html.slice(0, 200)} ${failureSummary}`),
  );
}

/** Runs in the page. */
async function findViolations(options: RunOptions): Promise<Result[]> {
  const { axe } = window as unknown as {
    axe: { run(context: ElementContext, options: RunOptions): Promise<{ violations: Result[] }> };
  };
  const dialog = [...document.querySelectorAll('mat-dialog-container')].at(-1);
  // A toast fades away by itself, at a moment that no walk controls.
  return (await axe.run({ include: [dialog ?? document], exclude: ['.toast-container'] } as ElementContext, options)).violations;
}
