import { hearFirst } from './first-heard';

/** In pixels. Browsers count the presses at one point themselves, by the time that the person has set, but a hand may tremble. */
const ONE_POINT = 2;
const NEAR = 12;
/** In milliseconds. */
const SOON = 500;

let last = { x: 0, y: 0, at: -Infinity, count: 0 };

/** Counts the presses in a row at one place: 2 is the second half of a double click, 0 a key or the program itself. */
export const pressCount = (press: MouseEvent) => (press.detail ? last.count : 0);

hearFirst(window, ['mousedown'], ({ x, y, timeStamp, detail }: MouseEvent) => {
  const way = Math.hypot(x - last.x, y - last.y);
  const isNext = detail > 1 || (timeStamp - last.at < SOON && way > ONE_POINT && way < NEAR);
  last = { x, y, at: timeStamp, count: isNext ? last.count + 1 : 1 };
});
