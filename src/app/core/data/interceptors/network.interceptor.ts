import { type HttpEvent, type HttpHandlerFn, type HttpInterceptorFn, type HttpRequest, HttpResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { from, Observable, of, switchMap } from 'rxjs';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { dropEarlyAnswers, takeEarlyAnswer } from '../early-answers';
import { isReading } from '../request-flags';

/** Stands right before the network. */
export const atNetwork: HttpInterceptorFn = (request, next) => (isReading(request) ? read : change)(request, next);

/** A request that the start page has already sent isn't sent again: it takes the answer of that one. */
function read(request: HttpRequest<unknown>, next: HttpHandlerFn) {
  const headers = Object.fromEntries(request.headers.keys().map((name) => [name, request.headers.get(name) ?? '']));
  const answer = request.responseType === 'json' && takeEarlyAnswer(request.urlWithParams, headers);
  if (!answer) return next(request);
  const asResponse = (body: unknown) => of(new HttpResponse({ body, url: request.urlWithParams }));
  return from(answer).pipe(switchMap((body) => (body === undefined ? next(request) : asResponse(body))));
}

/** Whoever signs out hears of no answer any more, but a change of theirs that is on its way must still arrive. */
function change(request: HttpRequest<unknown>, next: HttpHandlerFn) {
  const { turn } = inject(AuthTempValues);
  dropEarlyAnswers();
  return new Observable<HttpEvent<unknown>>((caller) => {
    const sentIn = turn.value;
    const sending = next(request).subscribe({
      next: (event) => caller.next(event),
      error: (failure) => caller.error(failure),
      complete: () => caller.complete(),
    });
    return () => {
      if (turn.value === sentIn) sending.unsubscribe();
    };
  });
}
