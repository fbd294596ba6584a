import { of } from 'rxjs';
import { EntrySeries } from './entry-series';
import type { ScreenRequests } from './screen-requests';

test('an entry that was refused makes way for typed letters, and is back once they are deleted', async () => {
  document.body.innerHTML = '<form><input></form>';
  const [form, input] = [document.querySelector('form')!, document.querySelector('input')!];
  const type = (text: string) => {
    input.value = text;
    input.dispatchEvent(new Event('input', { bubbles: true }));
  };
  const requests = { save: (_: unknown, __: unknown, { notSaved }: { notSaved(): void }) => notSaved() };
  const series = new EntrySeries<string>(requests as unknown as ScreenRequests, {
    element: () => form,
    isBegun: () => !!input.value,
    show: (entry) => {
      input.value = entry ?? '';
      input.focus();
    },
  });
  type('Choir');
  series.send('Choir', of(), () => undefined);
  await Promise.resolve();
  expect(input.value).toBe('Choir');
  expect(document.activeElement).toBe(form);

  form.dispatchEvent(new KeyboardEvent('keydown', { key: 'x' }));
  expect(document.activeElement).toBe(input);
  type('x');
  expect(input.value).toBe('x');
  type('');
  expect(input.value).toBe('Choir');
});
