import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, Router, RouterStateSnapshot } from '@angular/router';
import { map, Observable } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { MenuService } from '../menu/menu.service';
import { PnNavigation } from '../navigation/pn-navigation';
import { isEntryOfRefused } from '../navigation/refused-entry';
import { Globals } from '../state/globals';
import { answerOnce } from './answer-once';

/**
 * A visitor sees an event's public page; a signed-in user sees the member area's page of the same event. Staff get the
 * member's view for it in this tab alone: they have read a link, not chosen how the program opens.
 */
@Injectable({ providedIn: 'root' })
export class AuthenticatedEventsGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly auth = inject(AuthService);
  private readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);
  private readonly menu = inject(MenuService);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean | Observable<boolean> {
    if (!this.auth.isLoggedIn) return true;
    if (this.globals.memberAccess) return this.openMemberPage(url);
    return answerOnce(this.switchToMemberView().pipe(map((isSwitched) => isSwitched && this.openMemberPage(url))));
  }

  private switchToMemberView(): Observable<boolean> {
    // In their own church: the one that the address names may not know them.
    return this.auth.getCurrentUserSettings(this.navigation.CurrentChurchServiceId, true).pipe(
      map((user) => {
        if (!user) return false;
        this.globals.currentUserSettingsVm = user;
        this.menu.set(user.Menu);
        return true;
      }),
    );
  }

  private openMemberPage(url: string): false {
    void this.navigation.navigateByUrl(url.replace('events', 'event'), null, true, false, isEntryOfRefused(this.router));
    return false;
  }
}
