// Draws the icons of the start page and the home screen from the mark. Run it by hand after the mark has changed.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { findChromium } from './chromium.mjs';
import { root } from './shell.mjs';

const assets = join(root, 'public/assets');
const mark = readFileSync(join(assets, 'images/mark.svg'), 'utf8');

/** A home screen cuts the corners of its icons itself, and on a page the mark needs no margin for that. */
const onPage = [
  ['images/favico.png', 64],
  ['images/app-logo.png', 240],
  ['images/public-page-logo.png', 300],
];
const closer = mark.replace('0 0 512 512', '44 44 424 424');
const onHomeScreen = [72, 96, 128, 144, 152, 192, 384, 512].map((size) => [`icons/icon-${size}x${size}.png`, size]);

const browser = await chromium.launch({ executablePath: await findChromium(), args: ['--no-sandbox'] });
const page = await browser.newPage();

async function draw(drawing, [file, size], corner) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>body{margin:0}svg{display:block;width:100vw;border-radius:${corner}}</style>${drawing}`);
  await page.screenshot({ path: join(assets, file), omitBackground: true });
}

for (const icon of onPage) await draw(closer, icon, '24%');
for (const icon of [...onHomeScreen, ['icons/apple-touch-icon.png', 180]]) await draw(mark, icon, '0');
await browser.close();
