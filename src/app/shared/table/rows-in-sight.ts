import { NgZone } from '@angular/core';
import { concat, Observable, of, switchMap } from 'rxjs';

/** About as many rows as a window shows at once. */
const IN_SIGHT = 15;

/**
 * Gives the rows in sight first and all of them as soon as these are on the screen, so that a long page is there
 * at once. Where the person has scrolled, everything comes together and nothing moves.
 */
export function rowsInSightFirst<Row>(
  rows: Observable<readonly Row[]>,
  zone: NgZone,
  isScrolled: () => boolean,
): Observable<readonly Row[]> {
  return rows.pipe(
    switchMap((all) =>
      all.length <= IN_SIGHT || isScrolled() ? of(all) : concat(of(all.slice(0, IN_SIGHT)), afterNextFrame(all, zone)),
    ),
  );
}

function afterNextFrame<Value>(value: Value, zone: NgZone): Observable<Value> {
  return new Observable((subscriber) =>
    zone.runOutsideAngular(() => {
      let timer: ReturnType<typeof setTimeout>;
      const frame = requestAnimationFrame(() => {
        timer = setTimeout(() => zone.run(() => subscriber.next(value)));
      });
      return () => {
        cancelAnimationFrame(frame);
        clearTimeout(timer);
      };
    }),
  );
}
