import { Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { Observable } from 'rxjs';

/** A page that may ask before it is left. */
export interface GuardedPage {
  /** Gets the address that was asked for. */
  canDeactivate?(nextUrl: string): boolean | Observable<boolean>;
}

/** Lets the page itself say whether it may be left. */
@Injectable({ providedIn: 'root' })
export class CanDeactivateGuard {
  canDeactivate(
    page: GuardedPage | null,
    _route: ActivatedRouteSnapshot,
    _state: RouterStateSnapshot,
    next: RouterStateSnapshot,
  ): boolean | Observable<boolean> {
    return page?.canDeactivate?.(next.url) ?? true;
  }
}
