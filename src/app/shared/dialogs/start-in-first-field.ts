import { afterEveryRender, Injector } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { speak } from '@app/core/heard/spoken';
import { lastPress } from '@app/core/layers/first-heard';
import { pageBlock } from '@app/core/utilities/page-block';

const FIELDS = ':is(input, textarea, mat-select):not(:disabled, [readonly], [aria-disabled="true"])';
/** Nothing is typed into these. */
const BUTTONS = '[type=checkbox], [type=radio], [type=file], [type=range], [role=switch]';
const CHOICES = 'input:is([type=radio]:checked, [type=checkbox]):enabled';
/** What chooses the rows of a list isn't what the dialog was opened for. */
const FILTERS = 'pn-search, pn-date-range, [action-menu-filter], [action-modal-filter]';

/**
 * A dialog that opens to be typed into has the cursor in its first field once its record is there, with what stands in it selected.
 * Where nothing is typed, the first choice has it. Until then the dialog itself has the focus: no key presses one of its buttons.
 */
export function startInFirstField(dialog: MatDialogRef<unknown>, injector: Injector): void {
  const opened = performance.now();
  let isNameless = false;
  const start = () => {
    const frame = document.getElementById(dialog.id);
    // Whoever is somewhere else already stays there.
    if (!frame || document.activeElement !== frame) return looks.destroy();
    // Where the title comes with the record, the dialog had no name as it opened.
    const name = frame.querySelector('h2')?.textContent?.trim();
    if (name && isNameless) speak(name);
    isNameless = !name;
    const field = pageBlock.isShown ? null : firstField(frame);
    if (!field) return;
    looks.destroy();
    // A phone's keyboard would cover half of a record, and what somebody is typing already would replace a part of it.
    const isFilled = 'value' in field && !!field.value;
    if (isFilled && (lastPress() > opened || matchMedia('(pointer: coarse)').matches)) return;
    field.focus({ preventScroll: true });
    if (field instanceof HTMLInputElement) field.select();
    // Who types there takes a question for a form, and the next blank or Enter would answer it.
    const leaveButton = ({ key }: KeyboardEvent) => /^[\p{L}\p{N}]$/u.test(key) && frame.focus();
    if (field instanceof HTMLButtonElement) field.addEventListener('keydown', leaveButton);
  };
  // Right after it was drawn, a form still writes its first values into the fields.
  const looks = afterEveryRender({ read: () => setTimeout(start) }, { injector });
}

function firstField(frame: HTMLElement): HTMLElement | null | undefined {
  const first = (selector: string) =>
    [...frame.querySelectorAll<HTMLElement>(selector)].find((field) => !field.closest(FILTERS) && isInSight(field));
  return frame.querySelector<HTMLElement>('[cdkFocusInitial]') ?? first(`${FIELDS}:not(${BUTTONS})`) ?? first(CHOICES);
}

function isInSight(field: HTMLElement): boolean {
  const { top, bottom, height } = field.getBoundingClientRect();
  return height > 0 && top >= 0 && bottom <= innerHeight;
}
