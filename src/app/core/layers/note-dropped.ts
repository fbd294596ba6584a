/** False in a production build, which then leaves out this function and all calls of it. */
declare const ngDevMode: unknown;

/**
 * Says in the console of a development build that a press, a key or a save was dropped, and why. Give it fixed texts and variables
 * only: of anything else, such as a call, something would stay in a production build. Names and typed text don't belong in it.
 */
export function noteDropped(what: Event | 'save' | 'press', why: string): void {
  if (ngDevMode) console.info(`Dropped ${what instanceof Event ? what.type : what}: ${why}.`);
}
