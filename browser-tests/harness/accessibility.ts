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

/** What axe can't see: after a press the keyboard goes on somewhere, and not from the top of the page. */
export async function expectFocus(page: Page): Promise<void> {
  const focused = () => page.evaluate(() => document.activeElement?.localName);
  await expect.poll(focused, 'what has the focus').not.toBe('body');
}

/** What a screen reader got within the last seconds without being led there, line by line. */
export async function spokenWords(page: Page): Promise<string> {
  const session = await page.context().newCDPSession(page);
  // The region is a child of the body, and its root is closed.
  const { root } = await session.send('DOM.getDocument', { depth: 7, pierce: true });
  await session.detach();
  const [, body] = root.children!.at(-1)!.children!;
  const region = body.children!.flatMap(({ shadowRoots }) => shadowRoots ?? []).find((one) => one.shadowRootType === 'closed');
  return (region?.children ?? []).map(({ children }) => children?.[0]?.nodeValue).join('\n');
}

export async function expectSpoken(page: Page, words: string | RegExp): Promise<void> {
  await expect.poll(() => spokenWords(page), 'what is spoken').toMatch(words);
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
