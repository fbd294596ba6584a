import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, Router, RouterStateSnapshot, UrlTree } from '@angular/router';
import { Globals } from '../state/globals';

/** A page of the signed-in area opens under the church service id; an address without it gives way to the one with it. */
@Injectable({ providedIn: 'root' })
export class ServiceIdGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean | UrlTree {
    const target = this.globals.location.addServiceIdWhereNeeded(url, this.globals.currentUserSettingsVm?.CurrentChurchServiceId);
    return target === url || this.router.parseUrl(target);
  }
}
