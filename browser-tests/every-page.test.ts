// Opens every page that the menu, the report index and the tools lead to. `SHOTS=1` keeps a picture of each in `.pictures/pages/`.
import { expectFailuresTold, hurry } from './harness/failing-requests';
import { addressesFor, PageWatch } from './harness/page-watch';
import { expect, signIn, test } from './harness/test';

test.use({ withOtherSites: false });

const VIEWS = [
  ...(['administrator', 'leader', 'member'] as const).flatMap((who) =>
    [1400, 390].flatMap((width) => ['en', 'ar'].map((language) => ({ who, width, language, withAxe: true }))),
  ),
  // An upright tablet: what differs there is who offers the search and the buttons.
  { who: 'administrator' as const, width: 820, language: 'en', withAxe: false },
];

for (const { who, width, language, withAxe } of VIEWS) {
  test.describe(() => {
    // Nothing may break where a service sends null for what is empty.
    test.use({ sparse: width === 1400 && language === 'ar' });

    test(`every page is sound: ${who}, ${width} pixels, ${language}`, async ({ page }) => {
      await page.setViewportSize({ width, height: 900 });
      await page.addInitScript((code) => {
        if (window === top)
          for (const key of ['language', 'preferences.language']) localStorage.setItem(key, JSON.stringify(code));
      }, language);
      const watch = new PageWatch(page);
      await signIn(page, who);
      const addresses = await addressesFor(page);
      expect(addresses.length).toBeGreaterThan(5);
      await watch.expectSound(addresses, { name: `${who}-${width}-${language}`, withAxe });
    });
  });
}

const PARTS = 4;
for (const who of ['administrator', 'member'] as const) {
  for (let part = 0; part < (who === 'member' ? 1 : PARTS); part++) {
    test(`what fails says so, on every page and behind its buttons, and works again: ${who}, ${part + 1}`, async ({ page }) => {
      await page.addInitScript(hurry);
      const watch = new PageWatch(page);
      await signIn(page, who);
      const addresses = await addressesFor(page);
      await expectFailuresTold(
        page,
        watch,
        addresses.filter((_, place) => who === 'member' || place % PARTS === part),
      );
    });
  }
}
