declare const Zone: { root: { run(work: () => void): void } };

let pressedAt = -Infinity;

/**
 * Hears a key or a press before the page's own elements do. Who may drop it or hold it up listens at the window; those at the
 * document only take note, and hear nothing of it then.
 */
export function hearFirst(place: Window | Document, kinds: readonly string[], listener: (event: any) => void): void {
  // Outside the framework, which would check the whole page after each of them.
  Zone.root.run(() => kinds.forEach((kind) => place.addEventListener(kind, listener, { capture: true })));
}

/** When somebody last typed or pressed something, as `performance.now()` says it. */
export const lastPress = () => pressedAt;

hearFirst(document, ['keydown', 'mousedown', 'input'], () => (pressedAt = performance.now()));
