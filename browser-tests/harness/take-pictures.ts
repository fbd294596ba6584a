// The walk behind `npm run pictures`; it checks nothing and is no part of `npm test`.
import { LANGUAGES, takeAtEachWidth, writeSheet } from './pictures';
import { signIn, test } from './test';

const { addresses, as, height, click } = JSON.parse(process.env['PICTURES_OF']!);

/** A page that listens to live changes never falls silent. */
const PATIENCE_MS = 5000;

for (const address of new Set<string>(addresses)) {
  test(address, async ({ page }) => {
    const loaded = () => page.waitForLoadState('networkidle', { timeout: PATIENCE_MS }).catch(() => undefined);
    if (as === 'visitor') await page.goto(address);
    else await signIn(page, as, address);
    const shots: Buffer[] = [];
    for (const language of LANGUAGES) {
      await page.evaluate((code) => {
        for (const key of ['language', 'preferences.language']) localStorage.setItem(key, JSON.stringify(code));
      }, language);
      await page.setViewportSize({ width: 1400, height });
      await page.goto(address);
      await loaded();
      for (const selector of click) await page.locator(selector).first().click();
      shots.push(...(await takeAtEachWidth(page, height)));
    }
    await writeSheet(page, `${as}-${address}`, shots);
  });
}
