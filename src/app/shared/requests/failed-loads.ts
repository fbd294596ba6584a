import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { defer, filter, finalize, type Observable, retry, Subject, takeUntil, tap, throwError } from 'rxjs';
import { Connection } from '@app/core/data/connection';
import { tellsItself } from '@app/core/data/failures';
import { STATUSES_WITH_PAGE, statusOf } from '@app/core/utilities/notifications.utility';

const NOTICE = 'pn-load-failure';
/** Where a page or dialog says what failed. */
export const noticeIn = (place: Element) => place.querySelector(NOTICE);
/** The dialogs' stand after the page's, the topmost last. */
export const noticeOnTop = () => [...document.querySelectorAll(NOTICE)].at(-1);

class FailedLoad {
  readonly isTrying = signal(false);
  constructor(
    readonly notice: Element,
    readonly isWhole: boolean,
  ) {}
}

interface LoadOptions {
  /** Runs after every try in vain. */
  failed?: () => unknown;
  /** Without the answer its dialog has nothing to show. */
  isWhole?: boolean;
}

const pageIn = (url: string) => url.split(/[?#(]/)[0];

/** No connection, or a service that can't answer at the moment. */
const PASSING_STATUSES = [0, 408, 429, 502, 503, 504];

/**
 * What the open page and dialogs could not load. It is asked for again when a person says so, and by itself when the
 * connection is back.
 */
@Injectable({ providedIn: 'root' })
export class FailedLoads {
  private readonly loads = signal<readonly FailedLoad[]>([]);
  private readonly again = new Subject<void>();
  private readonly router = inject(Router);
  /** Dialogs have a part of the address; the page stays below them. */
  readonly pageLeft = defer(() => {
    // The first page may still be on its way.
    const page = pageIn(String(this.router.currentNavigation()?.finalUrl ?? this.router.url));
    return this.router.events.pipe(filter((event) => event instanceof NavigationEnd && pageIn(this.router.url) !== page));
  });
  private readonly connection = inject(Connection);

  constructor() {
    this.connection.back.subscribe(() => this.tryAgain());
  }

  /** None while nothing is missing there. What failed in a dialog that is gone shows in the topmost one, or on the page. */
  missingIn(notice: Element): { isTrying: boolean; isWhole: boolean } | null {
    const here = this.loads().filter((load) => (load.notice.isConnected ? load.notice : noticeOnTop()) === notice);
    if (!here.length) return null;
    return { isTrying: here.some(({ isTrying }) => isTrying()), isWhole: here.some(({ isWhole }) => isWhole) };
  }

  tryAgain(): void {
    this.loads().forEach(({ isTrying }) => isTrying.set(true));
    this.again.next();
  }

  /** Asks until there is an answer, or nobody wants it any more. */
  untilAnswered<Answer>(request: Observable<Answer>, { failed, isWhole = false }: LoadOptions = {}): Observable<Answer> {
    return defer(() => {
      let load: FailedLoad | undefined;
      const forget = () => {
        if (load) this.loads.update((loads) => loads.filter((one) => one !== load));
        load = undefined;
        if (!this.loads().length) this.connection.rest();
      };
      const waitForNextTry = (failure: unknown) => {
        const notice = noticeOnTop();
        const status = statusOf(failure);
        // What fails in the program fails again, and some failures have led to a page that speaks for itself.
        if (!notice || status === undefined || STATUSES_WITH_PAGE.includes(status)) return throwError(() => failure);
        tellsItself();
        if (!load) {
          load = new FailedLoad(notice, isWhole);
          this.loads.update((loads) => [...loads, load!]);
        }
        load.isTrying.set(false);
        if (PASSING_STATUSES.includes(status)) this.connection.watch();
        failed?.();
        return this.again.pipe(takeUntil(this.pageLeft));
      };
      return request.pipe(tap(forget), retry({ delay: waitForNextTry }), finalize(forget));
    });
  }
}
