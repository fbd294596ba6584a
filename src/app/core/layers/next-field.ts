import { hearFirst } from './first-heard';

/**
 * A phone's "Next" leads to another field without a key, and an open list would stay over that field. Lists know Tab. The
 * search box of a long drop-down list isn't meant: the program itself takes the focus from it, and Tab would choose there.
 */
export function closeListsAtNext(): void {
  let isPressed = false;
  hearFirst(window, ['keydown', 'mousedown'], () => {
    isPressed = true;
    setTimeout(() => (isPressed = false));
  });
  hearFirst(window, ['blur'], ({ target, relatedTarget }: FocusEvent) => {
    const isNext = !isPressed && (relatedTarget as Element | null)?.matches('input, textarea');
    if (!isNext || !(target as Element).matches('[aria-autocomplete][aria-expanded=true]')) return;
    target!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', keyCode: 9, bubbles: true }));
  });
}
