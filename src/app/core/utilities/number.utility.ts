export class NumberUtility {
  /** 1234567 as 1,234,567; nothing for 0. */
  numberWithCommas(number: number | string | null | undefined): string {
    if (!number) return '';
    const [whole, ...fraction] = String(number).split('.');
    return [whole.replace(/\B(?=(\d{3})+(?!\d))/g, ','), ...fraction].join('.');
  }

  /** A whole number from `min` to below `max`. */
  getRandomNumber(min: number, max: number): number {
    return Math.floor(Math.random() * (max - min)) + min;
  }
}

/** A phone number without the marks that people write between its digits. */
export function cleanPhoneNumber(text: string | null | undefined): string {
  return (text ?? '').replace(/[()*+,\-. ]/g, '');
}
