import { pastedHtml } from './pasted-html';

it.each([
  ['<p>Bring a\r\n  towel</p>\r\n\r\n<p><b>and</b>\n<i>shoes</i></p>\n', '<p>Bring a towel</p><p><b>and</b> <i>shoes</i></p>'],
  ['<ul>\n <li>One</li>\n</ul> <time>noon</time>', '<ul><li>One</li></ul><time>noon</time>'],
  ['<pre>A\n  B</pre>', '<pre>A\n  B</pre>'],
  ['<span style="white-space: pre-wrap;">A\nB</span>', '<span style="white-space: pre-wrap;">A\nB</span>'],
])('a pasted text is free of the line breaks of its source, but not of those that were typed: %j', (html, expected) => {
  expect(pastedHtml(html)).toBe(expected);
});

it.each([
  ['<p style="text-indent:-18.0pt;mso-list:l0 level1 lfo1">1. Bread</p>', '<p style="mso-list:l0 level1 lfo1">1. Bread</p>'],
  ['<p style="margin-bottom:0cm;text-indent:-.25in">o Wine</p>', '<p style="margin-bottom:0cm;">o Wine</p>'],
  [
    '<p style="margin-left:72.0pt;text-indent:-18.0pt">o white</p>',
    '<p style="margin-left:72.0pt;text-indent:-18.0pt">o white</p>',
  ],
])('a list from Word keeps its bullets in sight, without the margin that stood in its style sheet: %j', (html, expected) => {
  expect(pastedHtml(html)).toBe(expected);
});
