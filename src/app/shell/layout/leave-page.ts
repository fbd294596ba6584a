import { Router } from '@angular/router';

export const EMPTY_PAGE = '/EmptyPage';

/**
 * Closes the open page and leaves the browser's address as it is. A page with typed changes asks first:
 * the answer is false when the person stays, and then neither church service nor view may change under that page.
 */
export async function leavePage(router: Router): Promise<boolean> {
  await router.navigateByUrl(EMPTY_PAGE, { skipLocationChange: true });
  return router.url === EMPTY_PAGE;
}
