import type { Router } from '@angular/router';

/**
 * For what a guard opens instead of the page that it refuses. Whoever reached that page by its address or by Back stands on
 * its entry in the history: it is replaced, or each further Back would lead to it and from there forward again.
 */
export function isEntryOfRefused(router: Router): boolean {
  return !!router.currentNavigation()?.extras.replaceUrl;
}

/** In the state of a visitor's page that has opened in place of the members' own: what isn't public there leads to the sign-in. */
export const MAY_BE_FOR_MEMBERS = 'mayBeForMembers';
