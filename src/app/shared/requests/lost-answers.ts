import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { defer, filter, finalize, type Observable, retry, Subject, take, takeUntil, tap, throwError } from 'rxjs';
import { Connection } from '@app/core/data/connection';
import { RequestFailure, tellsItself } from '@app/core/data/failures';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { pageOf } from '@app/core/navigation/shown-url';

const NOTICE = 'pn-load-failure';
export const noticeIn = (place: Element) => place.querySelector(NOTICE);
/** The dialogs' stand after the page's, the topmost last. */
const noticeOnTop = () => [...document.querySelectorAll(NOTICE)].at(-1);

interface LostLoad {
  notice: Element;
  /** Without the answer its dialog has nothing to show. */
  isWhole: boolean;
  isTrying: boolean;
}

interface LoadOptions {
  /** Runs after every try in vain. */
  failed?: () => unknown;
  isWhole?: boolean;
}

/** No connection, or a service that can't answer at the moment. */
const PASSING_STATUSES = [0, 408, 429, 502, 503, 504];

/**
 * What the notice at the head of a page or dialog says. What could not be loaded there is asked for again when a person says so,
 * and by itself when the connection is back. What became of a save nobody knows, and that is said until somebody has read it.
 */
@Injectable({ providedIn: 'root' })
export class LostAnswers {
  private loads: LostLoad[] = [];
  /** By the notice of the page or dialog in which they were made: the text about them. */
  readonly saves = new Map<Element, string>();
  private readonly again = new Subject<void>();
  private readonly router = inject(Router);
  private readonly connection = inject(Connection);
  private readonly navigation = inject(PnNavigation);
  /** Dialogs have a part of the address; the page stays below them. */
  private readonly pageLeft = defer(() => {
    // The first page may still be on its way.
    const page = pageOf(this.router, String(this.router.currentNavigation()?.finalUrl ?? this.router.url));
    return this.router.events.pipe(filter((event) => event instanceof NavigationEnd && pageOf(this.router) !== page));
  });

  constructor() {
    this.connection.back.subscribe(() => this.tryAgain());
  }

  /** None while nothing is missing there. What failed in a dialog that is gone shows in the topmost one, or on the page. */
  missingIn(notice: Element): { isTrying: boolean; isWhole: boolean } | null {
    const here = this.loads.filter((load) => (load.notice.isConnected ? load.notice : noticeOnTop()) === notice);
    if (!here.length) return null;
    return { isTrying: here.some(({ isTrying }) => isTrying), isWhole: here.some(({ isWhole }) => isWhole) };
  }

  tryAgain(): void {
    for (const load of this.loads) load.isTrying = true;
    this.again.next();
  }

  /** Asks until there is an answer, or nobody wants it any more. */
  untilAnswered<Answer>(request: Observable<Answer>, { failed, isWhole = false }: LoadOptions = {}): Observable<Answer> {
    return defer(() => {
      let load: LostLoad | undefined;
      const forget = () => {
        this.loads = this.loads.filter((one) => one !== load);
        load = undefined;
        if (!this.loads.length) this.connection.rest();
      };
      const waitForNextTry = (failure: RequestFailure) => {
        const notice = noticeOnTop();
        const { status } = failure;
        // Whoever signs in over the page goes on with it.
        const isRefused = status === 401 && !this.navigation.isLeaving;
        // What fails in the program fails again, and some failures have led to a page that speaks for itself.
        if (!notice || status === undefined || (failure.isTold && !isRefused)) return throwError(() => failure);
        tellsItself(failure);
        if (!load) this.loads.push((load = { notice, isWhole, isTrying: false }));
        load.isTrying = false;
        if (PASSING_STATUSES.includes(status)) this.connection.watch();
        failed?.();
        return this.again.pipe(takeUntil(this.pageLeft));
      };
      return request.pipe(tap(forget), retry({ delay: waitForNextTry }), finalize(forget));
    });
  }

  /** Where the dialog of a save has closed meanwhile, what lay below it says it. */
  tellSave(failure: unknown, place: Element, textKey: string): void {
    const notice = place.isConnected ? noticeIn(place) : noticeOnTop();
    if (!notice || !(failure instanceof RequestFailure) || failure.isTold || !failure.mayBeDone) return;
    tellsItself(failure);
    this.saves.set(notice, textKey);
    this.pageLeft.pipe(take(1)).subscribe(() => this.saves.delete(notice));
    if (failure.status === 0) this.connection.lost();
  }
}
