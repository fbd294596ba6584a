// The walk behind `npm run pictures`; it checks nothing and is no part of `npm test`.
import { LANGUAGES, takeAtEachWidth, writeSheet } from './pictures';
import { signIn, test } from './test';

const { addresses, as, height, click } = JSON.parse(process.env['PICTURES_OF']!);

/** A page that listens to live changes never falls silent. */
const PATIENCE_MS = 5000;

for (const address of new Set<string>(addresses)) {
  test(address, async ({ page }) => {
    async function open(): Promise<void> {
      await page.goto(address);
      await page.waitForLoadState('networkidle', { timeout: PATIENCE_MS }).catch(() => undefined);
      for (const selector of click) {
        const target = page.locator(selector).filter({ visible: true }).first();
        await target
          .click({ timeout: PATIENCE_MS })
          .catch(() => console.log(`\nPictures: one view has no "${selector}" to click`));
      }
    }
    if (as === 'visitor') await page.goto(address);
    else await signIn(page, as, address);
    const shots: Buffer[] = [];
    for (const language of LANGUAGES) {
      await page.evaluate((code) => {
        for (const key of ['language', 'preferences.language']) localStorage.setItem(key, JSON.stringify(code));
      }, language);
      shots.push(...(await takeAtEachWidth(page, height, open)));
    }
    await writeSheet(page, `${as}-${address}`, shots);
  });
}
