import { pastedHtml } from './pasted-html';

it.each([
  ['<p>Bring a\r\n  towel</p>\r\n\r\n<p><b>and</b>\n<i>shoes</i></p>\n', '<p>Bring a towel</p><p><b>and</b> <i>shoes</i></p>'],
  ['<ul>\n <li>One</li>\n</ul> <time>noon</time>', '<ul><li>One</li></ul><time>noon</time>'],
  ['<pre>A\n  B</pre>', '<pre>A\n  B</pre>'],
  ['<span style="white-space: pre-wrap;">A\nB</span>', '<span style="white-space: pre-wrap;">A\nB</span>'],
])('a pasted text is free of the line breaks of its source, but not of those that were typed: %j', (html, expected) => {
  expect(pastedHtml(html)).toBe(expected);
});
