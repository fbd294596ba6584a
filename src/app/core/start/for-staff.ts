import type { Route } from '@angular/router';

/** A screen that members and visitors have no use for: it loads in the background for staff alone. It guards nothing. */
export const forStaff = (route: Route): Route => ({ ...route, data: { ...route.data, forStaff: true } });
