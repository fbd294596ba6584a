// Runs in the start page while the program is still on its way; the build puts it there, bundled by itself.
import type { UserStateVm } from '../auth/user-state-vm';
import { QueryStrings } from '../constants/addresses';
import { askEarly } from '../data/early-answers';
import { ownHeaders } from '../data/interceptors/own-headers';
import type { JsonActionResult } from '../data/json-action-result';
import { defaultLanguage, languages } from '../translate/languages';
import { reducedPicture } from '../utilities/reduced-picture';
import { type FirstPage, firstPages } from './first-pages';

/** The build fills these in: the program's file, and those of each first page in the same order. */
declare const PROGRAM: string;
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
  return new Promise((resolve) => (link.onload = link.onerror = resolve));
}

/**
 * The line is narrow: nothing that only a running program can use comes before the program. A browser that doesn't know
 * such links tells when the program has begun.
 */
const program = Promise.race([
  load('modulepreload', PROGRAM),
  new Promise((resolve) => document.addEventListener('DOMContentLoaded', resolve)),
]);

/** The typeface and the drawings of the icons come last: they travel while the program draws the page. */
const { classList } = document.documentElement;
classList.add('starting');
function loadLook(): void {
  classList.remove('starting');
  void load('preload', 'assets/icons/regular.svg', 'fetch');
}

async function loadPicture(address: string | null | undefined): Promise<void> {
  if (!address) return;
  await program;
  void load('preload', address, 'image');
}

async function loadFiles(files: readonly string[]): Promise<void> {
  await program;
  await Promise.all(files.map((file) => load('modulepreload', file)));
}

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
  void loadPicture(church.IsStandaloneEnabled ? church.LogoPath : null);
  const first = (await data[0])?.ResultData;
  const picture = first && page.picture?.(first);
  void loadPicture(picture && reducedPicture(picture));
}

function start(): void {
  const index = firstPages.findIndex(({ path }) => path.test(location.pathname));
  const language = stored('language') as string | null;
  const isSignedIn = !!stored('access_token');
  if (language) void askTexts(language);
  if (index < 0) return void program.then(loadLook);
  void loadFiles(FILES_OF_FIRST_PAGES[firstPages[index].needsSignIn && !isSignedIn ? SIGN_IN_PAGE : index]).then(loadLook);
  const { church, id = '' } = firstPages[index].path.exec(location.pathname)?.groups ?? {};
  // Whoever is signed in, and a church that the address names, are the program's to find out.
  const isNamed = church || new URLSearchParams(location.search).has(QueryStrings.churchId);
  if (!isNamed && !isSignedIn) void askAsVisitor(firstPages[index], id, language);
}

try {
  start();
} catch {
  // The program asks for everything itself.
  loadLook();
}
