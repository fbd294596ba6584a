import { afterEveryRender } from '@angular/core';
import { hearFirst } from '../layers/first-heard';
import { usedNow } from '../utilities/used-now';
import { speak } from './spoken';

/** Within this time after a change the kit and the screens have placed the focus themselves, if they do. */
const SETTLED = 150;
const ROWS = 'tr, li, article';
const HEADINGS = 'h1, h2, h3, h4, h5, h6, [role=heading]';

/** Where the focus stood, as it was then. */
interface Place {
  element: HTMLElement;
  /** From the inside out, each with its position among those of its kind. */
  around: { element: HTMLElement; at: number }[];
}

/** The latest place on the page and in each dialog, menu or list; the newest last. */
const places = new Map<Element, Place>();
let isByKeys = true;
let isPageNew = false;
/** What has the focus in place of something else. */
let standIn: Element | null = null;
/** A button that can't be pressed at the moment; it gets the focus back. */
let awaited: HTMLElement | null = null;

/**
 * The keyboard goes on where it was: a deleted row, a closed menu or a disabled button would leave it on nothing, and the next
 * Tab would begin at the top of the page. What takes over is the next row, else the one before, else the heading; a row itself
 * and no button in it, since a second Enter would press that for somebody else.
 *
 * Nothing happens while anything has the focus (a field, an open list, a dialog that came at once after another), after a press
 * by mouse or finger, and while the page waits for an answer, which may bring the same element back.
 */
export function keepFocus(): void {
  hearFirst(document, ['focusin'], ({ target }: FocusEvent) => target !== standIn && note(target as HTMLElement));
  // A finger on the keys of the screen is still a finger, and a key pressed on nothing only scrolls.
  const isOnSomething = () => document.activeElement !== document.body && !matchMedia('(pointer: coarse)').matches;
  hearFirst(document, ['keydown'], () => (isByKeys ||= isOnSomething()));
  hearFirst(document, ['pointerdown'], () => (isByKeys = isPageNew = false));
  let settled: ReturnType<typeof setTimeout>;
  afterEveryRender({
    read: () => {
      clearTimeout(settled);
      if (isByKeys) settled = setTimeout(restore, SETTLED);
    },
  });
}

/** After a link of the menu the keyboard begins at the new page's title, which is thereby read. */
export function beginPage(): void {
  isPageNew = isByKeys;
}

/** The keyboard goes on where a further part of the page opens: it may stand behind a long list. */
export function leadTo(part: HTMLElement | null): void {
  if (part && isByKeys && !isTyping() && usedNow().contains(part)) focusOn(part.ariaLabel ? part : headingOf(part));
}

/** Also for what can't be reached by Tab. */
export function focusOn(element: HTMLElement | null | undefined): boolean {
  if (!element) return false;
  const before = standIn;
  awaited = null;
  standIn = element;
  element.focus();
  if (document.activeElement !== element && !element.hasAttribute('tabindex')) {
    element.tabIndex = -1;
    element.focus();
    if (document.activeElement === element)
      element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
    else element.removeAttribute('tabindex');
  }
  if (document.activeElement === element) return true;
  standIn = before;
  return false;
}

function note(element: HTMLElement): void {
  const around: Place['around'] = [];
  for (let one = element.parentElement; one && one !== document.body; one = one.parentElement)
    around.push({ element: one, at: rowsLike(one).indexOf(one) });
  for (const layer of places.keys()) if (!layer.isConnected) places.delete(layer);
  const layer = element.closest('.cdk-overlay-pane') ?? document.body;
  places.delete(layer);
  places.set(layer, { element, around });
}

function restore(): void {
  const active = document.activeElement;
  if (!isByKeys || document.body.ariaBusy || !document.hasFocus()) return;
  if (isPageNew) return showPage(active);
  const isLost = !active || active === document.body;
  if (!isLost) return active === standIn ? awaited?.focus() : undefined;
  const used = usedNow();
  for (const [layer, place] of [...places].reverse()) {
    if (!layer.isConnected || !(layer.contains(used) || used.contains(layer))) continue;
    place.element.focus();
    if (document.activeElement === place.element || goOnAt(place)) return;
  }
  // A page that was just opened is read from its beginning.
  if (used !== document.body || places.size) focusOn(headingOf(used));
}

function goOnAt({ element, around }: Place): boolean {
  if (element.isConnected && focusOn(element.parentElement)) {
    awaited = element;
    return true;
  }
  const left = around.findIndex((one) => one.element.isConnected);
  if (left < 0) return false;
  const rest = around[left].element;
  const lost = around[left - 1];
  const rows = lost ? rowsLike(lost.element, rest) : [rest.closest<HTMLElement>(ROWS)];
  return focusOn(rows[lost?.at] ?? rows.at(-1)) || focusOn(headingOf(rest));
}

/** The first one inside, else the last one before. */
function headingOf(place: Element): HTMLElement | undefined {
  const headings = [...usedNow().querySelectorAll<HTMLElement>(HEADINGS)].filter((one) => one.getClientRects().length);
  const isBefore = (one: HTMLElement) => !!(place.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_PRECEDING);
  return headings.find((one) => place.contains(one)) ?? headings.findLast(isBefore) ?? headings[0];
}

function showPage(active: Element | null): void {
  isPageNew = false;
  const title = document.querySelector<HTMLElement>('app-root h1');
  if (usedNow() === document.body && !active?.closest('main') && !isTyping()) focusOn(title);
  else if (title) speak(title.innerText);
}

/** Whoever went on to a field while the answer was on its way stays there. */
const isTyping = () => !!document.activeElement?.matches('input, textarea');

function rowsLike(row: HTMLElement, list = row.parentElement): HTMLElement[] {
  const isLike = (one: Element) => one.localName === row.localName && one.classList[0] === row.classList[0];
  return ([...(list?.children ?? [])] as HTMLElement[]).filter(isLike);
}
