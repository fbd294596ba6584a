import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { Security } from '../constants/security';
import { MemberSecurityService } from '../permissions/member-security.service';
import { RefusedPageService } from './refused-page.service';

/** The forms list is open to who may read forms, and to group leaders. */
@Injectable({ providedIn: 'root' })
export class FormsGuard implements CanActivate {
  private readonly memberSecurity = inject(MemberSecurityService);
  private readonly refusedPage = inject(RefusedPageService);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    const { Read, groupLeaderView } = Security.Permissions;
    const isAllowed = [Read, groupLeaderView].some((permission) =>
      this.memberSecurity.isAllowedConstruct(Security.Constructs.Forms, permission),
    );
    return isAllowed || this.refusedPage.leave(url);
  }
}
