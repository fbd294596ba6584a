import { leadToField } from './first-fault';

it('drops the second tap on a button that has led away, and no other', () => {
  const page = document.body;
  const field = page.appendChild(document.createElement('input'));
  field.scrollIntoView = () => {};
  const heard: string[] = [];
  for (const kind of ['pointerdown', 'mousedown', 'click']) page.addEventListener(kind, () => heard.push(kind));
  /** Phones don't count taps. */
  const tap = (clientX: number, kinds = ['pointerdown', 'mousedown', 'click'], detail = 1) => {
    heard.length = 0;
    for (const kind of kinds) page.dispatchEvent(new PointerEvent(kind, { bubbles: true, clientX, detail }));
    return heard.length;
  };
  const lead = () => {
    tap(100);
    leadToField(field);
  };

  lead();
  expect(tap(103)).toBe(0);
  expect(tap(300)).toBe(3);

  lead();
  field.dispatchEvent(new Event('input', { bubbles: true }));
  expect(tap(100)).toBe(3);

  // The strokes of a signature begin close together, and their presses go no further. Safari counts them.
  lead();
  for (const stroke of [1, 2, 3]) expect(tap(300, ['pointerdown'], stroke)).toBe(1);
});
