import { keepHalfTyped } from './half-typed';

it('gives back what was typed before a look at another window, unless the program has gone on meanwhile', async () => {
  keepHalfTyped();
  const box = document.body.appendChild(document.createElement('pn-timepicker')).appendChild(document.createElement('input'));
  const told: string[] = [];
  const write = () => {
    told.push(box.value);
    box.value = '08:00 AM';
  };
  box.addEventListener('change', write);
  box.focus();
  const focus = vi.spyOn(document, 'hasFocus');
  const look = async (happens = () => {}) => {
    box.value = '8';
    focus.mockReturnValue(false);
    for (const kind of ['change', 'blur']) box.dispatchEvent(new Event(kind));
    await new Promise((done) => setTimeout(done));
    happens();
    focus.mockReturnValue(true);
    box.dispatchEvent(new Event('focus'));
    return box.value;
  };
  expect(await look()).toBe('8');
  // Whoever goes on elsewhere finds what is saved.
  box.blur();
  expect([box.value, told]).toEqual(['08:00 AM', ['8', '8']]);

  box.focus();
  expect(await look(() => (box.value = ''))).toBe('');
});
