import { expect, Page, test as base } from '@playwright/test';
import { RunningService, startService } from './service';

/** The demo church's accounts, by what they may do. */
export const accounts = {
  administrator: { name: 'admin@demo.church', password: 'Welcome-2026' },
  leader: { name: 'leader@demo.church', password: 'Welcome-2026' },
  member: { name: 'member@demo.church', password: 'Welcome-2026' },
} as const;

/** The address of a church's own site, or of the one that all share. */
export function siteOf({ url }: RunningService, church?: string): string {
  return url.replace('127.0.0.1', church ? `${church}.localhost` : 'localhost');
}

/** `address`: the page that the person asks for first. */
export async function signIn(
  page: Page,
  who: keyof typeof accounts = 'administrator',
  address = '/Account/Login',
): Promise<void> {
  await page.goto(address);
  await page.getByLabel('Username').fill(accounts[who].name);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts[who].password);
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.waitForURL((url) => !url.pathname.includes('/Account/Login'));
}

interface Fixtures {
  /** The demo church of this one test: what others change doesn't reach it. */
  service: RunningService;
  /** A new administrator is offered the guided tour, which covers the page: `test.use({ isNewUser: true })`. */
  isNewUser: boolean;
  knowsTour: void;
  /** The questions about a rating, the phone app and push messages come by the clock, in the middle of a slow walk. */
  hasAnsweredPrompts: void;
  /** Fails the test when the page threw an error that nobody caught. */
  noPageErrors: void;
}

export const test = base.extend<Fixtures>({
  service: async ({}, use) => {
    const service = await startService();
    await use(service);
    service.stop();
  },
  baseURL: async ({ service }, use) => use(service.url),
  isNewUser: [false, { option: true }],
  knowsTour: [
    async ({ page, isNewUser }, use) => {
      if (!isNewUser) await page.addInitScript(() => window === top && localStorage.setItem('dismissTourGuide', 'true'));
      await use();
    },
    { auto: true },
  ],
  hasAnsweredPrompts: [
    async ({ context }, use) => {
      await context.addInitScript(() => {
        if (window !== top || !location.host) return;
        localStorage.setItem('appRatingReview', JSON.stringify({ date: new Date() }));
        localStorage.setItem('downloadAppReminder', JSON.stringify(new Date(9999, 0)));
        if (!localStorage.getItem('fcmStatus')) localStorage.setItem('fcmStatus', 'false');
      });
      await use();
    },
    { auto: true },
  ],
  noPageErrors: [
    async ({ page }, use) => {
      const errors: string[] = [];
      page.on('pageerror', (error) => errors.push(error.message));
      await use();
      expect(errors).toEqual([]);
    },
    { auto: true },
  ],
});

export { expect };
