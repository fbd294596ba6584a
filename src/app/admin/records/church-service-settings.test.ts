import { isWebAddressValid } from './church-service-settings';

it.each([
  ['', '', true],
  ['', 'grace', false],
  ['ChurchApp', '', false],
  ['grace-2', '', true],
  ['grace-', '', true],
  ['2grace', '', false],
  ['our_church', '', false],
])('the web address "%s" in place of "%s" is valid: %s', (typed, loaded, isValid) => {
  expect(isWebAddressValid(typed, loaded)).toBe(isValid);
});
