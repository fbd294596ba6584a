import { type HttpEvent, type HttpHandlerFn, HttpParams, type HttpRequest, HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { ActionsSubject } from '@ngrx/store';
import { defer, filter, finalize, type Observable, tap } from 'rxjs';
import { createGuid } from '../base/values';
import { logoutCompleted } from '../state/session.actions';
import { isApiAddress } from './interceptors/addresses';
import { requestFlags } from './request-flags';
import { REQUEST_MARK, REQUEST_MARK_HOURS } from './request-mark';

interface Unanswered {
  /** Of two equal gifts, each keeps its own mark. */
  entry: object | null;
  path: string;
  content: string;
  mark: string;
  since: number;
}

/**
 * Gives every request that may change something a one-time mark. One that got no answer may have arrived all the same,
 * so when it is sent again unchanged it carries the same mark, and the service answers without doing the work twice.
 */
@Injectable({ providedIn: 'root' })
export class RequestMarks {
  private unanswered: Unanswered[] = [];

  constructor() {
    inject(ActionsSubject, { optional: true })
      ?.pipe(filter(({ type }) => type === logoutCompleted.type))
      .subscribe(() => (this.unanswered = []));
  }

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    const mayChange = request.method !== 'GET' || request.context.get(requestFlags.changesData);
    if (!mayChange || !isApiAddress(request.url)) return next(request);
    return defer(() => {
      // Described now: a form goes on changing the record that it sent.
      const sent = described(request);
      const earlierMark = this.removeUnanswered(sent)?.mark;
      const mark = earlierMark ?? createGuid();
      const outdated = earlierMark ? [] : this.unanswered.filter(({ entry, path }) => entry === sent.entry && path === sent.path);
      let isAnswered = false;
      return next(request.clone({ setParams: { [REQUEST_MARK]: mark } })).pipe(
        tap((event) => {
          if (!(event instanceof HttpResponse)) return;
          isAnswered = true;
          // After "on" (lost) and "off", another "on" is a new wish: the first one's answer would change nothing.
          this.unanswered = this.unanswered.filter((one) => !outdated.includes(one));
        }),
        finalize(() => isAnswered || this.unanswered.push({ ...sent, mark })),
      );
    });
  }

  /** For a request that the background worker took over, whose failure the interceptors never see. */
  gotNoAnswer(request: HttpRequest<unknown>): void {
    const mark = request.params.get(REQUEST_MARK);
    if (mark) this.unanswered.push({ ...described(request), mark });
  }

  private removeUnanswered({ entry, content, since }: Omit<Unanswered, 'mark'>): Unanswered | undefined {
    const oldest = since - REQUEST_MARK_HOURS * 3_600_000;
    const found = this.unanswered.find((one) => one.since > oldest && one.entry === entry && one.content === content);
    this.unanswered = this.unanswered.filter((one) => one.since > oldest && one !== found);
    return found;
  }
}

function described(request: HttpRequest<unknown>): Omit<Unanswered, 'mark'> {
  const entry = request.context.get(requestFlags.entry);
  return { entry, path: request.url.split('?')[0], content: contentOf(request), since: Date.now() };
}

/** Equal for equal requests. Files count by name and size here; the service compares their bytes. */
function contentOf({ url, params, body }: HttpRequest<unknown>): string {
  const files = body instanceof FormData && [...body].map(([name, value]) => [name, describeEntry(value)]);
  const sent = files || (body instanceof HttpParams ? body.toString() : body);
  return JSON.stringify([url, params.delete(REQUEST_MARK).toString(), sent]);
}

function describeEntry(value: FormDataEntryValue): string {
  return typeof value === 'string' ? value : `${value.name} ${value.size}`;
}
