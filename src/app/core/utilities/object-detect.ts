import { Regex } from '../constants/regex';

const LAST_CONTROL_CODE = 31;
const DIGIT_CODES = { first: 48, last: 57 };

/** Type tests, and tests of the key that a number field was sent. */
export class ObjectDetect {
  /** True for whatever the language turns into a number: a numeric text, but also a blank one, null, true and false. */
  isNumber(value: unknown): boolean {
    return typeof value === 'number' || !isNaN(Number(value));
  }

  isString(value: unknown): value is string {
    return typeof value === 'string';
  }

  isBoolean(value: unknown): value is boolean {
    return typeof value === 'boolean';
  }

  /** True for a text that reads as a date; a date itself is none. */
  isDate(value: unknown): value is string {
    return typeof value === 'string' && !isNaN(Date.parse(value));
  }

  isWindow(value: unknown): value is Window {
    return !this.isNil(value) && (value as Window).window === value;
  }

  isNumberKey(event: KeyboardEvent): boolean {
    const code = event.which || event.keyCode;
    return code <= LAST_CONTROL_CODE || (code >= DIGIT_CODES.first && code <= DIGIT_CODES.last);
  }

  isPhoneNumber(event: KeyboardEvent): boolean {
    return this.isNumberKey(event) || (event.key?.length === 1 && Regex.phoneNumberAllowedSpecialChars.includes(event.key));
  }

  isFunction(value: unknown): value is (...args: any[]) => any {
    return typeof value === 'function';
  }

  isObject(value: unknown): value is object | null {
    return typeof value === 'object';
  }

  isNil(value: unknown): value is null | undefined {
    return value === null || value === undefined;
  }

  isArray(value: unknown): value is any[] {
    return Array.isArray(value);
  }

  isBlankObject(value: unknown): boolean {
    return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === null;
  }

  isArrayLike(value: unknown): boolean {
    if (this.isNil(value) || this.isWindow(value)) return false;
    if (Array.isArray(value) || typeof value === 'string') return true;
    const { length, item } = value as { length?: unknown; item?: unknown };
    return (typeof length === 'number' && length > 0 && length - 1 in Object(value)) || typeof item === 'function';
  }
}
