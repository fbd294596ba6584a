import { hearFirst } from '../layers/first-heard';
import { pageBlock } from '../utilities/page-block';
import { usedNow } from '../utilities/used-now';
import { whenSettled } from './when-settled';

/** Draws only the rows in sight, with the elements of those that were scrolled out of it. */
const LONG_LIST = 'cdk-virtual-scroll-viewport';
const ROWS = `tr, li, article, [role=group], ${LONG_LIST}`;
const HEADINGS = 'h1, h2, h3, h4, h5, h6, [role=heading]';

/** What had the focus last, on the page and in each dialog. The range stays at its place when that is gone. */
const places = new WeakMap<Element, { element: HTMLElement; place: Range }>();
/** Not yet known while nothing was used: a page that was just opened is read from its beginning. */
let isByKeys: boolean | undefined;
/** Until the page that was just opened has come to rest. */
let isPageNew = false;
/** Has the focus in place of a button that can't be pressed at the moment. */
let standIn: HTMLElement | null = null;
/** The place of what was still there when it lost the focus: a screen reader reads on behind it, and isn't brought back. */
let readOnFrom: Range | undefined;

/**
 * The keyboard goes on where it was when what it stood on is gone, a deleted row for example: in the next row, else at the heading.
 * It is the row itself and no button in it, since a second Enter would press that for somebody else.
 */
export function keepFocus(): void {
  hearFirst(document, ['focusin'], ({ target }: FocusEvent) => target !== standIn && note(target as HTMLElement));
  hearFirst(document, ['focusout'], ({ target, relatedTarget }: FocusEvent) => {
    const element = target as HTMLElement;
    // What was disabled, hidden, moved or removed is lost, not left. A refused button may be enabled again by the next drawing, so
    // that is asked now; whether it is in sight is asked then, since a look in the midst of a change would move the page.
    if (relatedTarget || element.closest(':disabled, [inert]')) return;
    const place = places.get(layerOf(element))?.place;
    requestAnimationFrame(() => {
      const isInSight = element.getClientRects().length > 0 && getComputedStyle(element).visibility === 'visible';
      if (document.activeElement === document.body && isInSight && !place?.collapsed) readOnFrom = place;
    });
  });
  // A finger on the keys of the screen is still a finger, and a key pressed on nothing only scrolls.
  const isOnSomething = () => document.activeElement !== document.body && !matchMedia('(pointer: coarse)').matches;
  hearFirst(document, ['keydown'], () => (isByKeys = isOnSomething() || isByKeys));
  hearFirst(document, ['pointerdown'], () => (isByKeys = false));
  // Safari gives a pressed button no focus. Without this, Escape in the dialog that it opened would lead the page back to what
  // had the focus before, which may be far away.
  hearFirst(document, ['click'], ({ target, isTrusted }: MouseEvent) => {
    if (!isTrusted || document.activeElement !== document.body) return;
    const pressed = (target as Element).closest<HTMLElement>('button, a[href], input');
    if (pressed) note(pressed);
  });
  whenSettled(goOn);
}

/** As in any browser, a new page begins without a focus, and its title gets it. What stays in the page, such as a tab, keeps it. */
export function beginPage(): void {
  isPageNew = true;
  const active = document.activeElement as HTMLElement;
  if (isByKeys && usedNow() === document.body && !active.closest('main, input')) active.blur();
}

/** The keyboard goes on where a further part of the page opens: it may stand behind a long list. */
export function leadTo(part: HTMLElement | null): void {
  // Whoever went on to a field while the answer was on its way stays there.
  const isTyping = document.activeElement?.matches('input, textarea');
  if (part && isByKeys && !isTyping && usedNow().contains(part))
    focusOn((!part.ariaLabel && part.querySelector(HEADINGS)) || part);
}

/** Also for what can't be reached by Tab. */
export function focusOn(element: HTMLElement | null | undefined): boolean {
  if (!element) return false;
  const isThere = () => document.activeElement === element;
  element.focus();
  if (isThere() || element.hasAttribute('tabindex')) return isThere();
  element.tabIndex = -1;
  element.focus();
  if (isThere()) element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
  else element.removeAttribute('tabindex');
  return isThere();
}

const layerOf = (element: Element) => element.closest('.cdk-overlay-pane') ?? document.body;

function note(element: HTMLElement): void {
  isByKeys ??= true;
  readOnFrom = undefined;
  const place = document.createRange();
  place.selectNode(element);
  places.set(layerOf(element), { element, place });
}

function goOn(): void {
  // A menu that closes with the old page gives a button there the focus once more.
  if (isPageNew && document.activeElement === document.body) places.delete(document.body);
  isPageNew = false;
  const active = document.activeElement;
  // Around a page in a frame, somebody may be typing in the other site. What the page waits for may bring the same element back.
  if (!isByKeys || !document.hasFocus() || pageBlock.isShown || (active !== document.body && active !== standIn)) return;
  const used = usedNow();
  const last = places.get(used);
  if (last && last.place === readOnFrom) return;
  // Scrolled out of a long list, its button is somebody else's by now.
  const isReused = last?.place.collapsed && last.element.closest(LONG_LIST);
  if (last?.element.isConnected && !isReused) {
    if (focusOn(last.element)) return;
    if (last.element.matches(':disabled')) return void focusOn((standIn = last.element.parentElement));
  }
  const rest = (last?.place.startContainer ?? used) as Element;
  const rows = last?.element.closest(ROWS) ? [...rest.querySelectorAll<HTMLElement>(ROWS)] : [];
  const next = rows.find((row) => last!.place.comparePoint(row, 0) > 0) ?? rows.at(-1) ?? rest.closest<HTMLElement>(ROWS);
  if (focusOn(next)) return;
  for (let around = rest; used.contains(around); around = around.parentElement!)
    if ([...around.querySelectorAll<HTMLElement>(HEADINGS)].some((heading) => focusOn(heading))) return;
}
