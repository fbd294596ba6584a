const CLOSING = 'data-closing';

/** A dialog is drawn for a moment after it has closed: nothing in it counts any more. */
export const markClosing = (id: string) => document.getElementById(id)?.setAttribute(CLOSING, '');

/** The topmost dialog, or the page when none is open. */
export const usedNow = () => [...document.querySelectorAll(`mat-dialog-container:not([${CLOSING}])`)].at(-1) ?? document.body;
