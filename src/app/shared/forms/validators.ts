import { AbstractControl, FormControl, ValidatorFn, Validators as Standard } from '@angular/forms';
import { SHORTEST_PHONE } from '@app/core/constants/limits';
import { Regex } from '@app/core/constants/regex';

const { pattern, minLength, maxLength, required } = Standard;

const PASSWORD_LENGTH = 8;
const EGYPT_MOBILE_LENGTH = 11;
const USER_NAME_LENGTH = 6;

/** Every digit counts here, while the shared pattern looks at a number's beginning only. */
const egyptMobileNumber = new RegExp(`${Regex.egyptMobileNumberRegex.source}$`);
/** An Egyptian mobile number in its eleven digits: people write it with blanks or hyphens, or with the country's code. */
export const egyptMobileDigits = (mobile: string) => mobile.replace(/[\s()-]/g, '').replace(/^(\+|00)200?/, '0');
const onItsDigits =
  (rule: ValidatorFn): ValidatorFn =>
  ({ value }: AbstractControl<string | null>) =>
    rule(new FormControl(value && egyptMobileDigits(value)));

/** The rules that the same kind of field has on every screen. Each list is made anew, so a caller may add to it. */
export class Validators {
  static readonly ssnLength = 14;

  static readonly arabicPattern = pattern(Regex.arabicCharRegex);
  static readonly emailValidator = pattern(Regex.emailRegex);
  static readonly urlPattern = pattern(Regex.urlRegex);

  static get requiredValidators(): ValidatorFn[] {
    return [required, pattern(Regex.nonWhiteSpace)];
  }

  static get requiredArabicField(): ValidatorFn[] {
    return [...Validators.requiredValidators, Validators.arabicPattern];
  }

  static get phoneValidators(): ValidatorFn[] {
    return [pattern(Regex.phoneNumberRegex), minLength(SHORTEST_PHONE)];
  }

  static get mobileValidators(): ValidatorFn[] {
    return Validators.phoneValidators;
  }

  static get egyptMobileValidators(): ValidatorFn[] {
    return [pattern(egyptMobileNumber), minLength(EGYPT_MOBILE_LENGTH), maxLength(EGYPT_MOBILE_LENGTH)].map(onItsDigits);
  }

  static get ssnValidators(): ValidatorFn[] {
    return [pattern(Regex.numbersRegex), minLength(Validators.ssnLength), maxLength(Validators.ssnLength)];
  }

  static get emailRequiredValidator(): ValidatorFn[] {
    return [required, Validators.emailValidator];
  }

  static get simplePasswordValidators(): ValidatorFn[] {
    return [minLength(PASSWORD_LENGTH)];
  }

  static get complexPasswordValidators(): ValidatorFn[] {
    return [
      minLength(PASSWORD_LENGTH),
      pattern(Regex.minOneUpperCharacterRegex),
      pattern(Regex.minOneSpecialCharacterRegex),
      pattern(Regex.minOneLowerCharacterRegex),
      pattern(Regex.minOneDigitCharacterRegex),
    ];
  }

  static get userNameRequiredValidator(): ValidatorFn[] {
    return [required, minLength(USER_NAME_LENGTH), pattern(Regex.userNameRegex)];
  }

  static get notContainUrl(): ValidatorFn[] {
    return [pattern(Regex.notContainUrl)];
  }

  static getPasswordValidators(complex: boolean, isRequired = true): ValidatorFn[] {
    const rules = complex ? Validators.complexPasswordValidators : Validators.simplePasswordValidators;
    return isRequired ? [...rules, required] : rules;
  }

  /** `size` is in bytes as the text travels; 0 sets no limit. */
  static maxContentSize(size: number | null | undefined): ValidatorFn {
    return ({ value }: AbstractControl<string | null>) =>
      value && size && new TextEncoder().encode(value).length > size ? { maxContentSize: true } : null;
  }
}
