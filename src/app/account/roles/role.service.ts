/*
 * Passes role requests to the shared API base class, which is given the service's name and its
 * path. Reads go through `getResultData` and are typed as the bare data, whereas writes go through
 * `postResult` and give the whole action result, so that callers can tell how the change went.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { RoleType } from '@app/core/enums/enums';
import type { RoleDto, RoleList, RolesFilter } from './role-records';

/** The roles of the account. */
@Injectable({ providedIn: 'root' })
export class RoleService extends BaseApiService {
  constructor() {
    super('RoleService', 'Core/Role');
  }

  /** A blank role of the type. */
  getRoleDetails(roleType: RoleType): Observable<RoleDto | null> {
    return this.getResultData('GetRoleDetails', { roleType });
  }

  getRoleDetailsById(id: number): Observable<RoleDto | null> {
    return this.getResultData('GetRoleDetailsById', { id });
  }

  createRole(role: RoleDto): Observable<JsonActionResult> {
    return this.postResult('CreateRole', role);
  }

  updateRole(role: RoleDto): Observable<JsonActionResult> {
    return this.postResult('UpdateRole', role);
  }

  /**
   * The id travels in the path and the body is null, so role 7 is posted to `DeleteRole/7`.
   */
  deleteRole(id: number): Observable<JsonActionResult> {
    return this.postResult(`DeleteRole/${id}`, null);
  }

  isRoleNameExist(name: string): Observable<boolean> {
    return this.getResultData('IsRoleNameExist', { name });
  }

  getServiceUserRoles(filter: RolesFilter): Observable<RoleList | null> {
    return this.getResultData('GetServiceUserRoles', { ...filter });
  }
}
