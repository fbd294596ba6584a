import type { HttpInterceptorFn } from '@angular/common/http';
import { inject, InjectionToken } from '@angular/core';
import { BehaviorSubject, defer, finalize } from 'rxjs';

/** How many requests are on their way. */
export const REQUEST_ACTIVITY = new InjectionToken('request activity', { factory: () => new BehaviorSubject(0) });

export const countRequests: HttpInterceptorFn = (request, next) => {
  const activity = inject(REQUEST_ACTIVITY);
  return defer(() => {
    activity.next(activity.value + 1);
    return next(request).pipe(finalize(() => activity.next(activity.value - 1)));
  });
};
