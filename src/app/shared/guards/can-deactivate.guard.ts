import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, Router, RouterStateSnapshot } from '@angular/router';
import { Observable } from 'rxjs';
import type { GuardedPage } from '@app/core/layers/provide-layers';
import { SIGNED_OUT } from '@app/core/state/session.actions';

export type { GuardedPage };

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
    const navigation = this.router.currentNavigation();
    // Before Back and Forward, `LayerHistory` has asked already.
    if (navigation?.trigger === 'popstate' || navigation?.extras.info === SIGNED_OUT) return true;
    return page?.canDeactivate?.(next.url) ?? true;
  }
}
