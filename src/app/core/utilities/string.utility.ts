import { Regex } from '../constants/regex';
import { cleanPhoneNumber } from './number.utility';

export class StringUtility {
  /**
   * Whether a typed text is part of a phone number, however either is written.
   * The zero before a local number may be missing on the other side, where a country code stands.
   */
  isMobileNumberContainsText(mobile: string | null | undefined, text: string | null | undefined): boolean {
    const typed = cleanPhoneNumber(text).replace(/\s/g, '');
    if (!mobile || !Regex.numbersRegex.test(typed)) return false;
    const number = cleanPhoneNumber(mobile);
    return number.includes(typed) || (typed.length > 1 && number.includes(typed.replace(/^0/, '')));
  }

  /** Trims the texts of a filter record, in place, before it is sent. */
  cleanObjectStringProperties(record: object): void {
    const members = record as Record<string, unknown>;
    for (const [name, value] of Object.entries(members)) {
      if (typeof value === 'string') members[name] = value.trim();
    }
  }
}
