import { hearFirst } from '../layers/first-heard';

/** Letters that are typed here have a meaning already. */
const HEARS_LETTERS = 'input, textarea, select, [contenteditable], [role=combobox], [role=listbox], [role=menu]';

/** They only change what the next key writes. */
const PART_OF_LETTER = ['Shift', 'AltGraph', 'CapsLock', 'Dead'];

let letters = '';
let isLetterLast = false;
let isFurther = false;

function forget(): void {
  letters = '';
  isLetterLast = isFurther = false;
}

/** What is typed on nothing since the last press is meant for the field that is on its way. */
export function hearEarlyLetters(): void {
  hearFirst('early letters', ['mousedown'], forget);
  hearFirst('early letters', ['keydown'], (event: KeyboardEvent) => {
    const { key, target, ctrlKey, metaKey, isComposing } = event;
    if (PART_OF_LETTER.includes(key)) return;
    if (ctrlKey || metaKey || isComposing || !key || (target as Element).closest?.(HEARS_LETTERS)) return forget();
    if (key === 'Backspace') letters = letters.slice(0, -1);
    // A blank presses the button that has the focus, but not between words: that may be the one that closes the dialog.
    else if (key.length === 1 && (isLetterLast || key !== ' ')) {
      if (key === ' ') event.preventDefault();
      if (!isFurther) letters += key;
      isLetterLast = true;
    } else if (isLetterLast) {
      letters = '';
      isLetterLast = false;
      isFurther = true;
    } else if (key !== 'Tab') forget();
  });
}

/** None is left after that. */
export function takeEarlyLetters(): string {
  const taken = letters;
  forget();
  return taken;
}

export const hasEarlyLetters = () => !!letters;

/** Somebody has typed on for the fields after the first one: with the cursor there now, the rest would come into the wrong one. */
export const isTypedFurther = () => isFurther;

/** As if typed there: the field hears it, and it can be undone. */
export function typeInto(field: HTMLElement, text: string): void {
  field.focus({ preventScroll: true });
  if (text) document.execCommand('insertText', false, text);
}
