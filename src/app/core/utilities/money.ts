// Amounts travel as decimals (12.5) and are worked out in whole cents, since 0.1 + 0.2 is not 0.3 to a computer.
// The service uses this file too, so that what is shown, charged and stored is one amount.

/** An amount in the currency's main unit; a missing one counts as 0. */
export type Amount = number | null | undefined;

/** Half a cent goes away from zero: 1.005 is 101 cents. */
export function toCents(amount: Amount): number {
  // Fifteen digits drop the error of the binary fraction, by which 1.005 * 100 is 100.49999999999999.
  const cents = Math.round(Number((Math.abs(amount ?? 0) * 100).toPrecision(15)));
  return amount && amount < 0 && cents ? -cents : cents;
}

export function fromCents(cents: number): number {
  return cents / 100;
}

/** After a multiplication or a division, such as a fee or a price times the seats. */
export function roundMoney(amount: Amount): number {
  return fromCents(toCents(amount));
}

export function sumMoney(amounts: readonly Amount[]): number {
  return fromCents(amounts.reduce<number>((cents, amount) => cents + toCents(amount), 0));
}

export function subtractMoney(amount: Amount, less: Amount): number {
  return fromCents(toCents(amount) - toCents(less));
}
