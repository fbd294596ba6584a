import { afterEveryRender } from '@angular/core';

/** Within this time after a change the kit and the screens have placed the focus themselves, if they do. */
const SETTLED = 150;

/** Runs whenever the page was drawn anew and has come to rest, and so never between the keys of a word. */
export function whenSettled(work: () => void): void {
  let waiting: ReturnType<typeof setTimeout>;
  afterEveryRender({
    read: () => {
      clearTimeout(waiting);
      waiting = setTimeout(work, SETTLED);
    },
  });
}
