/*
 * Turns permissionTable into true or false flags by asking MemberSecurityService about each grant.
 * The flags are filled on construction and again at each statusChanged; while no settings are
 * loaded, all are false.
 */
import { inject, Injectable } from '@angular/core';
import { MemberSecurityService } from './member-security.service';
import { PermissionSecurityService } from './permission-security.service';
import { Grant, HolderDefinition, PermissionHolders, PermissionName, permissionTable } from './permission-table';

/** The signed-in user's rights, worked out once for each change and shared by all screens. */
@Injectable({ providedIn: 'root' })
export class PermissionService {
  private readonly memberSecurity = inject(MemberSecurityService);
  /**
   * Made once and then only written into: PermissionDirective copies these references, so a new
   * object would leave open screens with old flags.
   */
  private readonly current = Object.fromEntries(Object.keys(permissionTable).map((name) => [name, {}])) as Record<
    PermissionName,
    Record<string, boolean>
  >;

  readonly holders = this.current as PermissionHolders;

  constructor() {
    this.evaluate();
    inject(PermissionSecurityService).statusChanged.subscribe(() => this.evaluate());
  }

  private evaluate(): void {
    for (const [name, { construct, flags }] of Object.entries<HolderDefinition>(permissionTable)) {
      for (const [flag, grants] of Object.entries(flags)) {
        this.current[name as PermissionName][flag] = grants.some((grant) => this.isGranted(construct, grant));
      }
    }
  }

  /**
   * Edit on Members alone makes groups.addMembers true, since that grant names its own construct.
   */
  private isGranted(ownConstruct: string, grant: Grant): boolean {
    const { construct, permission } = typeof grant === 'string' ? { construct: ownConstruct, permission: grant } : grant;
    return this.memberSecurity.isAllowedConstruct(construct, permission);
  }
}
