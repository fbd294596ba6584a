/*
 * Checks the constants that are more than plain text: the paths that helpers put together, and the
 * two patterns that recognize web addresses, including their speed on very long input.
 */
import { Constants } from './constants';

const { Actions, Regex } = Constants;

it('builds the paths that screens and requests name', () => {
  expect(Actions.Core.Member.getMemberDashboardUrl).toBe('/Core/Member/MemberDashboard');
  expect(Actions.Core.Member.transferMember).toBe('/Core/Member/transfer');
  expect(Actions.Core.Member.updateMemberPageUrl).toBe('/Member/Profile/Update');
  expect(Actions.Core.Contributions.onlineGivingSettingsUrl).toBe('/Core/Contributions/OnlineGiving/Settings');
  expect(Actions.Elections.resultFullUrl).toBe('elections/result');
});

it.each([
  ['https://grace.example/a', true],
  ['http://grace.example', true],
  ['https://grace.e', false],
  ['https://grace', false],
  ['https://grace.example/<b>', false],
  ['ftp://grace.example/a', false],
])('reads %s as a web address: %s', (text, expected) => {
  expect(Regex.urlRegex.test(text)).toBe(expected);
});

it('refuses a long text that is no web address at once', () => {
  const started = performance.now();
  // The "<" stands at the very end, after 400,000 letters and dots, so a pattern that backtracks
  // would try countless ways to split them before it gives up.
  expect(Regex.urlRegex.test(`https://${'a.'.repeat(200_000)}<`)).toBe(false);
  expect(Regex.notContainUrl.test(`${'-a'.repeat(200_000)} http://${'a'.repeat(40)}<`)).toBe(false);
  // Some milliseconds, and minutes for a pattern that runs away.
  expect(performance.now() - started).toBeLessThan(4000);
});

it('finds an address on any line of a text', () => {
  // The result is the reverse of a search: true means that no line holds an address.
  expect(Regex.notContainUrl.test('Welcome\nto our church')).toBe(true);
  expect(Regex.notContainUrl.test('Welcome\nhttps://grace.example')).toBe(false);
});
