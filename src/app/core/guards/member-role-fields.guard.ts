import { inject, Injectable } from '@angular/core';
import { CanActivate } from '@angular/router';
import { map, Observable } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { Globals } from '../state/globals';
import { answerOnce } from './answer-once';

/** Loads what members may do with their own record before the profile opens. */
@Injectable({ providedIn: 'root' })
export class MemberRoleFieldsGuard implements CanActivate {
  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);

  canActivate(): boolean | Observable<boolean> {
    // Not `memberAccess`: that holds for staff too, as soon as the address is the profile's.
    if (this.globals.loggedInMemberAccess || this.globals.myProfileFieldsPermissionsViewModel) return true;
    return answerOnce(
      this.auth.getMemberRoleFieldsConfigurations().pipe(
        map((rights) => {
          this.globals.myProfileFieldsPermissionsViewModel = rights ?? null;
          return true;
        }),
      ),
    );
  }
}
