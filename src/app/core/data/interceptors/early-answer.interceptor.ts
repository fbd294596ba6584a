/*
 * Answers a JSON read with what the start page has already fetched, and lets the first change that
 * passes discard such answers.
 */
import { type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { from, of, switchMap } from 'rxjs';
import { dropEarlyAnswers, takeEarlyAnswer } from '../early-answers';
import { requestFlags } from '../request-flags';

/** Stands right before the network: a request that the start page has already sent takes its answer. */
export const takeEarly: HttpInterceptorFn = (request, next) => {
  if (request.method !== 'GET' || request.context.get(requestFlags.changesData)) {
    dropEarlyAnswers();
    return next(request);
  }
  const headers = Object.fromEntries(request.headers.keys().map((name) => [name, request.headers.get(name) ?? '']));
  const answer = request.responseType === 'json' && takeEarlyAnswer(request.urlWithParams, headers);
  if (!answer) return next(request);
  const asResponse = (body: unknown) => of(new HttpResponse({ body, url: request.urlWithParams }));
  // A body of `undefined` means that the early request brought nothing usable, so this one goes
  // out after all; `null` counts as an answer.
  return from(answer).pipe(switchMap((body) => (body === undefined ? next(request) : asResponse(body))));
};
