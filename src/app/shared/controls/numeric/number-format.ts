import { formatNumber } from '@angular/common';
import { readTypedNumber } from '@app/core/formats/typed-number';

/** How a number box writes its number. */
export interface NumberFormat {
  decimals: number;
  /** The locale whose marks part the thousands and the decimals; without one, digits alone. */
  locale?: string;
  before?: string;
  after?: string;
  /** Parts the decimals even before three digits: money and whole numbers have no thousandths, a percentage may be typed with them. */
  markOfThousandths?: string;
}

export function writeNumber(value: number, { decimals, locale, before = '', after = '' }: NumberFormat): string {
  const digits = locale ? formatNumber(value, locale, `1.${decimals}-${decimals}`) : value.toFixed(decimals);
  return `${before}${digits}${after}`;
}

/** The number while it is typed: no thousands, no symbol. */
export function writeForTyping(value: number, { decimals, locale }: NumberFormat): string {
  const digits = String(Number(value.toFixed(decimals)));
  return locale ? digits.replace('.', decimalMark(locale)) : digits;
}

/** Reads what a person typed, with or without thousands and symbol; null when there is no number in it. */
export function readNumber(text: string, { decimals, before = '', markOfThousandths }: NumberFormat): number | null {
  // A symbol may end in a point, like "kr.".
  const number = readTypedNumber(text.replace(before, ''), markOfThousandths);
  return number === null ? null : Number(number.toFixed(decimals));
}

/** The currency's own mark, whatever the reader's language. Not every browser knows these locales, so it isn't asked. */
const decimalMark = (locale: string) => formatNumber(0.5, locale, '1.1-1').replace(/\d/g, '');
