/** The topmost dialog, or the page when none is open. */
export const usedNow = () =>
  [...document.querySelectorAll('mat-dialog-container:not(.mdc-dialog--closing)')].at(-1) ?? document.body;
