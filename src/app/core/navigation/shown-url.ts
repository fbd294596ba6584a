import type { Router } from '@angular/router';

/** The same as `router.url`, which is written anew each time that it is asked for: too much for templates and for rights. */
export function shownUrl(router: Router): string {
  return router.routerState.snapshot.url || '/';
}

/** The page alone, without dialogs and query. */
export function pageOf(router: Router, url = router.url): string {
  return router.parseUrl(url).root.children['primary']?.toString() ?? '';
}
