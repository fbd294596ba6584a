import { NgZone } from '@angular/core';
import { take } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { hearFirst, lastPress } from '@app/core/layers/first-heard';
import { noteDropped } from '@app/core/layers/note-dropped';
import { NEAR, SOON } from '@app/core/layers/press-count';
import { SAVE } from '../requests/unfinished-fields';

/**
 * The marks of a field with an error: the kit's, those of the program's own controls, and the framework's. A group has the last
 * one, too, also while what it lacks is switched off.
 */
const FIELD =
  '.mat-form-field-invalid, .invalid, :is(.ng-submitted .ng-invalid, .ng-invalid.ng-touched):not(form, fieldset, div)';
const INPUT = ':is(input, textarea, button, [tabindex]):not([hidden], [tabindex="-1"], :disabled, [role=toolbar] *)';

/** When the page last moved to a field, on the clock of `lastPress`. */
let movedAt = -Infinity;
let last = { x: 0, y: 0, timeStamp: -Infinity };

/** What can't be sent yet leads to the first field that is in the way. */
export function leadToFault(area: Element, button = area): void {
  const pressed = document.activeElement;
  const lead = () => {
    const { activeElement: active } = document;
    const isElsewhere = area.contains(active) || active?.matches('body, [role$=dialog], [role$=dialog] *');
    // It is being saved, a question has come first, a step of the dialog is done, or the screen has led to a place of its own.
    if (!button.isConnected || (active !== pressed && isElsewhere)) return;
    // Whatever is around a field with an error has the marks, too, and so has what a step of the dialog hides.
    const isWrong = (field: Element) => !field.querySelector(FIELD) && field.getClientRects().length > 0;
    const field = [...area.querySelectorAll<HTMLElement>(FIELD)].find(isWrong);
    if (!field) return;
    const input = field.matches(INPUT) ? field : (field.querySelector<HTMLElement>(INPUT) ?? field);
    leadToField(input);
  };
  // All who hear the press come first, and the fields are drawn with their errors. After a timer, however short, the second half of
  // a double press could have met what they push there.
  const zone = appInjector.find(NgZone);
  // As a task: an open list has the page drawn before the button hears the press.
  zone?.runTask(() => zone.onStable.pipe(take(1)).subscribe(lead));
}

/** Shows a field that a press leads to, and puts the cursor there. */
export function leadToField(input: HTMLElement): void {
  movedAt = performance.now();
  // At once, since Firefox breaks off a smooth way as soon as the second half of a double press begins.
  input.scrollIntoView({ block: 'center' });
  input.focus({ preventScroll: true });
}

// The second half of a double press would meet what has come to lie there, such as the switch that adds a fee to a gift.
hearFirst(window, ['pointerdown', 'mousedown', 'click'], (press: MouseEvent) => {
  const { type, x, y, timeStamp, detail } = press;
  // By place and time, too, since phones don't count taps.
  const isNext = timeStamp - last.timeStamp < SOON && Math.hypot(x - last.x, y - last.y) < NEAR;
  if (type === 'mousedown') last = { x, y, timeStamp };
  // A signature begins with `pointerdown`, and lets no `mousedown` follow. Safari also counts its strokes.
  const isCounted = type !== 'pointerdown' && detail > 1;
  if (lastPress() > movedAt || !(isNext || isCounted)) return;
  if (type !== 'pointerdown') press.preventDefault();
  press.stopImmediatePropagation();
  noteDropped(press, 'the page has moved to a missing field');
});

/** Each form does so, and each dialog whose main button is pressed. */
hearFirst(document, ['submit'], ({ target }) => leadToFault(target));
hearFirst(document, ['click'], ({ target }) => {
  const button = target.closest?.(SAVE);
  if (button) leadToFault(button.closest('pn-modalTemplate'), button);
});
