import { withDirection } from './with-direction';

it.each([
  ['<p class="a">[FIRST_NAME]، <b>أهلا</b> John</p>', '<p class="a" dir="rtl">[FIRST_NAME]، <b>أهلا</b> John</p>'],
  ['<p>&nbsp;1. مرحبا</p><p>Dear مريم</p>', '<p dir="rtl">&nbsp;1. مرحبا</p><p>Dear مريم</p>'],
  ['<ul><li>خبز</li></ul>', '<ul dir="rtl"><li>خبز</li></ul>'],
])('%s goes out as %s', (html, sent) => expect(withDirection(html)).toBe(sent));
