import { hearFirst } from '@app/core/layers/first-heard';
import { noteDropped } from '@app/core/layers/note-dropped';
import { usedNow } from '@app/core/utilities/used-now';

/** Stands on a field while what was typed into it can't be taken over; whatever would use it waits, and leads there. */
const MARK = 'data-unfinished';
/** Sent to such a field when its screen is reset. */
export const FORGET_TYPED = 'forgetTyped';
const FILTER = '[action-menu-filter], [action-modal-filter]';
/** The buttons that use, or empty, the fields of their filter or dialog. */
const APPLY = '[apply-action-btn]';
const CLEAR = '[additinal-action-btns]';
const SAVE = 'pn-modalTemplate .actions .btn-primary';

/** Marked at once, as the key that leaves a field may also press Save. */
export const markUnfinished = (field: HTMLElement, isUnfinished: boolean) => field.toggleAttribute(MARK, isUnfinished);

const unfinishedFields = (area = usedNow()) => [...area.querySelectorAll<HTMLElement>(`[${MARK}]`)];

export const hasUnfinishedField = () => unfinishedFields().length > 0;

/** For screens that put their former values back: a field whose value stays the same doesn't hear of it. */
export function forgetUnfinishedTexts(area?: Element): void {
  for (const field of unfinishedFields(area)) field.dispatchEvent(new Event(FORGET_TYPED));
}

/** Leads to the first unfinished field of the area; true when there is one, and what the area is for has to wait. */
export const leadsToUnfinishedField = (area?: Element) => leadsToOneOf(unfinishedFields(area));

/** The same for all that is saved. Fields that choose what is listed have no say in it. */
export const isSaveHeldUp = (area?: Element) =>
  leadsToOneOf(unfinishedFields(area).filter((field) => !field.closest(`pn-date-range, ${FILTER}`)));

/** A disabled field counts for nothing, nor does one that another part of the screen has taken the place of. */
function leadsToOneOf(fields: HTMLElement[]): boolean {
  const inputs = fields.map((field) => field.querySelector('input'));
  const input = inputs.find((one) => one && !one.disabled && one.getClientRects().length > 0);
  input?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  input?.focus({ preventScroll: true });
  // As after Tab: what is typed now replaces it.
  input?.select();
  if (input) noteDropped('press', 'a field holds text that cannot be used');
  return !!input;
}

/** The main button of a filter or a dialog waits, whether it sends something or not; a filter's Clear also clears what couldn't be read. */
hearFirst(window, ['click'], (event) => {
  const button = event.target instanceof Element && event.target.closest([APPLY, CLEAR, SAVE].join());
  const area = button && button.closest(`${FILTER}, pn-modalTemplate`);
  if (!area) return;
  if (button.matches(CLEAR)) return forgetUnfinishedTexts(area);
  if (!(button.matches(APPLY) ? leadsToUnfinishedField(area) : isSaveHeldUp(area))) return;
  event.preventDefault();
  event.stopImmediatePropagation();
});
