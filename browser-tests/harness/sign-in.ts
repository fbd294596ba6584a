import { expect, Page } from '@playwright/test';
import { DEMO_PASSWORD } from '../../service/demo/accounts';

/** The demo church's accounts, by what they may do. */
export const accounts = {
  administrator: { name: 'admin@demo.church', password: DEMO_PASSWORD },
  leader: { name: 'leader@demo.church', password: DEMO_PASSWORD },
  member: { name: 'member@demo.church', password: DEMO_PASSWORD },
} as const;

/** One of the demo's accounts, or one that the walk has made. */
export type Who = keyof typeof accounts | { name: string; password: string };

const accountOf = (who: Who) => (typeof who === 'string' ? accounts[who] : who);

/** Runs in the page, and leaves the tokens where a remembered sign-in does. */
function storeTokens(tokenText: string): void {
  if (window !== top || !location.host) return;
  const { access_token, refresh_token, expires_in } = JSON.parse(tokenText);
  const values = { access_token, refresh_token, expires_in: new Date(Date.now() + expires_in * 1000) };
  for (const [key, value] of Object.entries(values)) localStorage.setItem(`preferences.${key}`, JSON.stringify(value));
  localStorage.setItem('remember_me', 'true');
}

/** Signs in through the API and opens `address` or, without one, the person's first page. */
export async function signIn(page: Page, who: Who = 'administrator', address?: string): Promise<void> {
  const { name, password } = accountOf(who);
  const response = await page.request.post('/api/Account/Login', {
    data: { UserName: name, Password: password, RememberMe: true },
  });
  const { Type, Message, ResultData, RedirectAction } = await response.json();
  expect(Type, `${name} signs in. ${Message}`).toBe('success');
  // Only the first page gets the tokens: a later one must find them renewed, or gone after signing out.
  const script = await page.addInitScript(storeTokens, ResultData.Token);
  await page.goto(address ?? RedirectAction);
  await script.dispose();
  await page.locator('.app-page router-outlet + :not(router-outlet)').first().waitFor({ state: 'attached' });
}

/** For walks about signing in itself, and for the phone app. `address`: the page that the person asks for first. */
export async function signInByForm(page: Page, who: Who = 'administrator', address = '/Account/Login'): Promise<void> {
  const { name, password } = accountOf(who);
  await page.goto(address);
  await page.getByLabel('Username').fill(name);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.waitForURL((url) => !url.pathname.includes('/Account/Login'));
}
