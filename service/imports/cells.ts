import { roundMoney } from '@app/core/utilities/money';
import { LARGEST_ENVELOPE } from '../contributions/records';
import { dayText } from '../framework/days';

// A cell arrives as the text that somebody typed. What can be read in two ways is not read at all.

const LARGEST_AMOUNT = 1e9;

/** Arabic digits and signs as Latin ones, without the invisible marks of direction. */
export function plainDigits(cell: string): string {
  return cell
    .replace(/[\u0660-\u0669\u06F0-\u06F9]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replaceAll('\u066B', '.')
    .replaceAll('\u066C', ',')
    .replace(/[\u200E\u200F\u061C]/g, '');
}

const ORDERS = ['dd/MM/yyyy', 'MM/dd/yyyy'];

/**
 * Reads the dates of one column: in the order of the church's `format`, unless only the other one fits them all. Where
 * neither does, a date that could be two days is none.
 */
export function dayReader(column: readonly string[], format: string, today: string): (cell: string) => string | undefined {
  const readIn = (order: string) => (cell: string) => dayOfCell(cell, order, today);
  const own = readIn(format);
  const dates = column.filter((cell) => [format, ...ORDERS].some((order) => dayOfCell(cell, order, today)));
  if (dates.every(own)) return own;
  const fitting = ORDERS.filter((order) => dates.every(readIn(order)));
  if (fitting.length === 1) return readIn(fitting[0]);
  return (cell) =>
    new Set(ORDERS.map((order) => dayOfCell(cell, order, today)).filter(Boolean)).size > 1 ? undefined : own(cell);
}

/**
 * A spreadsheet program that reads dates in the other order makes January 3 of "01/03/2025" and leaves "15/03/2025" a text. Gives
 * the first date of a column that may have come about like this, and the text that tells it.
 */
export function swappedDate(column: readonly string[], today: string): { day: string; text: string } | undefined {
  const text = column.find((cell) => ORDERS.filter((order) => dayOfCell(cell, order, today)).length === 1);
  const days = column.flatMap((cell) => /^\d{4}-\d\d-\d\d/.exec(cell)?.[0] ?? []);
  const day = days.find((one) => one.slice(5, 7) !== one.slice(8));
  // A day above 12 was no month, so that these dates were read as they were written.
  return text && day && days.every((one) => one.slice(8) <= '12') ? { day, text } : undefined;
}

/** "YYYY-MM-DD" from a date cell or from a text in the order of `format`, such as "MM/dd/yyyy"; with dots the day comes first. */
export function dayOfCell(cell: string, format: string, today: string): string | undefined {
  const parts = /^(\d{1,4})([-/.])(\d\d?)[-/.](\d{1,4})(?:$|[T ])/.exec(plainDigits(cell))?.slice(1);
  if (!parts) return undefined;
  const [first, sign, second, third] = parts;
  const isYearFirst = first.length === 4;
  if (!isYearFirst && sign !== '.' && format.startsWith('y')) return undefined;
  const isMonthFirst = sign !== '.' && format.startsWith('M');
  const [year, month, date] = isYearFirst
    ? [first, second, third]
    : isMonthFirst
      ? [third, first, second]
      : [third, second, first];
  const century = Number(year) <= Number(today.slice(2, 4)) + 1 ? '20' : '19';
  const day = `${year.length === 2 ? century + year : year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}`;
  return day >= '1900' && dayText(new Date(`${day}T12:00`)) === day ? day : undefined;
}

/** The points of "kr." and "ج.م." come and go. */
const withoutPoints = (text: string): string => text.replace(/(?<=\p{L})\./gu, '');

/** An amount above 0 in whole cents, with a point or a comma before them and perhaps a currency's sign. */
export function amountOfCell(cell: string, currencySymbol: string): number | undefined {
  const symbol = withoutPoints(currencySymbol || '$');
  // At home, "CA$" and "A$" are written "$".
  const sign = symbol.replace(/^C?A(?=\$)/, '');
  // A sign or a blank in the middle, as in "12€50" or "5 10", joins no digits; a blank or an apostrophe before three of them does.
  const pieces = withoutPoints(plainDigits(cell)).split(symbol).join(sign).split(sign);
  const [number = '', ...more] = pieces.map((piece) => piece.trim()).filter(Boolean);
  if (more.length) return undefined;
  const text = /^\d{1,3}([\s'’]\d{3})+([.,]\d\d?)?$/.test(number) ? number.replace(/[\s'’]/g, '') : number;
  if (canBeTwoAmounts(text)) return undefined;
  const withPoint = /^(\d*|[1-9]\d{0,2}(,\d{3})+)(\.\d+)?$/.test(text);
  const withComma = /^(\d+|\d{1,3}(\.\d{3})+),\d\d?$/.test(text);
  if (!withPoint && !withComma) return undefined;
  const exact = Number(withPoint ? text.replaceAll(',', '') : text.replaceAll('.', '').replace(',', '.'));
  const amount = roundMoney(exact);
  return amount > 0 && amount <= LARGEST_AMOUNT && Math.abs(amount - exact) < 1e-6 ? amount : undefined;
}

/** "1.200" is a thousand times more in some countries than in others. */
export const canBeTwoAmounts = (cell: string): boolean => /^\D*\d{1,3}\.\d{3}\D*$/.test(plainDigits(cell));

export function envelopeOfCell(cell: string): number | undefined {
  const text = plainDigits(cell);
  return /^\d+$/.test(text) && Number(text) >= 1 && Number(text) <= LARGEST_ENVELOPE ? Number(text) : undefined;
}

/** A number cell loses a phone number's leading zero, and the country's code may be missing, so the last digits decide. */
export function phoneKey(number: string | null | undefined): string {
  // A narrow column saved as .csv leaves "5.71555E+09", which is nobody's number.
  return plainDigits(number ?? '')
    .replace(/^\d([.,]\d+)?E\+\d+$/i, '')
    .replace(/\D/g, '')
    .replace(/^0+/, '')
    .slice(-9);
}
