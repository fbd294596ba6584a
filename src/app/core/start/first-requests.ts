// Runs in the start page while the program is still on its way; the build puts it there, bundled by itself.
import type { UserStateVm } from '../auth/user-state-vm';
import { QueryStrings } from '../constants/addresses';
import { askEarly } from '../data/early-answers';
import { ownHeaders } from '../data/interceptors/own-headers';
import type { JsonActionResult } from '../data/json-action-result';
import { defaultLanguage, languages } from '../translate/languages';
import { reducedPicture } from '../utilities/reduced-picture';
import { type FirstPage, firstPages } from './first-pages';
import { startPage } from './page-files';

/** The build fills these in: the program's files, and those of each first page in the same order. */
declare const PROGRAM: readonly string[];
declare const FILES_OF_FIRST_PAGES: readonly (readonly string[])[];

const SIGN_IN_PAGE = 0;

declare const serverConfig: { url(): string };

/** The program's own storage has the same values. */
function stored(key: string): unknown {
  for (const [storage, name] of [
    [sessionStorage, key],
    [localStorage, `preferences.${key}`],
    [localStorage, key],
  ] as const) {
    const text = storage.getItem(name);
    if (text) return JSON.parse(text);
  }
  return null;
}

function ask<Answer>(address: string, language: string | null, isForTexts = false): Promise<Answer | undefined> {
  const headers = ownHeaders({
    language,
    isMemberView: !!stored('userMemberAccessStatus'),
    isManagerView: !!stored('userManagerAccessStatus'),
    referrer: document.referrer,
    isForTexts,
  });
  return askEarly(address, { ...headers, 'Content-Type': 'application/json' });
}

const askTexts = (language: string) => ask(`/app/translate/app.${language}.json`, language, true);

function load(rel: 'modulepreload' | 'preload', href: string, as = ''): Promise<unknown> {
  const link = Object.assign(document.createElement('link'), { rel, href, as });
  // The program fetches the drawings of its icons by script.
  if (as === 'fetch') link.crossOrigin = 'anonymous';
  document.head.append(link);
  // An older browser takes no notice of such a link, and never says so.
  if (!link.relList.supports(rel)) return Promise.resolve();
  return new Promise((resolve) => (link.onload = link.onerror = resolve));
}

/**
 * The line is narrow: nothing that only a running program can use comes before the program. Its file calls
 * `programIsHere` before anything else, because its first turn then keeps the page busy for long.
 */
let whenProgramIsHere: (() => void)[] | null = [];
Object.assign(globalThis, {
  programIsHere: () => {
    const waiting = whenProgramIsHere ?? [];
    whenProgramIsHere = null;
    waiting.forEach((start) => start());
  },
});
PROGRAM.forEach((file) => void load('modulepreload', file));

function afterProgram(start: () => void): void {
  if (whenProgramIsHere) whenProgramIsHere.push(start);
  else start();
}

/** The typeface and the drawings of the icons come last: they travel while the program draws the page. */
const { classList } = document.documentElement;
classList.add('starting');
function loadLook(): void {
  classList.remove('starting');
  void load('preload', 'assets/icons/regular.svg', 'fetch');
}

function loadPicture(address: string | null | undefined): void {
  if (address) afterProgram(() => void load('preload', address, 'image'));
}

const isSignedIn = () => !!stored('access_token');

/** The files of the page at an address; whoever has to sign in first needs those of the sign-in page. */
function filesOf(address: string, isForSignedIn: boolean): readonly string[] {
  const index = firstPages.findIndex(({ path }) => path.test(address));
  if (index < 0) return [];
  return FILES_OF_FIRST_PAGES[firstPages[index].needsSignIn && !isForSignedIn ? SIGN_IN_PAGE : index];
}

const askedFiles = new Set<string>();
function loadFiles(files: readonly string[]): Promise<unknown> {
  const others = files.filter((file) => !askedFiles.has(file));
  others.forEach((file) => askedFiles.add(file));
  return Promise.all(others.map((file) => load('modulepreload', file)));
}
startPage.loadPageFiles = (address, isForSignedIn = isSignedIn()) =>
  void loadFiles(filesOf(address.replace(/[?#].*/, ''), isForSignedIn));

/** The answers depend on one another: the church's language comes with the user's state, and the data are in that language. */
async function askAsVisitor(page: FirstPage, id: string, language: string | null): Promise<void> {
  const { pathname, search } = location;
  // Before its language is known the program asks for it; later the page's guard is the first to ask.
  const accessed = !language ? pathname : page.isForVisitors ? '' : pathname + search;
  const api = serverConfig.url();
  const state = await ask<JsonActionResult<UserStateVm | null>>(
    `${api}Account/GetUserStateVm?accessedUrl=${encodeURIComponent(accessed)}&pnId=`,
    language,
  );
  const church = state?.ResultData?.ApplicationSettings;
  if (!church) return;
  const spoken = language ?? (languages.find((one) => one.id === church.Language) ?? defaultLanguage).shortCode;
  if (!language) void askTexts(spoken);
  if (page.isForGuests && !church.ShowGuestView) return;
  const data = (page.data?.(id) ?? []).map((path) => ask<JsonActionResult<never>>(api + path, spoken));
  loadPicture(church.IsStandaloneEnabled ? church.LogoPath : null);
  const first = (await data[0])?.ResultData;
  const picture = first && page.picture?.(first);
  loadPicture(picture && reducedPicture(picture));
}

function start(): void {
  const index = firstPages.findIndex(({ path }) => path.test(location.pathname));
  const language = stored('language') as string | null;
  if (language) void askTexts(language);
  afterProgram(() => void loadFiles(filesOf(location.pathname, isSignedIn())).then(loadLook));
  if (index < 0) return;
  const { church, id = '' } = firstPages[index].path.exec(location.pathname)?.groups ?? {};
  // Whoever is signed in, and a church that the address names, are the program's to find out.
  const isNamed = church || new URLSearchParams(location.search).has(QueryStrings.churchId);
  if (!isNamed && !isSignedIn()) void askAsVisitor(firstPages[index], id, language);
}

try {
  start();
} catch {
  // The program asks for everything itself.
  loadLook();
}

/**
 * Once the sign of loading is drawn, the processor has nothing to do until the program is here. What a browser sets up at
 * its first use, and a phone takes long for, is used here once: the order of letters, and the kinds of fields with their
 * calendars.
 */
function prepareBrowser(): void {
  if (!whenProgramIsHere) return;
  'a'.localeCompare('b');
  const field = document.createElement('input');
  for (const type of ['date', 'datetime-local', 'time', 'month', 'week', 'color', 'range', 'number', 'text']) field.type = type;
}
new PerformanceObserver((list, observer) => {
  if (!list.getEntriesByName('first-contentful-paint').length) return;
  observer.disconnect();
  prepareBrowser();
}).observe({ type: 'paint', buffered: true });
