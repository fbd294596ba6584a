import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { join } from 'node:path';
import { firstScreen } from '../tools/bench/measure.mjs';
import { buildFolders, mapsOf } from '../tools/build.mjs';
import { accounts, expect, siteOf, test, TEST_DAY } from './harness/test';

const FIRST_SCREEN_BYTES = 300_000;

test('the scripts and styles of the first screen weigh at most 300 kB, compressed', async ({ browser, service }) => {
  const { codeBytes } = await firstScreen(browser, `${service.url}/Account/Login`, 'input[type=password]');
  expect(codeBytes).toBeGreaterThan(0);
  expect(codeBytes).toBeLessThanOrEqual(FIRST_SCREEN_BYTES);
});

test('a place in the stack of an error leads back to the line of the source', async ({ page }) => {
  await page.addInitScript(() => {
    const { getItem } = Storage.prototype;
    Storage.prototype.getItem = function notedGetItem(name) {
      Object.assign(window, { stacks: `${(window as { stacks?: string }).stacks ?? ''}${new Error().stack}\n` });
      return getItem.call(this, name);
    };
  });
  await page.goto('/Account/Login');
  await expect(page.getByLabel('Username')).toBeVisible();
  const stacks = await page.evaluate(() => (window as { stacks?: string }).stacks);
  const [, file, line, column] = /notedGetItem.*\n.*\/(main-.+\.js):(\d+):(\d+)/.exec(stacks!)!;
  const maps = mapsOf(buildFolders.production);
  const map = new SourceMap(JSON.parse(readFileSync(join(maps, `${file}.map`), 'utf8')));
  const { fileName, lineNumber } = map.findOrigin(Number(line), Number(column)) as { fileName: string; lineNumber: number };
  expect(readFileSync(join(maps, fileName), 'utf8').split('\n')[lineNumber - 1]).toContain('getItem(');
});

test('what the start page asks for before the program runs is asked for once, in the language of the church', async ({
  page,
  service,
}) => {
  const site = siteOf(service, 'grace');
  const articles = await (await fetch(`${service.url}/api/Public/Post/ListPosts?pnId=grace`)).json();
  const asked: string[] = [];
  page.on('request', (request) => {
    // A Chrome with windows fetches the logo for the tab, too.
    const isIcon = request.resourceType() === 'other' && request.url().includes('/api/files/');
    if (/\/(api|translate)\//.test(request.url()) && !isIcon) asked.push(request.url());
  });
  const left = () => page.evaluate(() => (window as { earlyAnswers?: Map<string, unknown> }).earlyAnswers?.size);
  const pages = [
    ['/guest', 'pn-cards-viewer'],
    ['/events', 'pn-light-event'],
    ['/Giving', '#amount'],
    ['/Account/Login', 'input[type=password]'],
    [`/public/articles/${articles.ResultData.Data[0].ScrambledId}`, 'article h2'],
  ];
  for (const [path, content] of pages) {
    await page.context().clearCookies();
    await page.goto(`${site}/assets/js/core.js`);
    await page.evaluate(() => localStorage.clear());
    // The second visit knows its language.
    for (const visit of ['first', 'second']) {
      asked.length = 0;
      await page.goto(site + path);
      await expect(page.locator(content).first()).toBeVisible();
      expect.soft(new Set(asked).size, `${visit} visit to ${path}: ${asked.join(' ')}`).toBe(asked.length);
      expect.soft(await left(), `${visit} visit to ${path}`).toBe(0);
    }
  }
});

test("whoever signs in is asked about while the next page's files are on their way", async ({ page }) => {
  await page.goto('/Account/Login');
  await expect(page.getByLabel('Username')).toBeVisible();
  const settings = page.waitForRequest(/GetCurrentUserSettings/);
  await page.route(/chunk-/, (route) => settings.then(() => route.continue()));
  const { name, password } = accounts.member;
  await page.getByLabel('Username').fill(name);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.keyboard.press('Enter');
  await expect(page.locator('pn-home')).toBeVisible();
});

test("the browser's day is the service's, and time flows", async ({ page }) => {
  await page.goto('/Account/Login');
  expect(await page.evaluate(() => new Date().toLocaleString('sv'))).toContain(`${TEST_DAY} 12:`);
  const before = await page.evaluate(() => Date.now());
  await page.waitForFunction((time) => Date.now() > time, before);
});

test.describe('with the service worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('a first visit fetches no feature that was not opened, and what was used opens without a network', async ({
    page,
    context,
  }) => {
    const cachedScripts = () =>
      page.evaluate(async () => {
        const requests = await Promise.all((await caches.keys()).map(async (name) => (await caches.open(name)).keys()));
        return requests.flatMap((list) => list.map(({ url }) => url)).filter((url) => url.endsWith('.js'));
      });
    const used = new Set<string>();
    page.on('request', (request) => used.add(request.url()));
    await page.goto('/Account/Login');
    await page.waitForFunction(() => navigator.serviceWorker.controller, null, { timeout: 60_000 });
    await page.reload();
    await expect(page.getByLabel('Username')).toBeVisible();

    const chunks = (await cachedScripts()).filter((url) => url.includes('/chunk-'));
    expect(chunks).not.toEqual([]);
    expect(chunks.filter((url) => !used.has(url))).toEqual([]);
    await context.setOffline(true);
    expect(await page.evaluate(async (url) => (await fetch(url)).ok, chunks[0])).toBe(true);
    await context.setOffline(false);
  });
});
