const PEOPLE = 20_000;
const SEARCH_PAUSE = 400;

/** What a member loads from the sign-in to the start page, and how soon a large directory answers a search. */
export default async function ({ browser, startService }) {
  const { url, stop } = await startService('dist', '--people', String(PEOPLE));
  const context = await browser.newContext({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  const page = await context.newPage();
  await page.goto(`${url}/Account/Login`);
  await page.getByLabel('Username').fill('member@demo.church');
  await page.locator('input[type=password]').fill('Welcome-2026');
  await page.keyboard.press('Enter');
  await page.locator('pn-home .bio').waitFor();
  const codeBytes = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => /\.(js|css)$/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
  );

  await page.goto(`${url}/member-directory`);
  await page.locator('pn-member-directory-card').first().waitFor();
  const blankFrames = await page.evaluate(async () => {
    const list = document.querySelector('cdk-virtual-scroll-viewport');
    const edge = (element) => element.getBoundingClientRect().bottom;
    let blank = 0;
    for (let frame = 0; frame < 200; frame++) {
      list.scrollBy(0, 400);
      await new Promise(requestAnimationFrame);
      if (edge(list.querySelector('.line:last-of-type')) < edge(list)) blank++;
    }
    return blank;
  });
  const searchTime = await page.evaluate(async () => {
    const names = () => document.querySelector('cdk-virtual-scroll-viewport')?.textContent;
    const before = names();
    const box = document.querySelector('pn-search input');
    const start = performance.now();
    box.value = 'mar';
    box.dispatchEvent(new Event('input', { bubbles: true }));
    while (!names() || names() === before) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await context.close();
  stop();
  return [
    { what: 'member home: scripts and styles, compressed', value: codeBytes / 1000, unit: 'kB', bar: 550 },
    { what: 'directory of 20,000: frames with blank rows while scrolling', value: blankFrames, unit: 'of 200', bar: 0 },
    { what: 'directory of 20,000: a search, after its pause', value: searchTime - SEARCH_PAUSE, unit: 'ms', bar: 300 },
  ];
}
