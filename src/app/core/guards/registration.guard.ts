import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, Router } from '@angular/router';
import { map, Observable, of, tap } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { Actions } from '../constants/actions';
import { QueryStrings } from '../constants/addresses';
import { isEntryOfRefused } from '../navigation/refused-entry';
import { Globals } from '../state/globals';
import type { UserRegistrationSettings } from '../state/member-fields';
import { answerOnce } from './answer-once';

/** The registration page that a church designed itself; where it doesn't offer it, the standard page or the login page opens. */
@Injectable({ providedIn: 'root' })
export class RegistrationGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);

  canActivate(route: ActivatedRouteSnapshot): boolean | Observable<boolean> {
    const settings = this.globals.ApplicationSettings;
    if (settings?.IsCustomRegistrationEnabled) {
      return !settings.IsNewRegistrationEnabled || answerOnce(this.isEnabledForTenant());
    }
    if (!settings?.IsNewRegistrationEnabled && !settings?.IsExistingRegistrationEnabled)
      return this.leaveFor(Actions.Account.loginUrl);
    const churchId = route.params[QueryStrings.churchId];
    return this.leaveFor(Actions.CustomRegister.pageUrl, ...(churchId ? [churchId] : []));
  }

  private isEnabledForTenant(): Observable<boolean> {
    return this.loadSettings().pipe(
      map((settings) => !!settings?.IsCustomRegistrationEnabled || this.leaveFor(Actions.Account.loginUrl)),
    );
  }

  private loadSettings(): Observable<UserRegistrationSettings | null> {
    const held = this.globals.UserRegistrationSettingsVm;
    if (held) return of(held);
    return this.auth
      .getTenantUserRegistrationSettings()
      .pipe(tap((settings) => (this.globals.UserRegistrationSettingsVm = settings ?? null)));
  }

  private leaveFor(...path: string[]): false {
    void this.router.navigate(path, { replaceUrl: isEntryOfRefused(this.router) });
    return false;
  }
}
