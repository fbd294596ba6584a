/**
 * Whatever must hear a key or a press before the page's own elements do, in this order, whichever file loads first. Who drops
 * it or holds it up comes before those who only take note; they hear nothing of it then.
 */
const ORDER = [
  'candidates',
  'late presses',
  'a dialog that closes',
  'links to other apps',
  'unfinished fields',
  'a click beside a dialog',
  'typed text',
  'held errors',
  'the focus',
  'the last press',
] as const;

type Listener = (event: any) => void;

declare const Zone: { root: { run(work: () => void): void } };

const heard = new Map<string, Partial<Record<(typeof ORDER)[number], Listener>>>();
let pressedAt = -Infinity;

export function hearFirst(what: (typeof ORDER)[number], kinds: readonly string[], listener: Listener): void {
  for (const kind of kinds) {
    // Outside the framework, which would check the whole page after each of them.
    if (!heard.has(kind)) Zone.root.run(() => document.addEventListener(kind, tell, { capture: true }));
    heard.set(kind, { ...heard.get(kind), [what]: listener });
  }
}

/** When somebody last typed or pressed something, as `performance.now()` says it. */
export const lastPress = () => pressedAt;

function tell(event: Event): void {
  for (const what of ORDER) if (!event.cancelBubble) heard.get(event.type)?.[what]?.(event);
}

hearFirst('the last press', ['keydown', 'pointerdown', 'input'], () => (pressedAt = performance.now()));
