import { Gender } from '@app/core/enums/enums';
import { Refusal } from './answer';
import * as is from './schema';

test.each<[string, is.Schema, unknown, unknown]>([
  ['an empty text', is.text(), null, ''],
  ['an id in a query', is.id, '12', 12],
  ['ids with commas', is.ids, '1,2', [1, 2]],
  ['a flag in a query', is.flag, 'False', false],
  ['a day with a time', is.day, '2026-02-28T23:30:00', '2026-02-28'],
  ['a moment without seconds', is.dateTime, '2026-02-28T23:30', '2026-02-28T23:30:00'],
  ['an amount', is.amount, '19.999', 20],
  ['a member in a query', is.oneOf(Gender), '2', Gender.Female],
  ['a record with more and less', is.record({ Id: is.id, On: is.day }), { Id: 1, Role: 'owner' }, { Id: 1, On: null }],
  ['a partial record', is.partial({ Id: is.id, On: is.day }), { On: '' }, { On: null }],
])('%s is read', (_, schema, sent, read) => expect(is.checked(schema, sent)).toStrictEqual(read));

test.each<[string, is.Schema, unknown]>([
  ['a long text', is.text(3), 'four'],
  ['a word for an id', is.id, 'abc'],
  ['a day that no calendar has', is.day, '2026-02-30'],
  ['an hour that no day has', is.dateTime, '2026-02-28T25:00'],
  ['an amount below zero', is.amount, -1],
  ['the name of a member', is.oneOf(Gender), 'Female'],
  ['a list for a record', is.record({ Id: is.id }), [1]],
])('%s is refused', (_, schema, sent) => expect(() => is.checked(schema, sent)).toThrow(Refusal));
