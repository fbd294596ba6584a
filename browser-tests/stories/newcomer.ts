import type { Browser, Page } from '@playwright/test';
import { followServiceClock } from '../harness/clock';
import { PageWatch } from '../harness/page-watch';
import type { RunningService } from '../harness/service';
import { answerPrompts, signIn } from '../harness/test';

export const NOA = 'Noa Newcomer';
export const ACCOUNT = { name: 'noa@example.org', password: 'Lakeside-2026' };
export const RETREAT = 'Weekend Retreat';

export interface Story {
  service: RunningService;
  /** The administrator's desk. */
  office: Page;
  watch: PageWatch;
  /** The newcomer's own browser. */
  noa: Page;
  /** The addresses of the retreat's door and of its own page, once they have been seen. */
  retreatPages: string[];
}

export async function beginStory(office: Page, service: RunningService, browser: Browser): Promise<Story> {
  const context = await browser.newContext();
  await followServiceClock(context);
  await answerPrompts(context);
  const watch = new PageWatch(office);
  await signIn(office);
  return { service, office, watch, noa: await context.newPage(), retreatPages: [] };
}
