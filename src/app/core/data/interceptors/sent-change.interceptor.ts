import { HttpEvent, HttpHandlerFn, HttpRequest } from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable } from 'rxjs';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { requestFlags } from '../request-flags';

/** Whoever signs out hears of no answer any more, but a change of theirs that is on its way must still arrive. */
export function finishChange(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
  const { turn } = inject(AuthTempValues);
  if (request.method === 'GET' && !request.context.get(requestFlags.changesData)) return next(request);
  return new Observable((caller) => {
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
