// What the measures share: a page that notes when something is first seen, and what it took to get there.

/** Notes in the page when an element that matches the selector is first drawn. */
async function noteFirstSight(page, selector) {
  await page.addInitScript((wanted) => {
    const look = () => {
      const element = document.querySelector(wanted);
      if (element?.getClientRects().length) window.firstSight ??= performance.now();
      else requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  }, selector);
}

/** Right after signing in the program fetches its other pages, which is no part of what is measured here. */
export async function untilNothingLoads(page) {
  let requests = 0;
  page.on('request', () => requests++);
  do {
    requests = 0;
    await page.waitForTimeout(1500);
  } while (requests);
}

export const median = (values) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** Opens an address in a fresh browser profile and gives time, bytes, requests and heap at the first sight of the selector. */
export async function firstScreen(browser, url, selector) {
  const context = await browser.newContext({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  const seen = { bytes: 0, codeBytes: 0, requests: 0 };
  const code = new Set();
  await session.send('Network.enable');
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') code.add(requestId);
  });
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    seen.requests++;
    seen.bytes += encodedDataLength;
    if (code.has(requestId)) seen.codeBytes += encodedDataLength;
  });
  await noteFirstSight(page, selector);
  await page.goto(url);
  const time = await page.waitForFunction(() => window.firstSight).then((handle) => handle.jsonValue());
  const reached = { ...seen };
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await context.close();
  return { ...reached, time, heap: usedSize };
}

/** Gives the function that calls the service as the administrator; with a body or a form it is a POST. */
export async function signedInAsker(service) {
  let token = '';
  async function ask(method, body) {
    const isForm = body instanceof FormData;
    const answer = await fetch(`${service.url}/api/${method}`, {
      method: body ? 'POST' : 'GET',
      headers: { ...(!isForm && { 'Content-Type': 'application/json' }), ...(token && { Authorization: `Bearer ${token}` }) },
      body: isForm ? body : body && JSON.stringify(body),
    });
    const result = await answer.json();
    if (result.Type === 'error') throw new Error(`${method}: ${result.Message}`);
    return result.ResultData ?? result;
  }
  const { Token } = await ask('Account/Login', { UserName: 'admin@demo.church', Password: 'Welcome-2026' });
  token = JSON.parse(Token).access_token;
  return ask;
}
