/** False in a production build, which then leaves out this function and all calls of it. */
declare const ngDevMode: unknown;

/**
 * Says in the console of a development build that a press, a key or a save was dropped, and why. Pass only fixed texts and
 * variables: a call in an argument would stay in the production build. Never pass names or typed text.
 */
export function noteDropped(what: Event | 'save' | 'press', why: string): void {
  if (ngDevMode) console.info(`Dropped ${what instanceof Event ? what.type : what}: ${why}.`);
}
