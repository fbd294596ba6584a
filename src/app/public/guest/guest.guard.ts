/*
 * Admits a visitor to the guest page if the address names a church or the settings ask for the
 * page, and sends others to the login page. Settings that are missing count as no guest page.
 */
import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, Router } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { isEntryOfRefused } from '@app/core/navigation/refused-entry';
import { Globals } from '@app/core/state/globals';

/** A church may do without a guest page: its visitors begin at the login page. */
@Injectable({ providedIn: 'root' })
export class GuestGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);

  canActivate({ params }: ActivatedRouteSnapshot): boolean {
    if (params[QueryStrings.churchId] || this.globals.ApplicationSettings?.ShowGuestView) return true;
    // Starts a navigation of its own without waiting for it; the false below ends the current one.
    void this.router.navigateByUrl(Actions.Account.loginUrl, { replaceUrl: isEntryOfRefused(this.router) });
    return false;
  }
}
