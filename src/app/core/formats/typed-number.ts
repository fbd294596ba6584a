import { inLatinDigits } from './date-pattern';

/** "1,234" and "1.234.567": groups of three digits behind marks of one kind. */
const GROUPED = /^-?[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/;

/**
 * Reads a number as people write it in any country: the last mark parts the decimals. A single mark before three digits
 * does so only if it is `decimalMark`; money has no thousandths, so for an amount that is left out. Brackets are a
 * bookkeeper's minus. Null when it is no number.
 */
export function readTypedNumber(text: string, decimalMark?: string): number | null {
  const written = inLatinDigits(text)
    .replace(/[،，]/g, ',')
    // What the key of the point writes in Chinese and Japanese.
    .replace(/[。．]/g, '.')
    // Slips of the finger: the slash lies beside the point, except on a cheque ("50/100"), and a key can bounce.
    .replace(/(\d)\/(?!\d{3})/g, '$1.')
    .replace(/([.,])[.,]+/g, '$1')
    // The point of "kr." and "S/." is none of the number's.
    .replace(/(\p{L}\/?)\.|^\s*\.\s|\s\.\s*$/gu, '$1');
  // "12x50" would be a hundred times as much, and so would "12 50" in money, where a blank stands before three digits only.
  if (/\d\D*[^\d\s.,'‘’´`\u066B\u066C-]\D*\d/.test(written)) return null;
  if (!decimalMark && /\d\s+(?!\d{3}(?!\d))\d/.test(written)) return null;
  const typed = written
    .replace(/\u066B/g, '.')
    .replace(/\u2212|\((?=.*\d.*\))/g, '-')
    .replace(/[^\d.,-]/g, '')
    // A mark at the end parts nothing: "20,-", "20,50.".
    .replace(/[.,]-*$/, '');
  const [, mark, more] = GROUPED.exec(typed) ?? [];
  const end = mark && (more || mark !== decimalMark) ? typed.length : typed.search(/[.,]\d*$/);
  const whole = end < 0 ? typed : typed.slice(0, end);
  const isMarkRepeated = end >= 0 && end < typed.length && whole.includes(typed[end]);
  const number = Number(whole.replace(/[.,]/g, '') + typed.slice(whole.length).replace(',', '.'));
  return !/\d/.test(typed) || isMarkRepeated || Number.isNaN(number) ? null : number;
}
