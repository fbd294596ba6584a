import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, Router, RouterStateSnapshot } from '@angular/router';
import { Observable } from 'rxjs';
import { SIGNED_OUT } from '@app/core/state/session.actions';

/** A page that may ask before it is left. */
export interface GuardedPage {
  /** Gets the address that was asked for. */
  canDeactivate?(nextUrl: string): boolean | Observable<boolean>;
}

/** Lets the page itself say whether it may be left. */
@Injectable({ providedIn: 'root' })
export class CanDeactivateGuard {
  private readonly router = inject(Router);

  canDeactivate(
    page: GuardedPage | null,
    _route: ActivatedRouteSnapshot,
    _state: RouterStateSnapshot,
    next: RouterStateSnapshot,
  ): boolean | Observable<boolean> {
    if (this.router.currentNavigation()?.extras.info === SIGNED_OUT) return true;
    return page?.canDeactivate?.(next.url) ?? true;
  }
}
