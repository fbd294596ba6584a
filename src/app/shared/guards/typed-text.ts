import { Observable } from 'rxjs';
import type { LeaveQuestion } from '@app/core/layers/layers';
import { usedNow } from '@app/core/utilities/used-now';
import { askBeforeLoss } from './unsaved-changes';

/** Fields that choose what is shown or exported: nothing is lost with them. */
const ONLY_SHOWS =
  'pn-search, pn-report-filter, pn-table, mat-paginator, [role=search], [filter-content], [action-modal-filter], [nothing-to-lose]';
/** A form carries the mark of its fields. */
const TYPED = '.ng-dirty:not(form, fieldset, [ngModelGroup])';

/** A field that is only read keeps the mark of its form, but has nothing of these. */
const EDITABLE = 'input, textarea, canvas, [contenteditable=true], [role=combobox], [role=switch]';

/** Fields that somebody has typed, pressed or drawn in: a record that is filled in marks them as changed, too. */
const touched = new WeakSet<Element>();

for (const kind of ['input', 'change', 'keydown', 'pointerdown', 'click', 'drop']) {
  const touch = (event: Event) => event.composedPath().forEach((one) => one instanceof Element && touched.add(one));
  // Not passive: the zone gives all listeners of one kind the first one's options, and others must stop a click.
  document.addEventListener(kind, touch, true);
}

/** Fields whose present text is stored, or was given up. */
const settled = new WeakSet<Element>();

function settle(fields: Element[]): void {
  for (const field of fields) {
    settled.add(field);
    for (const change of ['input', 'change']) field.addEventListener(change, () => settled.delete(field), { once: true });
  }
}

function typedIn(place: Element): Element[] {
  // A step inside a dialog is stored with the dialog's own button.
  const hasMainButton = !!(place.closest('pn-modalTemplate') ?? place).querySelector('.actions .btn-primary');
  const isLost = (field: Element) =>
    (field.matches(EDITABLE) || field.querySelector(EDITABLE)) &&
    (hasMainButton || field.closest('form')) &&
    !field.closest(ONLY_SHOWS);
  return [...place.querySelectorAll(TYPED)].filter((field) => touched.has(field) && !settled.has(field) && isLost(field));
}

/** The question before text that was typed there is lost; null while there is none. */
export function questionOfTypedText(place: Element): LeaveQuestion | null {
  const typed = typedIn(place);
  if (!typed.length) return null;
  return (answer) =>
    askBeforeLoss((leaves) => {
      // Once is enough, also when several things close after the answer.
      if (leaves) settle(typed);
      answer(leaves);
    });
}

/** For the `canDeactivate` of a page whose fields have no model of their own to compare. */
export function mayLeaveTypedText(page: Element): boolean | Observable<boolean> {
  const question = questionOfTypedText(page);
  if (!question) return true;
  return new Observable((answer) =>
    question((leaves) => {
      answer.next(leaves);
      answer.complete();
    }),
  );
}

/** After a save that leaves its page, or the topmost dialog, open: what stands in it now is safe. */
export function typedTextIsSaved(page?: Element): void {
  const place = page ?? usedNow();
  if (place !== document.body) settle(typedIn(place));
}
