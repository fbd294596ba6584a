import { hearFirst } from './first-heard';

/**
 * Distances in pixels. Up to ONE_POINT, browsers count a double click themselves, with the speed that the person has set.
 * When the hand trembles, the second press lands farther away: up to NEAR, it is counted here.
 */
const ONE_POINT = 2;
export const NEAR = 12;
/** The longest time between the two presses of a trembling hand, in milliseconds. */
export const SOON = 500;

let last = { x: 0, y: 0, at: -Infinity, count: 0, isBeside: false };

/** Counts quick presses at one place: 2 is the second press of a double click, 0 a click made by a key or by the program. */
export const pressCount = (press: MouseEvent) => (press.detail ? last.count : 0);

// On the window, since presses that are dropped count, too.
hearFirst(window, ['mousedown'], ({ x, y, timeStamp, detail, target }: MouseEvent) => {
  const isBeside = (target as Element).matches('.cdk-overlay-transparent-backdrop');
  const way = Math.hypot(x - last.x, y - last.y);
  const isNext = detail > 1 || (timeStamp - last.at < SOON && way > ONE_POINT && way < NEAR);
  // A first press beside an open menu, list or calendar only closes it. The next one is the first for what lies there, but not
  // beside a dialog, which it would close, too.
  const isFirst = !isNext || (last.isBeside && last.count === 1 && !(target as Element).matches('.cdk-overlay-backdrop'));
  last = { x, y, at: timeStamp, count: isFirst ? 1 : last.count + 1, isBeside };
});
