import { inject, Injectable, signal } from '@angular/core';
import { take } from 'rxjs';
import { Connection } from '@app/core/data/connection';
import { statusOf } from '@app/core/utilities/notifications.utility';
import { FailedLoads, noticeIn, noticeOnTop } from './failed-loads';

/** No answer came, or only that of a server on the way: what was sent may have arrived. */
const STATUSES_WITHOUT_ANSWER = [0, 502, 503, 504];

/** Saves of which nobody knows what became. The page or dialog in which one was made says so until a person has read it. */
@Injectable({ providedIn: 'root' })
export class UnansweredSaves {
  private readonly texts = signal<ReadonlyMap<Element, string>>(new Map());
  private readonly connection = inject(Connection);
  private readonly loads = inject(FailedLoads);

  textIn(notice: Element): string | undefined {
    return this.texts().get(notice);
  }

  /** False when there was an answer, or no place to say it. Where the dialog has closed meanwhile, what lay below it says it. */
  tell(failure: unknown, place: Element, textKey: string): boolean {
    const status = statusOf(failure) ?? -1;
    const notice = place.isConnected ? noticeIn(place) : noticeOnTop();
    if (!notice || !STATUSES_WITHOUT_ANSWER.includes(status)) return false;
    this.texts.update((texts) => new Map(texts).set(notice, textKey));
    this.loads.pageLeft.pipe(take(1)).subscribe(() => this.forget(notice));
    if (status === 0) this.connection.lost();
    return true;
  }

  forget(notice: Element | null): void {
    this.texts.update((texts) => new Map([...texts].filter(([place]) => place !== notice)));
  }
}
