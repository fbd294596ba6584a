/*
 * Checks three helpers that forms rely on: the test for presence, the deep copy, and the control
 * base class that passes a person's changes on to its listeners.
 */
import { KeyValue } from '../data/key-value';
import { BaseValueAccessor } from './base-value-accessor';
import { isExistsAndInitialized, objectDeepCopy } from './values';

describe('values', () => {
  it.each([
    ['', false],
    [null, false],
    [undefined, false],
    [0, false],
    [[], true],
    [{}, true],
    ['0', true],
    [new Date(0), true],
  ])('tells whether %j is present: %s', (value, present) => {
    expect(isExistsAndInitialized(value)).toBe(present);
  });

  it('copies dates, lists and options, so that changing the copy leaves the source alone', () => {
    const source = { day: new Date(2024, 0, 1), list: [1], option: new KeyValue(1, 'Choir') };
    const copy = objectDeepCopy(source);
    copy.day.setDate(9);
    copy.list.push(2);
    copy.option.Value = 'Youth';
    // `toEqual` doesn't compare classes, so a bare record matches the `KeyValue` in the source;
    // the copy's option is itself a bare record.
    expect(source).toEqual({ day: new Date(2024, 0, 1), list: [1], option: { Key: 1, Value: 'Choir' } });
    expect(copy.day).toBeInstanceOf(Date);
  });

  it('tells all listeners of a control about a value that a person set, and none when the form writes', () => {
    const heard: string[] = [];
    const accessor = new BaseValueAccessor<number>();
    accessor.registerOnChange((value) => heard.push(`first ${value}`));
    accessor.registerOnChange((value) => heard.push(`second ${value}`));
    // Had this write reached the listeners, `heard` would begin with "first 1"; only the
    // assignment of 2 may show up, in the order of registration.
    accessor.writeValue(1);
    accessor.value = 2;
    expect(heard).toEqual(['first 2', 'second 2']);
  });
});
