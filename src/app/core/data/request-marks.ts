import { type HttpEvent, type HttpHandlerFn, HttpParams, type HttpRequest, HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { ActionsSubject } from '@ngrx/store';
import { defer, filter, finalize, type Observable, tap } from 'rxjs';
import { createGuid } from '../base/values';
import { logoutCompleted } from '../state/session.actions';
import { isApiAddress } from './interceptors/addresses';
import { isAccepted, type JsonActionResult } from './json-action-result';
import { isReading, requestFlags } from './request-flags';
import { REQUEST_MARK } from './request-mark';

interface Unanswered {
  /** Of two equal gifts, each keeps its own mark. */
  entry: object | null;
  path: string;
  content: string;
  mark: string;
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
    if (isReading(request) || !isApiAddress(request.url)) return next(request);
    return defer(() => {
      // Described now: a form goes on changing the record that it sent.
      const sent = described(request);
      const similar = this.unanswered.filter(({ entry, path }) => entry === sent.entry && path === sent.path);
      const related = this.unanswered.filter(
        ({ entry, path }) => !entry && path !== sent.path && controllerOf(path) === controllerOf(sent.path),
      );
      const earlier = similar.find(({ content }) => content === sent.content);
      if (earlier) this.forget([earlier]);
      const mark = earlier?.mark ?? createGuid();
      let isAnswered = false;
      return next(request.clone({ setParams: { [REQUEST_MARK]: mark } })).pipe(
        tap((event) => {
          if (!(event instanceof HttpResponse)) return;
          isAnswered = true;
          // After "on" (lost) and "off", another "on" is a new wish: the first one's answer would change nothing.
          if (!earlier) this.forget(similar);
          // Likewise after "book" (lost) and "cancel". What only reads or uploads answers with data, and has nothing to tell.
          const answer = event.body as JsonActionResult | null;
          if (isAccepted(answer) && (answer!.Message || answer!.ResultData == null)) this.forget(related);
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

  private forget(some: Unanswered[]): void {
    this.unanswered = this.unanswered.filter((one) => !some.includes(one));
  }
}

function described(request: HttpRequest<unknown>): Omit<Unanswered, 'mark'> {
  const entry = request.context.get(requestFlags.entry);
  return { entry, path: request.url.split('?')[0], content: contentOf(request) };
}

/** Without the method, and the record's number behind it. */
function controllerOf(path: string): string {
  return path.replace(/\/[^/]+(\/\d+)?$/, '');
}

/** Equal for equal requests. Files count by name and size here; the service compares their bytes. */
function contentOf({ url, params, body }: HttpRequest<unknown>): string {
  const fields = body instanceof FormData ? [...body] : [];
  const files = fields.map(([name, value]) => (typeof value === 'string' ? [name, value] : [name, value.name, value.size]));
  const sent = body instanceof HttpParams ? body.toString() : body;
  return JSON.stringify([url, params.delete(REQUEST_MARK).toString(), sent, files]);
}
