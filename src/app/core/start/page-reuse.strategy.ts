import { Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, BaseRouteReuseStrategy } from '@angular/router';

/**
 * A link that leads from a page to the same page of another record keeps the page, which then follows its address. Pages that
 * read the address only once say `isNewPerRecord` and are built anew; a dialog or a query leaves them as they are.
 */
@Injectable({ providedIn: 'root' })
export class PageReuseStrategy extends BaseRouteReuseStrategy {
  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    const isNew = future.data['isNewPerRecord'] && String(future.url) !== String(current.url);
    return !isNew && super.shouldReuseRoute(future, current);
  }
}
