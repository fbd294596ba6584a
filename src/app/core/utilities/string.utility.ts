import { SHORTEST_PHONE } from '../constants/limits';
import { Regex } from '../constants/regex';
import { cleanPhoneNumber } from './number.utility';

export class StringUtility {
  /**
   * Whether a typed text is part of a phone number, however either is written.
   * The zero before a local number may be missing on the other side, where a country code stands. A number that is copied from a
   * phone's list of calls has that code, longer hyphens and invisible marks.
   */
  isMobileNumberContainsText(mobile: string | null | undefined, text: string | null | undefined): boolean {
    const typed = cleanPhoneNumber(text).replace(/[\s\p{Pd}\p{Cf}]/gu, '');
    if (!mobile || !Regex.numbersRegex.test(typed)) return false;
    const number = cleanPhoneNumber(mobile);
    const isWhole = number.length >= SHORTEST_PHONE && typed.endsWith(number.replace(/^0/, ''));
    return isWhole || number.includes(typed) || (typed.length > 1 && number.includes(typed.replace(/^0/, '')));
  }

  /** Trims the texts of a filter record, in place, before it is sent. */
  cleanObjectStringProperties(record: object): void {
    const members = record as Record<string, unknown>;
    for (const [name, value] of Object.entries(members)) {
      if (typeof value === 'string') members[name] = value.trim();
    }
  }
}
