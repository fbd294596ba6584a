import { expect, test } from 'vitest';
import { joinAddress } from './join-address';

test.each([
  [['https://grace.example/', '/Giving/', 7], 'https://grace.example/Giving/7'],
  [['https://grace.example', 'forms/a1?next=//x'], 'https://grace.example/forms/a1?next=//x'],
  [['/', '/Core/Report', 'Index/'], '/Core/Report/Index/'],
  [['', null, 'ChangePassword'], 'ChangePassword'],
])('%j is joined to %s', (parts, address) => expect(joinAddress(...parts)).toBe(address));
