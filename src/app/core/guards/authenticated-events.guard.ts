import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { map, Observable } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { Storages } from '../constants/storage-keys';
import { MenuService } from '../menu/menu.service';
import { PnNavigation } from '../navigation/pn-navigation';
import { Globals } from '../state/globals';
import { ShownView } from '../state/shown-view';
import { answerOnce } from './answer-once';

/** A visitor sees an event's public page; a signed-in user sees the member area's page of the same event. */
@Injectable({ providedIn: 'root' })
export class AuthenticatedEventsGuard implements CanActivate {
  private readonly auth = inject(AuthService);
  private readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);
  private readonly menu = inject(MenuService);
  private readonly view = inject(ShownView);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean | Observable<boolean> {
    if (!this.auth.isLoggedIn) return true;
    if (this.globals.memberAccess) return this.openMemberPage(url);
    return answerOnce(this.switchToMemberView().pipe(map((isSwitched) => isSwitched && this.openMemberPage(url))));
  }

  private switchToMemberView(): Observable<boolean> {
    return this.auth.getCurrentUserSettings(null, true).pipe(
      map((user) => {
        if (!user) return false;
        this.globals.currentUserSettingsVm = user;
        this.menu.set(user.Menu);
        this.view.choose(Storages.userMemberAccessStatus, user.IsUserWithMemberAccessView);
        return true;
      }),
    );
  }

  private openMemberPage(url: string): false {
    void this.navigation.navigateByUrl(url.replace('events', 'event'));
    return false;
  }
}
