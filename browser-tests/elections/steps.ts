import type { Page } from '@playwright/test';
import { expect, TEST_DAY } from '../harness/test';

export { choose, open } from '../admin/steps';

/** "YYYY-MM-DD", counted from the day on which a walk starts. */
export function day(offset: number): string {
  return new Date(Date.parse(`${TEST_DAY.slice(0, 10)}T12:00Z`) + offset * 86_400_000).toISOString().slice(0, 10);
}

/** As the demo church writes it. */
export function written(offset: number): string {
  const [year, month, date] = day(offset).split('-');
  return `${month}/${date}/${year}`;
}

export async function downloads(page: Page, name: RegExp, click: () => Promise<void>): Promise<void> {
  const [file] = await Promise.all([page.waitForEvent('download'), click()]);
  expect(file.suggestedFilename()).toMatch(name);
}

export const section = (page: Page, name: string) => page.getByRole('region', { name, exact: true });
