import { hearFirst } from './first-heard';

/** What lies around the letters of a box. */
const EDGE = '.mat-mdc-text-field-wrapper, .mat-mdc-form-field-flex, .mat-mdc-form-field-infix';

/**
 * Half of a box is its edge. A press there would leave the box for a moment, and what is half typed would count: it is taken for one
 * on the text. An amount is to be replaced by what is typed after such a press, unless the press leads back from another window.
 */
export function stayAtEdges(): void {
  hearFirst(window, ['mousedown'], (press: MouseEvent) => {
    const place = press.target as Element;
    const box = document.activeElement as HTMLInputElement;
    if (!place.matches(EDGE) || !place.contains(box) || !box.matches('input')) return;
    // Safari gives the page the focus only after the press; elsewhere an amount is selected by then.
    const isAmountTyped = box.inputMode === 'decimal' && box.selectionStart === box.selectionEnd && document.hasFocus();
    if (isAmountTyped) return;
    press.preventDefault();
    // Shows a phone's keyboard that was put away, and a list that was closed.
    box.focus();
    box.click();
  });
}
