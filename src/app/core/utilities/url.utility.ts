import { Injectable } from '@angular/core';
import { AppURLs } from '../constants/actions';
import type { KeyValue } from '../data/key-value';
import { LocationUtility } from '../navigation/location.utility';
import { escapedForPattern } from './escaped-for-pattern';

const { modalOutlet, extraModalOutlet } = AppURLs;

/** A dialog's own part of a router address: the outlet's name, ":" and its path. */
const OUTLET_PART = new RegExp(`(?:${extraModalOutlet}|${modalOutlet}):.*?(?=//|\\)|$)`, 'g');
const OUTLET_START = new RegExp(`(?:${extraModalOutlet}|${modalOutlet})(?::|%3A)`);

/** A text with a broken escape stays as it is: an address that somebody mistyped must not stop the page. */
function decoded(text: string, decode: (text: string) => string = decodeURIComponent): string {
  try {
    return decode(text);
  } catch {
    return text;
  }
}

const formEncoded = (text: string) => encodeURIComponent(text).replace(/%20/g, '+');

/** One name=value pair per value, nested records and lists with brackets in the name. */
function formPairs(name: string, value: unknown): string[] {
  if (typeof value === 'function') return formPairs(name, value());
  if (Array.isArray(value)) {
    return value.flatMap((item, index) => formPairs(`${name}[${typeof item === 'object' && item !== null ? index : ''}]`, item));
  }
  if (typeof value === 'object' && value !== null && !(value instanceof Date)) {
    return Object.entries(value).flatMap(([key, member]) => formPairs(`${name}[${key}]`, member));
  }
  return [`${formEncoded(name)}=${formEncoded(String(value ?? ''))}`];
}

const formOf = (record: object) =>
  Object.entries(record)
    .flatMap(([name, value]) => formPairs(name, value))
    .join('&');

/** Query strings, last path segments and the dialogs' parts of addresses. */
@Injectable({ providedIn: 'root' })
export class UrlUtility {
  private readonly location = new LocationUtility();

  /** The value as it stands in the query; the name in its exact letter case. */
  getQueryStringVariable(name: string, query: string = this.location.search): string | undefined {
    const pairs = query.replace(/^\?/, '').split('&');
    return pairs.map((pair) => pair.split('=')).find(([key]) => key === name)?.[1];
  }

  /** The decoded value, whatever the name's letter case; the empty text when it is missing. */
  getParameterByName(name: string | null | undefined, address: string = this.location.search): string {
    if (!name) return '';
    const value = new RegExp(`[?&]${escapedForPattern(name)}=([^&#]*)`, 'i').exec(address)?.[1] ?? '';
    return decoded(value.replace(/\+/g, ' '));
  }

  parseObjectToQueryString(record: object | null | undefined): string {
    return record ? `?${formOf(record)}` : '';
  }

  getFullUrl(address: string, record: object | null | undefined): string {
    return address + this.parseObjectToQueryString(record);
  }

  getFullUrLWithArrayOfObjects(address: string, records: readonly object[]): string {
    return `${address}?${records.map(formOf).join('&')}`;
  }

  /** Escapes of reserved characters stay in the values. */
  parseQueryStringToObject(query: string = this.location.search): Record<string, string> {
    const pairs = decoded(query.replace(/^\?/, ''), decodeURI).split('&').filter(Boolean);
    return Object.fromEntries(
      pairs.map((pair) => {
        const [key, ...value] = pair.split('=');
        return [key, value.join('=')];
      }),
    );
  }

  /** The last path segment, with the query on it. */
  getParamInQueryString(address: string = this.location.pathname): string {
    const path = this.cleanUrlFromModaloutlet(address);
    return path.slice(path.lastIndexOf('/') + 1);
  }

  getIdInQueryString(address?: string): number {
    return parseInt(this.getParamInQueryString(address), 10);
  }

  concatenateParamsForUrl(items: readonly KeyValue[] | null | undefined, encode = false): string {
    return (items ?? []).map(({ Key, Value }) => `${Key}=${encode ? encodeURIComponent(Value) : Value}`).join('&');
  }

  /** The address without its dialogs. */
  cleanUrlFromModaloutlet(address: string): string {
    const start = address.search(OUTLET_START);
    return start > 0 ? address.slice(0, start - 1) : address;
  }

  /** The part of a router address that belongs to the dialog with these encoded parameters. */
  getModalOutletUrl(url: string | null | undefined, paramsUrl: string): string {
    const parts = url?.match(OUTLET_PART) ?? [];
    const extra = parts.find((part) => part.startsWith(extraModalOutlet));
    const first = parts.find((part) => part.startsWith(modalOutlet));
    if (extra && first) return decoded(extra).includes(decoded(paramsUrl)) ? extra : first;
    return extra ?? first ?? '';
  }

  isUrlContainsModalOutlet(address: string | null | undefined): boolean {
    return this.isUrlContainsOutlet(modalOutlet, address);
  }

  isUrlContainsExtraModalOutlet(address: string | null | undefined): boolean {
    return this.isUrlContainsOutlet(extraModalOutlet, address);
  }

  isUrlContainsOutlet(outlet: string, address: string | null | undefined): boolean {
    return !!address?.includes(`${outlet}:`);
  }

  isUrlContainsQueryString(address: string = this.location.search): boolean {
    return address.includes('?');
  }

  /** The page's full address, readable. */
  getCleanUrl(): string {
    return decoded(window.location.href).replace(' ', '').trim();
  }
}
