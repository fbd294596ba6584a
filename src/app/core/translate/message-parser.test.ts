import { escapeValues } from './escape-values';
import { MessageParser } from './message-parser';

describe('texts', () => {
  const parser = new MessageParser();

  it.each([
    ['en', '{count, plural, =0{No people} one{# person} other{# people}}', { count: 1 }, '1 person'],
    ['en', '{count, plural, =0{No people} one{# person} other{# people}}', { count: 0 }, 'No people'],
    ['ar', 'تبرّع بمبلغ {amount}', { amount: '$25.00' }, 'تبرّع بمبلغ \u200E$25.00'],
    ['ar', '{count, plural, two{شخصان} few{# أشخاص} other{# شخص}}', { count: 2 }, 'شخصان'],
    ['ar', '{count, plural, two{شخصان} few{# أشخاص} other{# شخص}}', { count: 5 }, '5 أشخاص'],
    ['en', '{isChurch, select, true{Church} other{Ministry}}', { isChurch: true }, 'Church'],
    [
      'en',
      '{count, plural, other{# {isDone, select, true{done by {name}} other{open}}}}',
      { count: 1234, isDone: true, name: '{x} #1' },
      '1,234 done by {x} #1',
    ],
    ['en', 'Hello {name}, 100% <b>welcome</b>', {}, 'Hello , 100% <b>welcome</b>'],
    ['en', "Don't {what}", { what: 'panic' }, "Don't panic"],
    ['en', 'No values at all', undefined, 'No values at all'],
  ])('%s: "%s" with %j says "%s"', (lang, text, values, expected) => {
    expect(parser.interpolate(text, values, { lang })).toBe(expected);
  });

  it('keeps what a person typed from becoming markup in a text shown as HTML', () => {
    const values = escapeValues({ name: '<img src=x onerror="steal()">', count: 2 });
    expect(parser.interpolate('<b>{name}</b> {count}', values)).toBe('<b>&lt;img src=x onerror=&quot;steal()&quot;&gt;</b> 2');
  });
});
