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
  /** From the inside out. */
  around: HTMLElement[];
  /** The nearest of several elements of one kind, and its position among them. */
  row?: HTMLElement;
  at: number;
}

/** The latest place on the page and in each dialog, menu or list; the newest last. */
const places = new Map<Element, Place>();
let isByKeys = true;
let isPageNew = false;
/** It has the focus in place of a button that can't be pressed at the moment. */
let standIn: Element | null = null;

/**
 * The keyboard goes on where it was: a deleted row, a closed menu or a disabled button would leave it on nothing, and the next
 * Tab would begin at the top of the page. What takes over is the next row, else the one before, else the heading; a row itself
 * and no button in it, since a second Enter would press that for somebody else.
 *
 * Nothing happens while anything has the focus (a field, an open list, a dialog that came at once after another), after a press
 * by mouse or finger, and while the page waits for an answer, which may bring the same element back.
 */
export function keepFocus(): void {
  hearFirst('the focus', ['focusin'], ({ target }: FocusEvent) => target !== standIn && note(target as HTMLElement));
  // A finger on the keys of the screen is still a finger.
  hearFirst('the focus', ['keydown'], () => (isByKeys ||= !matchMedia('(pointer: coarse)').matches));
  hearFirst('the focus', ['pointerdown'], () => (isByKeys = isPageNew = false));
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

/** Also for what can't be reached by Tab. */
export function focusOn(element: HTMLElement | null | undefined): boolean {
  if (!element) return false;
  const before = standIn;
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
  const around: HTMLElement[] = [];
  for (let one = element.parentElement; one && one !== document.body; one = one.parentElement) around.push(one);
  const row = around.find((one) => one.matches(ROWS) || rowsLike(one, one.parentElement).length > 1);
  for (const layer of places.keys()) if (!layer.isConnected) places.delete(layer);
  const layer = element.closest('.cdk-overlay-pane') ?? document.body;
  places.delete(layer);
  places.set(layer, { element, around, row, at: row ? rowsLike(row, row.parentElement).indexOf(row) : 0 });
}

function restore(): void {
  const active = document.activeElement;
  if (!isByKeys || document.body.ariaBusy || !document.hasFocus()) return;
  if (isPageNew) return showPage(active);
  const isLost = !active || active === document.body;
  if (!isLost && active !== standIn) return;
  const used = usedNow();
  for (const [layer, place] of [...places].reverse()) {
    if (!layer.isConnected || !(layer.contains(used) || used.contains(layer))) continue;
    place.element.focus();
    if (document.activeElement === place.element || !isLost || goOnAt(place)) return;
  }
  if (isLost && used !== document.body) focusOn(used.querySelector<HTMLElement>(HEADINGS));
}

function goOnAt({ element, around, row, at }: Place): boolean {
  if (element.isConnected && focusOn(element.parentElement)) return true;
  if (row?.isConnected && focusOn(row)) return true;
  const list = row && around[around.indexOf(row) + 1];
  const rows = list?.isConnected ? rowsLike(row!, list) : [];
  if (focusOn(rows[at] ?? rows.at(-1))) return true;
  const rest = around.find((one) => one.isConnected);
  return !!rest && focusOn(headingOf(rest));
}

/** The first one inside, else the last one before. */
function headingOf(place: HTMLElement): HTMLElement | undefined {
  const headings = [...usedNow().querySelectorAll<HTMLElement>(HEADINGS)].filter((one) => one.getClientRects().length);
  const isBefore = (one: HTMLElement) => !!(place.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_PRECEDING);
  return headings.find((one) => place.contains(one)) ?? headings.findLast(isBefore) ?? headings[0];
}

function showPage(active: Element | null): void {
  isPageNew = false;
  const title = document.querySelector<HTMLElement>('h1');
  if (!active?.closest('main')) focusOn(title);
  else if (title) speak(title.innerText);
}

function rowsLike(row: Element, list: Element | null): HTMLElement[] {
  const isLike = (one: Element) => one.localName === row.localName && one.classList[0] === row.classList[0];
  return ([...(list?.children ?? [])] as HTMLElement[]).filter(isLike);
}
