import { hearFirst } from './first-heard';

/** A date or a time is written anew when its field is left. A number is replaced then, see `TypeOverDirective`. */
const FIELDS = 'pn-datepicker input, pn-timepicker input';
/** What lies around the letters of a field. */
const EDGE = '.mat-mdc-text-field-wrapper, .mat-mdc-form-field-flex, .mat-mdc-form-field-infix';

/**
 * In the midst of typing, people look the rest up in another window. Browsers tell the field that it is left, and it makes
 * "8" 8 AM. That counts, whatever follows; but whoever comes back finds what they typed, and goes on with " PM".
 */
export function keepHalfTyped(): void {
  /** The field in which the cursor stayed, what was typed there, and what the program has made of it. */
  let left: { field: HTMLInputElement; typed: string; cursor: [number | null, number | null]; made?: string } | null = null;
  /** Holds what was typed again, and nobody has been told of that. */
  let restored: HTMLInputElement | null = null;

  hearFirst(window, ['change', 'blur'], ({ type, target }: Event) => {
    const isHere = target === document.activeElement && !document.hasFocus();
    if (isHere && (target as Element).matches(FIELDS)) {
      const field = target as HTMLInputElement;
      const now = (left ??= { field, typed: field.value, cursor: [field.selectionStart, field.selectionEnd] });
      setTimeout(() => (now.made = field.value));
    } else if (target === restored) {
      restored = null;
      if (type === 'blur') target!.dispatchEvent(new Event('change', { bubbles: true }));
    }
  });
  hearFirst(window, ['focus'], ({ target }: Event) => {
    if (!left || !(target instanceof Element)) return;
    const { field, typed, cursor, made } = left;
    left = null;
    // Otherwise the program has gone on meanwhile.
    if (target !== field || field.value !== made || typed === made) return;
    restored = field;
    field.value = typed;
    field.setSelectionRange(...cursor);
    field.dispatchEvent(new Event('input', { bubbles: true }));
  });
  // Half of a box is its edge. The press that leads back there would leave the field for a moment.
  hearFirst(window, ['mousedown'], (press: MouseEvent) => {
    const place = press.target as Element;
    const box = document.activeElement as HTMLInputElement;
    if (!place.matches(EDGE) || !place.contains(box)) return;
    // Safari gives the page the focus only after the press; elsewhere an amount is selected by then.
    const isAmountSelected = box.inputMode === 'decimal' && box.selectionStart !== box.selectionEnd;
    if (box === restored || isAmountSelected || !document.hasFocus()) press.preventDefault();
  });
}
