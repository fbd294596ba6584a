import { Constants } from '@app/core/constants/constants';
import { InvalidForm } from '../framework/answer';
import { Text } from '../framework/text';

const { minOneDigitCharacterRegex, minOneLowerCharacterRegex, minOneSpecialCharacterRegex, minOneUpperCharacterRegex } =
  Constants.Regex;

const SHORTEST = 8;
const KINDS = [minOneUpperCharacterRegex, minOneLowerCharacterRegex, minOneDigitCharacterRegex, minOneSpecialCharacterRegex];

const TOO_SHORT: Text = {
  en: 'Password must be at least 8 characters long.',
  ar: 'يجب ألا تقل كلمة المرور عن 8 أحرف.',
};
const TOO_SIMPLE: Text = {
  en: 'The password needs an upper-case letter, a lower-case letter, a digit and a special character.',
  ar: 'يجب أن تحتوي كلمة المرور على حرف كبير وحرف صغير ورقم وعلامة خاصة.',
};

/** Refuses a password that the church does not accept. */
export function checkPassword(password: string, isComplexityRequired: boolean): void {
  if (password.length < SHORTEST) throw new InvalidForm([TOO_SHORT]);
  if (isComplexityRequired && !KINDS.every((kind) => kind.test(password))) throw new InvalidForm([TOO_SIMPLE]);
}
