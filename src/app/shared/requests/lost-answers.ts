import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { defer, filter, finalize, type Observable, retry, Subject, take, takeUntil, tap, throwError } from 'rxjs';
import { Connection } from '@app/core/data/connection';
import { RequestFailure, tellsItself } from '@app/core/data/failures';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { pageOf } from '@app/core/navigation/shown-url';

const NOTICE = 'pn-load-failure';
export const noticeIn = (place: Element) => place.querySelector(NOTICE);
/** The notice of the topmost dialog, else the page's: in the document, those of dialogs come after the page's. */
const noticeOnTop = () => [...document.querySelectorAll(NOTICE)].at(-1);

interface LostLoad {
  notice: Element;
  /** The answer is the record that the dialog is about: without it, the dialog shows nothing else. */
  isWhole: boolean;
  isTrying: boolean;
}

interface LoadOptions {
  /** Runs after each try that fails. */
  failed?: () => unknown;
  isWhole?: boolean;
}

/** The statuses of failures that end by themselves: there is no connection, or the service can't answer at the moment. */
const PASSING_STATUSES = [0, 408, 429, 502, 503, 504];

/**
 * Knows which requests of a page or dialog got no answer; `LoadFailureComponent` shows it. What could not be loaded is requested
 * again when the person presses "Try Again", and by itself once the connection is back. A save without an answer is never
 * repeated: the notice says that it may be stored already, until the person has confirmed that.
 */
@Injectable({ providedIn: 'root' })
export class LostAnswers {
  private loads: LostLoad[] = [];
  /** For each notice, the key of its text about a save that got no answer. */
  readonly saves = new Map<Element, string>();
  private readonly again = new Subject<void>();
  private readonly router = inject(Router);
  private readonly connection = inject(Connection);
  private readonly navigation = inject(PnNavigation);
  /** Emits when the page is left. A dialog changes the address too, but its page stays below it. */
  private readonly pageLeft = defer(() => {
    // While the first page is loading, the router doesn't show its address yet.
    const page = pageOf(this.router, String(this.router.currentNavigation()?.finalUrl ?? this.router.url));
    return this.router.events.pipe(filter((event) => event instanceof NavigationEnd && pageOf(this.router) !== page));
  });

  constructor() {
    this.connection.back.subscribe(() => this.tryAgain());
  }

  /**
   * What is missing at the place of a notice, or null when everything was loaded. When a dialog has closed, its failed requests
   * show in the topmost dialog or on the page.
   */
  missingIn(notice: Element): { isTrying: boolean; isWhole: boolean } | null {
    const here = this.loads.filter((load) => (load.notice.isConnected ? load.notice : noticeOnTop()) === notice);
    if (!here.length) return null;
    return { isTrying: here.some(({ isTrying }) => isTrying), isWhole: here.some(({ isWhole }) => isWhole) };
  }

  tryAgain(): void {
    for (const load of this.loads) load.isTrying = true;
    this.again.next();
  }

  /** Repeats a request until it is answered, its page is left or nobody is subscribed any more. */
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
        // The person can sign in again over the open page. The request is repeated then.
        const isRefused = status === 401 && !this.navigation.isLeaving;
        // Another try can't help when the program itself failed, or when the failure has already been shown, as by an error page.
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

  /** Says that a save got no answer: in its own page or dialog, or when that has closed, in the topmost one. */
  tellSave(failure: unknown, place: Element, textKey: string): void {
    const notice = place.isConnected ? noticeIn(place) : noticeOnTop();
    if (!notice || !(failure instanceof RequestFailure) || failure.isTold || !failure.mayBeDone) return;
    tellsItself(failure);
    this.saves.set(notice, textKey);
    this.pageLeft.pipe(take(1)).subscribe(() => this.saves.delete(notice));
    if (failure.status === 0) this.connection.lost();
  }
}
