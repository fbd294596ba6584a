import { afterNextRender, Injector, NgZone } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { hasEarlyLetters, isTypedFurther, takeEarlyLetters, typeInto } from '@app/core/heard/early-letters';
import { focusOn } from '@app/core/heard/kept-focus';
import { lastPress } from '@app/core/layers/first-heard';
import { usedNow } from '@app/core/utilities/used-now';

const FIELDS = ':is(input, textarea, mat-select):not(:disabled, [readonly], [aria-disabled="true"])';
/** Nothing is typed into these. */
const BUTTONS = '[type=checkbox], [type=radio], [type=file], [type=range], [role=switch]';
/** What chooses the rows of a list isn't what the dialog was opened for. */
const FILTERS = 'pn-search, pn-date-range, [action-menu-filter], [action-modal-filter]';

/**
 * A dialog that opens to be typed into has the cursor in its first field as soon as its record is there, with what stands in it
 * selected. Where nothing is typed, the first choice has it, else the title: not the button that closes the dialog. Whoever has pressed a
 * button or another key than a letter by then is left alone; letters come into an empty field, and change no record that exists.
 */
export function startInFirstField(dialog: MatDialogRef<unknown>, injector: Injector): void {
  const start = () => injector.get(NgZone).runOutsideAngular(() => watch(dialog));
  afterNextRender(start, { injector });
}

function watch(dialog: MatDialogRef<unknown>): void {
  const frame = document.getElementById(dialog.id);
  if (!frame) return;
  const opened = performance.now();
  let isOpen = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  // Before the kit has moved the focus into the dialog it would take it out of the field again, which then counts as left empty.
  const start = () => {
    timer = undefined;
    // What is typed before the record has come would be mixed with it.
    if (document.body.ariaBusy) return;
    if (isTypedFurther() || (lastPress() > opened && !hasEarlyLetters())) return changes.disconnect();
    isOpen ||= frame.contains(document.activeElement);
    if (isOpen) place(frame);
  };
  // Right after it was drawn, a form still writes its first values into the fields, over what would stand there.
  const startSoon = () => (timer ??= setTimeout(start));
  const changes = new MutationObserver(startSoon);
  dialog.beforeClosed().subscribe(() => {
    clearTimeout(timer);
    changes.disconnect();
  });
  frame.addEventListener('focusin', startSoon, { once: true });
  changes.observe(frame, { subtree: true, childList: true, attributes: true });
  changes.observe(document.body, { attributeFilter: ['aria-busy'] });
  startSoon();
}

function place(frame: HTMLElement): void {
  // Two dialogs would take the focus from each other without end.
  if (!usedNow().contains(frame)) return;
  const active = document.activeElement;
  const isPlaced = active !== frame && frame.contains(active) && !active!.closest(`[dialog-back-btn], .bar, ${BUTTONS}`);
  const field = isPlaced ? active : (firstField(frame) ?? firstChoice(frame));
  if (!(field instanceof HTMLElement)) {
    if (active?.closest('[dialog-back-btn]')) focusOn(frame.querySelector<HTMLElement>('[mat-dialog-title]'));
    return;
  }
  const letters = takeEarlyLetters();
  const isLine = field instanceof HTMLInputElement && !field.matches(BUTTONS);
  if (letters && !((isLine || field instanceof HTMLTextAreaElement) && !field.value)) return;
  typeInto(field, letters);
  // Again when more of the record has come: it stands there now.
  if (isLine && !letters) field.select();
}

function firstField(frame: HTMLElement): HTMLElement | undefined {
  const fields = [...frame.querySelectorAll<HTMLElement>(FIELDS)];
  const first = fields.find((field) => !field.matches(BUTTONS) && !field.closest(FILTERS) && isInSight(field));
  // On a phone the keyboard would cover half of a record that is there already.
  const isFilledOnPhone = first instanceof HTMLInputElement && !!first.value && matchMedia('(pointer: coarse)').matches;
  return isFilledOnPhone ? undefined : first;
}

function firstChoice(frame: HTMLElement): HTMLElement | undefined {
  const choices = [...frame.querySelectorAll<HTMLInputElement>('input:is([type=radio]:checked, [type=checkbox]):enabled')];
  return choices.find((choice) => !choice.closest(FILTERS) && isInSight(choice));
}

function isInSight(field: HTMLElement): boolean {
  const { top, bottom, height } = field.getBoundingClientRect();
  return height > 0 && top >= 0 && bottom <= innerHeight;
}
