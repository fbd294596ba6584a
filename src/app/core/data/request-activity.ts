import type { HttpInterceptorFn } from '@angular/common/http';
import { BehaviorSubject, defer, finalize } from 'rxjs';

/** How many requests are on their way. */
export const requestActivity = new BehaviorSubject(0);

export const countRequests: HttpInterceptorFn = (request, next) =>
  defer(() => {
    requestActivity.next(requestActivity.value + 1);
    return next(request).pipe(finalize(() => requestActivity.next(requestActivity.value - 1)));
  });
