declare const Zone: { root: { run(work: () => void): void } };

let pressedAt = -Infinity;

/**
 * Calls the listener for a key or a press before the page's own elements hear it. A listener that may drop the event belongs on
 * the window. One that only takes note of it belongs on the document, where dropped events don't arrive.
 */
export function hearFirst(place: Window | Document, kinds: readonly string[], listener: (event: any) => void): void {
  // Outside the framework's zone: inside, the whole page would be checked after each event.
  Zone.root.run(() => kinds.forEach((kind) => place.addEventListener(kind, listener, { capture: true })));
}

/** The time of the last key, press or input, on the clock of `performance.now()`. */
export const lastPress = () => pressedAt;

hearFirst(document, ['keydown', 'mousedown', 'input'], () => (pressedAt = performance.now()));
