import { SmsCounter } from './sms-counter';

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
