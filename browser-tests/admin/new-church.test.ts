import { waitUntilAtRest } from '../harness/at-rest';
import { expect, signIn, test } from '../harness/test';

const owner = { name: 'ruth@example.org', password: 'Sunrise-2026' };

test('every page of the menu, the tools and the reports opens for a church that has nothing yet', async ({ page }) => {
  test.slow();
  const data = {
    MeetingName: 'Hillside',
    FirstName: 'Ruth',
    SecondName: 'Miller',
    LoginUserEmail: owner.name,
    LoginUserPassword: owner.password,
  };
  await page.request.post('/api/Account/Register', { data });
  const faults: string[] = [];
  page.on('response', async (response) => {
    if (!response.url().includes('/api/') || !response.headers()['content-type']?.includes('json')) return;
    const answer = await response.json().catch(() => null);
    if (answer?.Type === 'error') faults.push(`${new URL(response.url()).pathname}: ${answer.Message}`);
  });
  page.on('console', (message) => message.type() === 'error' && faults.push(`${page.url()}: ${message.text()}`));
  await signIn(page, owner);

  const addresses = new Set<string>();
  const collect = async (links: string) => {
    await page.locator(links).first().waitFor({ state: 'attached' });
    for (const href of await page.locator(links).evaluateAll((all) => all.map((link) => link.getAttribute('href')!)))
      addresses.add(href);
  };
  for (const section of await page.locator('pn-menu button[aria-expanded=false]:not([aria-haspopup])').elementHandles()) {
    await section.click();
    await collect('pn-menu a[href^="/"]');
  }
  // A set's loop also visits what is added meanwhile.
  for (const address of addresses) {
    await page.evaluate(`navigateByUrl(${JSON.stringify(address)})`);
    await page.waitForURL((url) => url.pathname.endsWith(address) || url.pathname.includes('Error'));
    await waitUntilAtRest(page);
    if (page.url().includes('Error')) faults.push(`${address} leads to ${page.url()}`);
    if (/Core\/(Tools|Report)$/.test(address)) await collect('pn-list-items a[href^="/"]');
    await page.waitForTimeout(500).then(() => page.screenshot({ path: `/tmp/imp-shots/${address.replace(/\W+/g, '-')}.png` }));
  }
  expect(addresses.size).toBeGreaterThan(30);
  expect(faults).toEqual([]);
});
