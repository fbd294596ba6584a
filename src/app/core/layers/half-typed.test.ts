import { keepHalfTyped } from './half-typed';

it('tells a field of what was typed before a look at another window once it is left indeed', () => {
  keepHalfTyped();
  const box = document.body.appendChild(document.createElement('input'));
  const heard: string[] = [];
  const tell = (...kinds: string[]) => kinds.forEach((kind) => box.dispatchEvent(new Event(kind, { bubbles: true })));
  box.focus();
  ['focus', 'change', 'blur'].forEach((kind) => box.addEventListener(kind, () => heard.push(kind)));
  box.dispatchEvent(new InputEvent('input', { inputType: 'insertText', bubbles: true }));
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  tell('change', 'blur');
  focus.mockReturnValue(true);
  tell('focus');
  expect(heard).toEqual([]);
  box.blur();
  expect(heard).toEqual(['change', 'blur']);

  // The program goes on to another field meanwhile, or the press that leads back comes before the focus, and browsers tell nobody.
  for (const kind of ['focus', 'mouseup']) {
    box.focus();
    heard.length = 0;
    box.dispatchEvent(new InputEvent('input', { inputType: 'insertText', bubbles: true }));
    focus.mockReturnValue(false);
    tell('change', 'blur');
    const active = vi.spyOn(document, 'activeElement', 'get').mockReturnValue(document.body);
    focus.mockReturnValue(kind === 'focus');
    window.dispatchEvent(new Event(kind));
    active.mockRestore();
    expect(heard).toEqual(['change', 'blur']);
  }
});
