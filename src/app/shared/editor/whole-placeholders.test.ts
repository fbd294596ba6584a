import { wholePlaceholders } from './whole-placeholders';

it.each([
  ['Dear [<strong>FIRST_NAME</strong>],', 'Dear <strong>[FIRST_NAME]</strong>,'],
  ['<em>[Amount</em>]', '<em>[Amount]</em>'],
  ['[<a href="https://parish.org"><u>F</u>UNDS</a>]', '<a href="https://parish.org"><u>[FUNDS]</u></a>'],
  ['Dear [<b><font color="red">FIRST_NAME</font></b>],', 'Dear <b><font color="red">[FIRST_NAME]</font></b>,'],
  ['[see <strong>page</strong> 2]', '[see <strong>page</strong> 2]'],
  ['[NAME] [<br>]', '[NAME] [<br>]'],
  ['<img title="[</a">A<a href="onerror=x y=">]</a>', '<img title="[</a">A<a href="onerror=x y=">]</a>'],
])('%s becomes %s', (written, whole) => {
  expect(wholePlaceholders(written)).toBe(whole);
});
