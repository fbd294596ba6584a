import { Router } from '@angular/router';

export const EMPTY_PAGE = '/EmptyPage';

/**
 * Closes the open page and leaves the browser's address as it is. A page with typed changes asks first:
 * the answer is false when the person stays, and then neither church service nor view may change under that page.
 * The page finds `info`, the reason, in the router's navigation.
 */
export async function leavePage(router: Router, info?: unknown): Promise<boolean> {
  await router.navigateByUrl(EMPTY_PAGE, { skipLocationChange: true, info });
  return router.url === EMPTY_PAGE;
}
