import { expect, test } from './harness/test';

/** Wide from left to right, and a phone from right to left in a colour that is hard to draw with. */
const VIEWS = [
  { width: 1400, query: '' },
  { width: 390, query: '?lang=ar&color=F6BF26' },
];

for (const { width, query } of VIEWS) {
  test(`every shared control fits a window ${width} pixels wide`, async ({ page }) => {
    await page.setViewportSize({ width, height: 900 });
    await page.goto(`/gallery/look${query}`);
    const links = page.locator('nav a[href^="/gallery/"]');
    await links.nth(1).waitFor();
    for (const link of await links.all()) {
      await link.click();
      await expect(link).toHaveClass(/active/);
      await expect(page.locator('main router-outlet + *')).not.toBeEmpty();
      const overflow = await page.evaluate(() => document.documentElement.scrollWidth - window.innerWidth);
      expect(overflow, `${page.url()} can be scrolled sideways`).toBeLessThanOrEqual(0);
    }
  });
}
