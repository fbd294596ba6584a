import { filter, type Observable, of } from 'rxjs';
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

  /** Yields when nothing of others is lost, or the person saves all the same; else it just ends. */
  mayReplace(...texts: [opened: Html, here: Html, stored: Html]): Observable<boolean> {
    const [opened, here, stored] = texts.map((text) => text?.trim() ?? '');
    this.own.add(here);
    const isLost = here !== opened && stored !== opened && !this.own.has(stored);
    return isLost ? askBeforeLoss(QUESTION).pipe(filter(Boolean)) : of(true);
  }
}
