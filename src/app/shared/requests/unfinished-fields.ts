import { hearFirst } from '@app/core/layers/first-heard';
import { noteDropped } from '@app/core/layers/note-dropped';
import { usedNow } from '@app/core/utilities/used-now';

/**
 * The attribute of a field whose typed text can't be used, such as half a name or an unreadable date. A press that would use the
 * field only puts the cursor there.
 */
const MARK = 'data-unfinished';
/** The event that tells such a field to forget its typed text, when a screen is reset. */
export const FORGET_TYPED = 'forgetTyped';
const FILTER = '[action-menu-filter], [action-modal-filter]';
/** The buttons that apply a filter, empty it, or save a dialog. One that stays pressed is a switch. */
const APPLY = '[apply-action-btn]';
const CLEAR = '[additinal-action-btns]';
export const SAVE = 'pn-modalTemplate .actions .btn-primary:not([aria-pressed])';

/** Sets or removes the mark at once, without waiting for a redraw: the key that leaves a field may also press Save. */
export const markUnfinished = (field: HTMLElement, isUnfinished: boolean) => field.toggleAttribute(MARK, isUnfinished);

const unfinishedFields = (area = usedNow()) => [...area.querySelectorAll<HTMLElement>(`[${MARK}]`)];

export const hasUnfinishedField = () => unfinishedFields().length > 0;

/** For screens that restore earlier values: a field whose value stays the same would otherwise keep its unreadable text. */
export function forgetUnfinishedTexts(area?: Element): void {
  for (const field of unfinishedFields(area)) field.dispatchEvent(new Event(FORGET_TYPED));
}

/** Puts the cursor into the first unfinished field of an area. Returns true when there is one. */
export const leadsToUnfinishedField = (area?: Element) => leadsToOneOf(unfinishedFields(area));

/** Like `leadsToUnfinishedField`, before a save. Fields of filters don't hold a save up, since they aren't saved. */
export const isSaveHeldUp = (area?: Element) =>
  leadsToOneOf(unfinishedFields(area).filter((field) => !field.closest(`pn-date-range, ${FILTER}`)));

/** Skips disabled fields and hidden ones. What lies in a closed panel has a place on the page, but can't take the cursor. */
function leadsToOneOf(fields: HTMLElement[]): boolean {
  const inputs = fields.map((field) => field.querySelector('input'));
  const isSeen = (one: Element) => one.getClientRects().length > 0 && getComputedStyle(one).visibility === 'visible';
  const input = inputs.find((one) => one && !one.disabled && isSeen(one));
  input?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  input?.focus({ preventScroll: true });
  // Selects the text, as Tab does, so that the next key replaces it.
  input?.select();
  if (input) noteDropped('press', 'a field holds text that cannot be used');
  return !!input;
}

/**
 * Drops a press on the main button of a filter or a dialog while one of its fields is unfinished. "Clear" in a filter also
 * empties the unfinished fields.
 */
hearFirst(window, ['click'], (event) => {
  const button = event.target instanceof Element && event.target.closest([APPLY, CLEAR, SAVE].join());
  const area = button && button.closest(`${FILTER}, pn-modalTemplate`);
  if (!area) return;
  if (button.matches(CLEAR)) return forgetUnfinishedTexts(area);
  if (!(button.matches(APPLY) ? leadsToUnfinishedField(area) : isSaveHeldUp(area))) return;
  event.preventDefault();
  event.stopImmediatePropagation();
});
