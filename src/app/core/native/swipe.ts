export type SwipeDirection = 'left' | 'right' | 'up' | 'down';

/** So far every finger must have moved; browsers take longer moves for scrolling. */
const THRESHOLD = 10;

/** Calls back once for each swipe that is made with this many fingers at a time. */
export function listenToSwipes(area: HTMLElement, fingers: number, onSwipe: (direction: SwipeDirection) => void): void {
  const starts = new Map<number, PointerEvent>();
  const moves = new Map<number, SwipeDirection>();
  const lift = ({ pointerId }: PointerEvent) => {
    starts.delete(pointerId);
    moves.delete(pointerId);
  };
  area.addEventListener('pointerdown', (event) => starts.set(event.pointerId, event));
  area.addEventListener('pointerup', lift);
  area.addEventListener('pointercancel', lift);
  area.addEventListener('pointermove', (event) => {
    const start = starts.get(event.pointerId);
    const direction = start && directionOf(event.clientX - start.clientX, event.clientY - start.clientY);
    if (!direction) return;
    moves.set(event.pointerId, direction);
    const all = [...moves.values()];
    if (starts.size !== fingers || all.length !== fingers || all.some((one) => one !== direction)) return;
    starts.clear();
    moves.clear();
    onSwipe(direction);
  });
}

function directionOf(x: number, y: number): SwipeDirection | null {
  if (Math.max(Math.abs(x), Math.abs(y)) < THRESHOLD) return null;
  if (Math.abs(x) > Math.abs(y)) return x > 0 ? 'right' : 'left';
  return y > 0 ? 'down' : 'up';
}
