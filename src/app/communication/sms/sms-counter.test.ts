import { sentText, SmsCounter } from './sms-counter';

it.each([
  [0, '', 'GSM_7BIT', 0, 160, 0],
  [160, '', 'GSM_7BIT', 160, 160, 1],
  [161, '', 'GSM_7BIT', 161, 153, 2],
  [307, '', 'GSM_7BIT', 307, 153, 3],
  [159, '€', 'GSM_7BIT_EX', 161, 153, 2],
  [69, 'ç', 'UTF16', 70, 70, 1],
  [68, '€😀', 'UTF16', 71, 67, 2],
])('%i letters and "%s" are %s: %i / %i (%i)', (letters, rest, encoding, length, per_message, messages) => {
  expect(SmsCounter.count('a'.repeat(letters) + rest)).toMatchObject({ encoding, length, per_message, messages });
});

it('sends the marks that phones write by themselves as plain ones, unless the text needs the large alphabet anyway', () => {
  expect(sentText('Don\u2019t forget \u2026 \u201CFamily Day\u201D')).toBe('Don\'t forget ... "Family Day"');
  expect(sentText('Don\u2019t forget \u{1F600}')).toBe('Don\u2019t forget \u{1F600}');
});
