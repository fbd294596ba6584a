import type { KeyValue } from '@app/core/data/key-value';
import { ChurchService } from './records';

/** The sign of each currency on offer, by its international code. No two share a sign. */
export const currencySigns = {
  USD: '$',
  EUR: '€',
  GBP: '£',
  EGP: 'ج.م',
  CAD: 'CA$',
  AUD: 'A$',
  CHF: 'CHF',
  DKK: 'kr.',
  BRL: 'R$',
  RUB: '₽',
  CNY: '¥',
} as const;

export type CurrencyCode = keyof typeof currencySigns;

export const currencyCodes = Object.keys(currencySigns) as CurrencyCode[];

/** A code begins with its country's; every other country starts with the euro. */
export function currencyOfCountry(countryCode: string): CurrencyCode {
  return currencyCodes.find((code) => code.slice(0, 2) === countryCode) ?? 'EUR';
}

export function currencyOf({ CurrencySymbol }: Readonly<ChurchService>): CurrencyCode {
  return currencyCodes.find((code) => currencySigns[code] === CurrencySymbol) ?? 'EUR';
}

export function currencyList(language: string): KeyValue<string, string>[] {
  const names = new Intl.DisplayNames([language || 'en'], { type: 'currency' });
  return currencyCodes.map((code) => ({ Key: code, Value: `${names.of(code)} (${currencySigns[code]})` }));
}
