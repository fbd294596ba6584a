import { Injectable } from '@angular/core';
import { Actions } from '../constants/actions';
import { QueryStrings } from '../constants/addresses';
import { leadsAway } from '../layers/before-unload';
import { languages } from '../translate/languages';
import { parsedUrl } from '../utilities/parsed-url';

/** What a church service owns: screens and methods of the server whose path holds one of these. */
const NEEDS_SERVICE_ID = [
  'Core/',
  'Meetings/',
  'Confessions/',
  'Account/ChangePassword',
  'Account/Log',
  'Account/GetCurrentUserSettings',
  'Account/Users',
  'events',
  'Admin/',
  'FormsList',
  'Member/',
  'profile',
  'home',
  'calendar',
  'Public/Calendar/',
  'givings',
  'Giving',
  'event/',
  'bookings',
  'member-directory',
  'MemberDirectory',
  'firebase/settings',
  'payments',
  'articles',
  'forms/',
  'pages/',
  'member-volunteers',
  Actions.Elections.listElections,
  Actions.Elections.memberElectionsBase,
  Actions.MemberAccess.groups,
  Actions.MemberAccess.notificationSettings,
] as const;

/** Open to everybody under the site's own address, whatever else the path holds. */
const NEVER_HAS_SERVICE_ID = ['/RegisterFamily', 'public/articles'] as const;

/** The first segment of pages for everybody on the site's own address: no church bears this name. */
const PUBLIC_PAGES = 'public';

/** Pages for everybody that name their church: before their own name, or behind it. */
const CHURCH_BEFORE = /^\/([^/]+)\/(?:guest|Account|public)(?:\/|$)/;
const CHURCH_BEHIND = /^(?:\/[A-Za-z]{2})?\/(?:Register|FamilyRegister|Calendar)\/([^/]+)\/?$/;

/** The page's address, and the one rule set of the church service id in paths: where needed, it is the first segment. */
@Injectable({ providedIn: 'root', useFactory: () => new LocationUtility() })
export class LocationUtility {
  readonly UrlsNeedsServiceId: readonly string[] = NEEDS_SERVICE_ID;
  readonly UrlsExcludesServiceId: readonly string[] = NEVER_HAS_SERVICE_ID;

  constructor(private readonly page: Pick<Window, 'location' | 'history'> = window) {}

  get origin(): string {
    return this.page.location.origin;
  }

  get pathname(): string {
    return this.page.location.pathname;
  }

  get search(): string {
    return this.page.location.search;
  }

  get hash(): string {
    return this.page.location.hash;
  }

  /** Path, query and fragment. */
  get currentUrl(): string {
    return this.pathname + this.search + this.hash;
  }

  get hrefWithServiceId(): string {
    return this.page.location.href;
  }

  /** The full address without the church service id. */
  get href(): string {
    return this.origin + this.getUrlWithoutServiceId(this.currentUrl);
  }

  /** Loads the address as a new page; a script or file address is no page and is left alone. */
  set href(address: string) {
    if (!this.isWebAddress(address)) return;
    leadsAway();
    this.page.location.href = address;
  }

  /** For payment pages, which refuse to stand in a frame: they take the place of the site around it, where that lets them. */
  leaveFrame(address: string): void {
    leadsAway();
    const isLeft = self !== top && this.isWebAddress(address) && open(address, '_top');
    if (!isLeft) this.href = address;
  }

  get serviceIdFromCurrentLocation(): string {
    return this.getServiceIdFromUrl(this.pathname);
  }

  /** The church that the page names in its path or its query, if it names one. */
  get churchOfPage(): string {
    const path = decodeURIComponent(this.pathname);
    const named = this.serviceIdFromCurrentLocation || (CHURCH_BEFORE.exec(path) ?? CHURCH_BEHIND.exec(path))?.[1];
    return named || new URLSearchParams(this.search).get(QueryStrings.churchId) || '';
  }

  reload(): void {
    leadsAway();
    this.page.location.reload();
  }

  clearQueryStringWithoutReload(): void {
    this.page.history.pushState(null, '', this.pathname + this.hash);
  }

  isWebAddress(address: string): boolean {
    const url = parsedUrl(address, this.page.location.href);
    return !!url && (['http:', 'https:'].includes(url.protocol) || this.isOwnSite(url));
  }

  /** The iPhone app's own pages are at `capacitor://localhost`, and the origin of such an address reads "null". */
  isOwnSite({ protocol, host }: Pick<URL, 'protocol' | 'host'>): boolean {
    const { location } = this.page;
    return protocol === location.protocol && host === location.host;
  }

  getLocationSearch(url: string): string {
    const start = url.indexOf('?');
    return start < 0 ? '' : url.slice(start);
  }

  /** The page's own path: neither the dialogs over it nor the query say where it belongs. */
  getPrimaryPath(url: string): string {
    return url.split(/[(?#]/, 1)[0];
  }

  isNeedServiceIdInUrl(url: string): boolean {
    const path = this.getPrimaryPath(url);
    return (
      this.UrlsNeedsServiceId.some((part) => path.includes(part)) &&
      !this.UrlsExcludesServiceId.some((part) => path.includes(part))
    );
  }

  getServiceIdFromUrl(url: string): string {
    if (!this.isNeedServiceIdInUrl(url)) return '';
    const path = this.getPrimaryPath(url);
    const startsWithPage = this.UrlsNeedsServiceId.some((part) => path.startsWith(part) || path.startsWith(`/${part}`));
    const segment = firstSegment(path);
    return startsWithPage || ['null', PUBLIC_PAGES].includes(segment) || this.isMatchedServiceIdIsLanguageKey(segment)
      ? ''
      : segment;
  }

  isMatchedServiceIdIsLanguageKey(text: string): boolean {
    return languages.some(({ shortCode }) => shortCode === text);
  }

  /** A group or a person may have the same number as the church service, so only the first segment counts. */
  isServiceIdInUrl(url: string, serviceId: string): boolean {
    return firstSegment(this.getPrimaryPath(url)) === String(serviceId);
  }

  getUrlWithoutServiceId(url: string, serviceId = ''): string {
    const hasId =
      this.getServiceIdFromUrl(url) !== '' || (this.isNeedServiceIdInUrl(url) && this.isServiceIdInUrl(url, serviceId));
    return hasId ? url.slice(url.indexOf('/', 1)) : url;
  }

  /** Puts the id first, in place of any other, and of the "null" of a path that was built without one. */
  getUrlWithServiceId(url: string, serviceId: string): string {
    // Signed in, people see a public page of cards or an event's as their own.
    const rest = this.getUrlWithoutServiceId(url, 'null')
      .replace(/^\/public(?=\/pages\/)/, '')
      .replace(/^\/events(?=\/[^?#])/, '/event');
    return `/${serviceId}${rest.startsWith('/') ? '' : '/'}${rest}`;
  }

  /** Every insertion goes through here: the id comes in where the path needs it and lacks it. */
  addServiceIdWhereNeeded(url: string, serviceId: string | null | undefined): string {
    if (!serviceId || !this.isNeedServiceIdInUrl(url) || this.isServiceIdInUrl(url, serviceId)) return url;
    return this.getUrlWithServiceId(url, serviceId);
  }
}

function firstSegment(path: string): string {
  return path.replace(/^\//, '').split('/', 1)[0];
}
