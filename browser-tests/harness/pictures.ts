import { join } from 'node:path';
import { Page } from '@playwright/test';
import { root } from '../../tools/shell.mjs';
import { waitUntilAtRest } from './at-rest';

export const LANGUAGES = ['en', 'ar'];
const WIDTHS = [1400, 390];
const GAP = 16;

/** What loads or is laid out anew gets this long; only a developer's pictures wait for a time, no check does. */
const SETTLE_MS = 400;

/** The page at the width of a desktop and of a phone: as it stands, or opened anew at each. */
export async function takeAtEachWidth(page: Page, height: number, open?: () => Promise<void>): Promise<Buffer[]> {
  const shots: Buffer[] = [];
  for (const width of WIDTHS) {
    await page.setViewportSize({ width, height });
    await open?.();
    await page.waitForTimeout(SETTLE_MS);
    await waitUntilAtRest(page);
    shots.push(await page.screenshot());
  }
  return shots;
}

/** Joins the shots into `.pictures/<name>.png`, one row for each language. */
export async function writeSheet(page: Page, name: string, shots: Buffer[]): Promise<void> {
  const width = WIDTHS.reduce((sum, one) => sum + one + GAP, 0) - GAP;
  const sheet = await page
    .context()
    .browser()!
    .newPage({ viewport: { width, height: 100 } });
  const images = shots.map((shot) => `<img src="data:image/png;base64,${shot.toString('base64')}">`);
  await sheet.setContent(
    `<body style="display: flex; flex-wrap: wrap; gap: ${GAP}px; margin: 0; background: #444">${images.join('')}`,
  );
  const path = join(root, '.pictures', `${name.replace(/\W+/g, '-').replace(/^-|-$/g, '') || 'start'}.png`);
  await sheet.screenshot({ path, fullPage: true });
  await sheet.close();
  console.log(`\nPictures: ${path}`);
}

async function showLanguage(page: Page, language: string): Promise<void> {
  await page.evaluate(`window.showLanguage?.('${language}')`);
  // A dialog keeps the direction that it was opened in.
  await page.locator('.cdk-global-overlay-wrapper[dir], .cdk-overlay-container > [dir]').evaluateAll((hosts) => {
    for (const host of hosts) host.setAttribute('dir', document.documentElement.dir);
  });
}

/**
 * With `npm test -- <area> --pictures`, takes a sheet of the page in the middle of a walk; otherwise it does nothing.
 * The page is not loaded anew, so what the service or a manager has worded already stays English.
 */
export async function pictures(page: Page, name: string): Promise<void> {
  if (!process.env['PICTURES']) return;
  const size = page.viewportSize()!;
  const shots: Buffer[] = [];
  for (const language of LANGUAGES) {
    await showLanguage(page, language);
    shots.push(...(await takeAtEachWidth(page, size.height)));
  }
  await showLanguage(page, LANGUAGES[0]);
  await page.setViewportSize(size);
  await writeSheet(page, name, shots);
}
