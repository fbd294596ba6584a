import { wholeAddress } from './whole-address';

it.each([
  ['www.parish.org', 'https://www.parish.org'],
  [' parish.org/feast?day=1 ', 'https://parish.org/feast?day=1'],
  ['office@parish.org', 'mailto:office@parish.org'],
  ['http://parish.org', 'http://parish.org'],
  ['mailto:office@parish.org', 'mailto:office@parish.org'],
  ['tel:+15715550100', 'tel:+15715550100'],
  ['/public/articles/1', '/public/articles/1'],
  ['#feast', '#feast'],
  ['[FORM_LINK]', '[FORM_LINK]'],
])('%s leads to %s', (typed, address) => {
  expect(wholeAddress(typed)).toBe(address);
});
