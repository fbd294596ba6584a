import { type Observable, of, switchMap } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';

/** The name of something new, and whether something else turned out to have it. */
export interface NewName {
  Name: string;
  isTaken?: boolean;
}

/** Sends the name only if nothing has it yet; otherwise it counts as refused, and the form says why. */
export function unlessTaken<Data>(
  entry: NewName,
  request: Observable<JsonActionResult<Data>>,
  isTaken: Observable<boolean> = of(false),
): Observable<JsonActionResult<Data>> {
  return isTaken.pipe(
    switchMap((isNameTaken) => {
      entry.isTaken = isNameTaken;
      return isNameTaken ? of({ Type: 'error' } as JsonActionResult<Data>) : request;
    }),
  );
}
