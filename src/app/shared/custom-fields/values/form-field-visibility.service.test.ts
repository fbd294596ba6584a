import { ControlType } from '@app/core/enums/enums';
import type { FieldConfig } from '../field-config';
import { FormFieldVisibilityService } from './form-field-visibility.service';

const visibility = new FormFieldVisibilityService();
const showIf = (field: number | string, option: number | string, more: object = {}) =>
  JSON.stringify({
    conditions: [
      { field, option },
      { field: 99, option: 1 },
    ],
    ...more,
  });
const field = (id: number, value: unknown, ExtraOptions: string | null = null, type = ControlType.TextField): FieldConfig => ({
  id,
  value,
  ExtraOptions,
  ControlType: type,
});

it.each([
  ['no condition', field(12, ''), null, false],
  ['a broken condition', field(12, ''), '{conditions', false],
  ['a condition on a field that is gone', field(7, 'x'), showIf(12, 0), false],
  ['any answer, none given', field(12, ''), showIf(12, 0), true],
  ['any answer, a zero given', field(12, 0), showIf('12', 0), false],
  ['any answer, every tick taken away again', field(12, []), showIf(12, 0), true],
  ['any answer, half a name given', field(12, { firstName: 'Mina' }, null, ControlType.Name), showIf(12, 0), true],
  ['an option, ticked among others', field(12, [3, 5]), showIf(12, 5), false],
  ['an option, others ticked', field(12, [3]), showIf(12, 5), true],
  ['an option, chosen as a text', field(12, '5'), showIf(12, 5), false],
])('with %s', (_, controlling, condition, isHidden) => {
  const shown = field(1, null, condition);
  expect(visibility.isFieldHidden(shown, [controlling, shown])).toBe(isHidden);
});

it('hides what hangs on a hidden field, though that field still holds its old answer', () => {
  const first = field(3, '');
  const second = field(2, 'old answer', showIf(3, 0));
  const third = field(1, null, showIf(2, 0));
  expect(visibility.isFieldHidden(third, [first, second, third])).toBe(true);
  first.value = 'yes';
  expect(visibility.isFieldHidden(third, [first, second, third])).toBe(false);
});

it('comes to an end where conditions go in a circle', () => {
  const one = field(1, 'a', showIf(2, 0));
  const other = field(2, 'b', showIf(1, 0));
  expect(visibility.isFieldHidden(one, [one, other])).toBe(false);
});

it('minds the hidden flag only where a form asks for it', () => {
  const marked = field(1, null, JSON.stringify({ hidden: true }));
  expect([visibility.isFieldHidden(marked, [marked]), visibility.isFieldHidden(marked, [marked], true)]).toEqual([false, true]);
});
