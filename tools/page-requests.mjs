/** Counts a page's requests and holds those that are on their way; streams of live changes stay open and don't count. */
export function watchRequests(page) {
  const requests = { running: new Set(), made: 0 };
  page.on('request', (request) => (requests.running.add(request), requests.made++));
  for (const end of ['requestfinished', 'requestfailed']) page.on(end, (request) => requests.running.delete(request));
  page.on('response', (answer) => {
    if (answer.headers()['content-type']?.includes('event-stream')) requests.running.delete(answer.request());
  });
  return requests;
}
