/*
 * Times how soon pages become usable, beside an empty page of the same framework. The default
 * function builds that empty page, expects the app in dist already, and serves each from its own
 * service, which stays up for both measures. The fast line gives times, bytes, requests and heap.
 * The slow line also divides each page's time by that of an empty page loaded just before, so that
 * its bars depend less on the machine's speed. Both report medians over several turns.
 */
import { build } from '../build.mjs';
import { firstScreen, median } from './measure.mjs';
import { drawnOnRoad, medians, signedInOnRoad } from './slow-line.mjs';

const RUNS = 5;
const KB = 1000;
const PASSWORD = 'Welcome-2026';

/** What a page takes at most, as a multiple of the empty page's time. */
const PAGES = [
  { name: "a church's own page", path: '/guest', content: 'pn-picture-card img', bar: 4.5 },
  { name: 'giving', path: '/Giving', content: '#amount', bar: 4.5 },
  { name: 'events', path: '/events', content: 'pn-light-event a, pn-light-event button', bar: 4.5 },
  { name: 'a public article', path: '/public/articles/', content: 'article h2', bar: 4.5 },
  { name: 'sign-in', path: '/Account/Login', content: 'input[type=password]', bar: 3.5 },
];

/** From the tap on "Log In" to the person's own page. */
const STARTS = [
  { name: "the member's home after signing in", user: 'member@demo.church', content: 'pn-home .bio', bar: 3.5 },
  { name: 'the dashboard after signing in', user: 'admin@demo.church', content: 'pn-dashboard', bar: 3.5 },
];

const SHIFT_BAR = 0.05;
const SIGN_BAR = 1000;

/** The first pages on a phone on the road, beside an empty page of the same framework, in turns. */
async function onTheRoad(browser, church, emptyPage) {
  const { ResultData } = await (await fetch(`${church.url}/api/Public/Post/ListPosts?pnId=grace`)).json();
  const site = church.url.replace('127.0.0.1', 'grace.localhost');
  // Only a path ending in a slash lacks its last part: /public/articles/ gets the id of the first
  // listed post, while /guest stays as it is.
  const addressOf = ({ path }) => site + path + (path.endsWith('/') ? ResultData.Data[0].ScrambledId : '');
  const empty = [];
  const runs = new Map([...PAGES, ...STARTS].map((page) => [page, []]));
  for (let turn = 0; turn < RUNS; turn++) {
    for (const [page, all] of runs) {
      // One right before each page: the machine may be busier now than it was.
      const { time } = await drawnOnRoad(browser, emptyPage.url, 'h1');
      empty.push(time);
      // Entries of STARTS have no path. They are timed through the sign-in page, with their user
      // and content passed on beside the password.
      const run = page.path
        ? await drawnOnRoad(browser, addressOf(page), page.content)
        : await signedInOnRoad(browser, `${site}/Account/Login`, { ...page, password: PASSWORD });
      // The ratio uses the empty page of this very step: 1600 ms after one of 400 ms gives 4,
      // within a bar of 4.5.
      all.push({ ...run, times: run.time / time });
    }
  }
  return [
    { what: 'slow line: empty page', value: median(empty), unit: 'ms' },
    ...[...runs].flatMap(([{ name, bar }, all]) => {
      // A first sign of 0 or none leaves its row out, whereas a layout shift of 0 is still
      // reported, as only undefined is skipped.
      const { time, times, requests, inARow, shift, sign } = medians(all);
      return [
        { what: `slow line: ${name}`, value: time, unit: 'ms' },
        { what: '  times the empty page', value: times, unit: '', bar },
        { what: '  requests until then', value: requests, unit: '' },
        { what: '  of them in a row, one waiting for the other', value: inARow, unit: '' },
        ...(sign ? [{ what: '  first sign of loading', value: sign, unit: 'ms', bar: SIGN_BAR }] : []),
        ...(shift === undefined ? [] : [{ what: '  layout shift', value: shift, unit: '', bar: SHIFT_BAR }]),
      ];
    }),
  ];
}

/** The way to the sign-in page beside the same for the empty page, on a fast line. */
async function onAFastLine(browser, services) {
  const seen = { 'sign-in page': 'input[type=password]', 'empty page': 'h1' };
  const runs = { 'sign-in page': [], 'empty page': [] };
  for (let turn = 0; turn < RUNS; turn++) {
    // The two services alternate within a turn, so a change in the machine's load touches both.
    for (const [name, { url }] of Object.entries(services)) {
      runs[name].push(await firstScreen(browser, `${url}/${name === 'empty page' ? '' : 'Account/Login'}`, seen[name]));
    }
  }
  // Bytes become kB by one division by 1000 and the heap becomes MB by two: 25,000,000 gives 25.
  // For the empty page the spread of false adds nothing, so only the sign-in page has a bar.
  return Object.entries(runs).flatMap(([name, all]) => [
    { what: `${name}: time to the first usable screen`, value: median(all.map((run) => run.time)), unit: 'ms' },
    {
      what: `${name}: scripts and styles, compressed`,
      value: median(all.map((run) => run.codeBytes)) / KB,
      unit: 'kB',
      ...(name === 'sign-in page' && { bar: 300 }),
    },
    { what: `${name}: all that was transferred`, value: median(all.map((run) => run.bytes)) / KB, unit: 'kB' },
    { what: `${name}: requests`, value: median(all.map((run) => run.requests)), unit: '' },
    { what: `${name}: heap`, value: median(all.map((run) => run.heap)) / KB / KB, unit: 'MB' },
  ]);
}

export default async function ({ browser, startService }) {
  await build('empty');
  const services = { 'sign-in page': await startService('dist'), 'empty page': await startService('dist-empty') };
  const figures = [
    ...(await onAFastLine(browser, services)),
    ...(await onTheRoad(browser, services['sign-in page'], services['empty page'])),
  ];
  for (const service of Object.values(services)) await service.stop();
  return figures;
}
