import type { DeviceContact } from '@app/core/native/native-contact';
import { ContactChoice } from './contact-choice';

const entry = (displayName: string, numbers: Record<string, string> = {}, email = ''): DeviceContact => ({
  id: displayName,
  displayName,
  emails: email ? [{ value: email }] : [],
  phoneNumbers: Object.entries(numbers).map(([type, value]) => ({ type, value })),
  photos: [],
  birthday: null,
});

it.each<[Record<string, string>, unknown, unknown]>([
  [{ main: '1' }, '1', null],
  [{ main: '1', mobile: '2', other: '3', work: '4' }, '2', '4'],
  [{ pager: '1' }, null, null],
  [{}, undefined, undefined],
])('takes the numbers of %o by their kind', (numbers, mobile, telephone) => {
  const [{ Mobile, Telephone }] = new ContactChoice([entry('Ann', numbers)]).contacts;
  expect([Mobile, Telephone]).toEqual([mobile, telephone]);
});

const addressBook = () =>
  new ContactChoice([
    entry('Zoe', { mobile: '+1 571 555 0100' }),
    entry(''),
    entry('أحمد'),
    entry('Ann', {}, 'Choir@example.org'),
  ]);

it.each([
  ['', ['Ann', 'Zoe', 'أحمد']],
  [' ZO ', ['Zoe']],
  ['5550100', ['Zoe']],
  ['choir', ['Ann']],
  ['احمد', ['أحمد']],
])('searching "%s" shows %o', (text, names) => {
  const choice = addressBook();
  choice.search(text);
  expect(choice.filteredContacts.map(({ FullName }) => FullName)).toEqual(names);
});

it('selects the shown contacts although as many hidden ones are selected, and keeps those', () => {
  const choice = addressBook();
  for (const text of ['ann', 'zoe']) {
    choice.search(text);
    expect(choice.areAllShownSelected).toBe(false);
    choice.selectUnSelectAll();
  }
  expect(choice.selected).toHaveLength(2);
  choice.selectUnSelectAll();
  expect(choice.selected.map(({ FullName }) => FullName)).toEqual(['Ann']);
});
