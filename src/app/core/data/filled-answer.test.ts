import { filledAnswer } from './filled-answer';

it.each([
  ['a list that is empty', { Model: { GroupsList: null, Name: null } }, { Model: { GroupsList: [], Name: null } }],
  ['a person without a list of groups', { MemberGroups: null }, { MemberGroups: null }],
  ['the id of a choice', [{ Key: '12', Value: 'Choir' }], [{ Key: 12, Value: 'Choir' }]],
  ['the id of a choice without its name', [{ Key: '12', Value: null }], [{ Key: 12, Value: null }]],
  ['a currency', [{ Key: 'USD', Value: 'Dollar' }], [{ Key: 'USD', Value: 'Dollar' }]],
  ['a number with a leading zero', [{ Key: '012', Value: 'Choir' }], [{ Key: '012', Value: 'Choir' }]],
  ['a column of a chart', [{ Key: '2026', Value: 7 }], [{ Key: '2026', Value: 7 }]],
  ['an answer without content', null, null],
])('reads %s', (_, sent, read) => {
  expect(filledAnswer(structuredClone(sent))).toEqual(read);
});
