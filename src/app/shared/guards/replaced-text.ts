import { filter, map, type Observable, of, switchMap, tap } from 'rxjs';
import { askBeforeLoss } from './unsaved-changes';

const QUESTION = { msgKey: 'common.textChangedMeanwhile', actionKey: 'common.save' };

type Html = string | null | undefined;

/**
 * A long text is saved as a whole: what a colleague has written into it since it was opened would be gone, and nobody would
 * learn of it. Each editor has one of these.
 */
export class ReplacedText {
  /** What was sent from here may be what is stored, if only the answer was lost. */
  private readonly own = new Set(['']);
  /** The text of others that may be replaced now, and not once more when they have put it back. */
  private given?: string;

  /**
   * Yields true when nothing of others is lost, and false when the person saves all the same; else it just ends. While the question
   * stood there, others may have gone on: after it, what is stored must be read again.
   */
  mayReplace(...texts: [opened: Html, here: Html, stored: Html]): Observable<boolean> {
    const [opened, here, stored] = texts.map((text) => text?.trim() ?? '');
    this.own.add(here);
    const isLost = here !== opened && stored !== opened && stored !== this.given && !this.own.has(stored);
    this.given = undefined;
    if (!isLost) return of(true);
    return askBeforeLoss(QUESTION).pipe(
      filter(Boolean),
      tap(() => (this.given = stored)),
      map(() => false),
    );
  }

  /** Yields the record as it is stored once the text typed `here` may take the place of the one in it; else it just ends. */
  newest<Stored>(read: Observable<Stored>, textOf: (stored: Stored) => Html, opened: Html, here: Html): Observable<Stored> {
    return read.pipe(
      switchMap((stored) =>
        this.mayReplace(opened, here, textOf(stored)).pipe(
          switchMap((isNewest) => (isNewest ? of(stored) : this.newest(read, textOf, opened, here))),
        ),
      ),
    );
  }
}
