import { keepHalfTyped } from './half-typed';

keepHalfTyped();

it('gives back what was typed before a look at another window, unless the program has gone on meanwhile', async () => {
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

it('keeps an amount that somebody comes back to by a press at the edge of its box', () => {
  document.body.innerHTML = '<p class="mat-mdc-form-field-infix"><input value="45" /></p>';
  const [edge, box] = [document.querySelector('p')!, document.querySelector('input')!];
  const keeps = () => !edge.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  box.inputMode = 'decimal';
  box.focus();
  box.select();
  expect(keeps()).toBe(true);
  // Without a look elsewhere, what is typed after such a press replaces the amount.
  box.setSelectionRange(2, 2);
  expect(keeps()).toBe(false);
  // Safari gives the page the focus only after the press.
  focus.mockReturnValue(false);
  expect(keeps()).toBe(true);
});
