import { linkAddresses } from './link-addresses';

const link = (address: string) => `<a href="${address}" target="_blank">${address}</a>`;

it.each([
  ['no address', '<p>a &lt; b</p>', '<p>a &lt; b</p>'],
  ['an address at the end of an element', '<p>See https://a.org/x</p>', `<p>See ${link('https://a.org/x')}</p>`],
  ['an address at the end of a sentence', 'See HTTP://a.org/x.', `See ${link('HTTP://a.org/x')}.`],
  ['the same address twice', 'http://a.org http://a.org/b', `${link('http://a.org')} ${link('http://a.org/b')}`],
  [
    'an address in a link',
    '<a href="https://a.org">at <b>https://a.org</b></a>',
    '<a href="https://a.org">at <b>https://a.org</b></a>',
  ],
])('links %s', (_, html, expected) => {
  expect(linkAddresses(html)).toBe(expected);
});
