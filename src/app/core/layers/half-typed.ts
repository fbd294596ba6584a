import { hearFirst } from './first-heard';

/** A number is replaced then, see `TypeOverDirective`. */
const FIELDS = 'input:not([inputmode=decimal]), textarea';
/** What lies around the letters of a field. */
const EDGE = '.mat-mdc-text-field-wrapper, .mat-mdc-form-field-flex, .mat-mdc-form-field-infix';

/**
 * In the midst of typing, people look the rest up in another window. Browsers tell the field that it is left, and it would make
 * "8" 8 AM before " PM" follows. So it hears that only once it is left indeed.
 */
export function keepHalfTyped(): void {
  /** Something was typed here that the field hasn't been told of yet. */
  let field: EventTarget | null = null;
  /** The browser has told of it while another window had the focus, and won't tell again. */
  let isOwed = false;

  const finish = (): void => {
    const changed = isOwed && field;
    field = null;
    isOwed = false;
    if (changed) changed.dispatchEvent(new Event('change', { bubbles: true }));
  };
  /** The program has gone on from there while another window had the focus, and no browser tells the field. */
  const tell = () => document.activeElement !== field && field?.dispatchEvent(new Event('blur'));
  // In Firefox, the press that leads back to a busy page comes before the focus does, and may be on "Save".
  hearFirst(window, ['mouseup'], tell);
  hearFirst(window, ['input'], ({ target, inputType }: InputEvent) => {
    // A chosen file has no such type.
    if (inputType && (target as Element).matches(FIELDS)) field = target;
  });
  // Half of a box is its edge. A press there would leave the field for a moment.
  hearFirst(window, ['mousedown'], (press: MouseEvent) => {
    const place = press.target as Element;
    if (place.matches(EDGE) && place.contains(document.activeElement)) press.preventDefault();
  });
  hearFirst(window, ['keydown'], ({ key }: KeyboardEvent) => key === 'Enter' && finish());
  hearFirst(window, ['change', 'blur', 'focusout', 'focus'], (event: Event) => {
    const isLeft = document.activeElement !== field;
    const isChanged = event.type === 'change';
    if (event.target !== field) tell();
    else if (isLeft || (isChanged && document.hasFocus())) {
      isOwed &&= !isChanged;
      finish();
    } else {
      isOwed = true;
      event.stopImmediatePropagation();
    }
  });
}
