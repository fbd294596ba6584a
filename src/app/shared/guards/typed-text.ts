import { type Observable, of, tap } from 'rxjs';
import { hearFirst } from '@app/core/layers/first-heard';
import type { LeaveQuestion } from '@app/core/layers/layers';
import { usedNow } from '@app/core/utilities/used-now';
import { askBeforeLoss } from './unsaved-changes';

/** Fields that choose what is shown or exported: nothing is lost with them. */
const ONLY_SHOWS =
  'pn-search, pn-report-filter, pn-table, mat-paginator, [role=search], [filter-content], [action-modal-filter], [nothing-to-lose]';

/** What somebody has changed by hand since it was last saved. */
const typed = new Set<Element>();

/** A control in which something is chosen sends `change`, as the browser's own do; the kit's switches only know the click. */
function hear({ type, target }: Event): void {
  if (!(target instanceof Element) || target.closest(ONLY_SHOWS)) return;
  if (type !== 'click' || target.closest('[role=switch]')) typed.add(target);
}
hearFirst(document, ['input', 'change', 'drop', 'click'], hear);

function typedIn(place: Element): Element[] {
  for (const field of typed) if (!field.isConnected) typed.delete(field);
  // A step inside a dialog is stored with the dialog's own button.
  const hasMainButton = !!(place.closest('pn-modalTemplate') ?? place).querySelector('.actions .btn-primary');
  const isLost = (field: Element) =>
    place.contains(field) && (hasMainButton || field.closest('form') || field.querySelector('form'));
  // Forms take the mark away when they are emptied; what never had it belongs to none.
  return [...typed].filter((field) => isLost(field) && (field.closest('.ng-dirty') ?? field.querySelector('.ng-dirty')));
}

/** A row of `pn-entry-rows` was typed and isn't stored yet. */
const hasUnsavedEntry = (place: Element) => !!place.querySelector('[data-unsaved]');

/** Asks before text that was typed there is lost; true at once while there is none. Once is enough, also when several things close after the answer. */
export function mayLeaveTypedText(place: Element): Observable<boolean> {
  const fields = typedIn(place);
  if (!fields.length && !hasUnsavedEntry(place)) return of(true);
  return askBeforeLoss().pipe(tap((leaves) => leaves && fields.forEach((field) => typed.delete(field))));
}

/** The same for what closes layers; null while there is nothing to ask. */
export function questionOfTypedText(place: Element): LeaveQuestion | null {
  return typedIn(place).length || hasUnsavedEntry(place) ? (answer) => void mayLeaveTypedText(place).subscribe(answer) : null;
}

/** After a save that leaves its page, or the topmost dialog, open: what stands in it now is safe. */
export function typedTextIsSaved(page?: Element): void {
  const place = page ?? usedNow();
  if (place !== document.body) typedIn(place).forEach((field) => typed.delete(field));
}
