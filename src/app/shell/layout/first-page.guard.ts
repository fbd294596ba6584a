import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, Router } from '@angular/router';
import { catchError, map, Observable, of } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { NoticePages } from '@app/core/constants/actions';
import { answerOnce } from '@app/core/guards/answer-once';
import { MenuService } from '@app/core/menu/menu.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { isEntryOfRefused } from '@app/core/navigation/refused-entry';
import { Globals } from '@app/core/state/globals';
import type { CurrentUserSettings } from '@app/core/state/user-settings';

/** The address of a church service alone leads to the person's first page there; a word that is none to the page that says so. */
@Injectable({ providedIn: 'root' })
export class FirstPageGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly menu = inject(MenuService);
  private readonly navigation = inject(PnNavigation);

  canActivate({ params }: ActivatedRouteSnapshot): boolean | Observable<boolean> {
    const id: string = params['serviceId'];
    const user = this.globals.currentUserSettingsVm;
    if (user && String(user.CurrentChurchServiceId) === id) return this.open(user.Menu.DashboardUrl);
    if (!/^(\d+|[\da-f]{16})$/i.test(id)) return this.open(NoticePages.notFound);
    return answerOnce(
      this.auth.getCurrentUserSettings(id).pipe(
        catchError(() => of(null)),
        map((other) => (String(other?.CurrentChurchServiceId) === id ? this.enter(other!) : this.open(NoticePages.notFound))),
      ),
    );
  }

  private enter(user: CurrentUserSettings): false {
    this.globals.currentUserSettingsVm = user;
    this.menu.set(user.Menu);
    return this.open(user.Menu.DashboardUrl);
  }

  private open(url: string): false {
    void this.navigation.navigateByUrl(url, null, true, false, isEntryOfRefused(this.router));
    return false;
  }
}
