import { concat, concatMap, forkJoin, from, ignoreElements, Observable, of, timer } from 'rxjs';
import type { GeocodedAddress } from '@app/core/services/map.service';

/** So many addresses are asked for at once. */
const PAGE = 5;

/** Pauses in milliseconds, from the first number up to the second: a geocoder that is asked too fast stops answering. */
const AFTER_A_FAILURE = [1800, 3000] as const;
const AFTER_ALL_FOUND = [500, 1500] as const;

/** Looks the addresses up page after page and gives the answers of each page together. */
export function lookUpInPages(
  addresses: readonly string[],
  find: (address: string) => Observable<GeocodedAddress>,
  randomNumber: (from: number, to: number) => number,
): Observable<GeocodedAddress[]> {
  const pages: string[][] = [];
  for (let start = 0; start < addresses.length; start += PAGE) pages.push(addresses.slice(start, start + PAGE));
  const pauseAfter = (answers: GeocodedAddress[]) => {
    if (answers.every(({ isFromCache }) => isFromCache)) return 0;
    const [shortest, longest] = answers.some(({ geo }) => !geo) ? AFTER_A_FAILURE : AFTER_ALL_FOUND;
    return randomNumber(shortest, longest);
  };
  return from(pages).pipe(
    concatMap((page, at) =>
      forkJoin(page.map(find)).pipe(
        concatMap((answers) =>
          at === pages.length - 1 ? of(answers) : concat(of(answers), timer(pauseAfter(answers)).pipe(ignoreElements())),
        ),
      ),
    ),
  );
}
