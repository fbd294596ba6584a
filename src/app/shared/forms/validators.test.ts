import { FormControl, ValidatorFn } from '@angular/forms';
import { Validators } from './validators';

const errors = (rules: ValidatorFn | ValidatorFn[], value: unknown) =>
  Object.keys(new FormControl(value, rules).errors ?? {}).join();

const CASES: Record<string, [value: string, errors: string, rules: ValidatorFn | ValidatorFn[]][]> = {
  required: [
    ['   ', 'pattern', Validators.requiredValidators],
    ['', 'required', Validators.requiredValidators],
    ['مينا', '', Validators.requiredArabicField],
    ['Mina', 'pattern', Validators.requiredArabicField],
  ],
  phone: [
    ['+20 (10) 1234-5678', '', Validators.phoneValidators],
    ['', '', Validators.phoneValidators],
    ['1234567', 'minlength', Validators.mobileValidators],
    ['12345678a', 'pattern', Validators.phoneValidators],
    ['+() - ()+', 'pattern', Validators.phoneValidators],
    ['01012345678', '', Validators.egyptMobileValidators],
    ['+20 (0)101 234-5678', '', Validators.egyptMobileValidators],
    ['01312345678', 'pattern', Validators.egyptMobileValidators],
    ['0101abcdefg', 'pattern', Validators.egyptMobileValidators],
    ['0101234567', 'minlength', Validators.egyptMobileValidators],
    ['29001011234567', '', Validators.ssnValidators],
    ['2900101123456', 'minlength', Validators.ssnValidators],
  ],
  'password and name': [
    ['Abcdefg1', 'pattern', Validators.getPasswordValidators(true)],
    ['Abcdefg 1', '', Validators.getPasswordValidators(true)],
    ['', 'required', Validators.getPasswordValidators(true)],
    ['', '', Validators.getPasswordValidators(false, false)],
    ['anna.maria', '', Validators.userNameRequiredValidator],
    ['anna..maria', 'pattern', Validators.userNameRequiredValidator],
    ['annam', 'minlength', Validators.userNameRequiredValidator],
  ],
  address: [
    ['anna@grace.example', '', Validators.emailRequiredValidator],
    ['anna@grace', 'pattern', Validators.emailRequiredValidator],
    ['https://grace.example/give', '', Validators.urlPattern],
    ['grace.example', 'pattern', Validators.urlPattern],
    ['Dear Anna,\nwelcome', '', Validators.notContainUrl],
    ['Dear Anna,\nsee https://grace.example', 'pattern', Validators.notContainUrl],
  ],
  size: [
    ['مرحبًا', 'maxContentSize', Validators.maxContentSize(10)],
    ['0123456789', '', Validators.maxContentSize(10)],
    ['0123456789', '', Validators.maxContentSize(0)],
  ],
};

describe.each(Object.entries(CASES))('%s', (_, cases) => {
  it.each(cases)('"%s" gives "%s"', (value, expected, rules) => expect(errors(rules, value)).toBe(expected));
});

it('gives a list that a caller may add to', () => {
  Validators.phoneValidators.push(...Validators.requiredValidators);
  expect(Validators.phoneValidators).toHaveLength(2);
});
