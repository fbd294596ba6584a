import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { MemberSecurityService } from '../permissions/member-security.service';
import { RefusedPageService } from './refused-page.service';

/** Pages for administrators (`needAdmin`), or for who holds `permissionSlug` on `constructSlug`. */
@Injectable({ providedIn: 'root' })
export class PermissionGuard implements CanActivate {
  private readonly memberSecurity = inject(MemberSecurityService);
  private readonly refusedPage = inject(RefusedPageService);

  canActivate({ data }: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    const isAllowed = data['needAdmin']
      ? this.memberSecurity.isAdminOrOwner()
      : this.memberSecurity.isAllowedConstruct(data['constructSlug'] ?? '', data['permissionSlug'] ?? '');
    return isAllowed || this.refusedPage.refuse(url);
  }
}
