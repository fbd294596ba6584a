import { Injectable } from '@angular/core';
import { defer, type Observable, of, tap } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  ChurchServiceUserDto,
  EditUserVm,
  NewUserEmailVm,
  ServiceRolesVm,
  UserDto,
  UserInvitationDto,
  UserRoleChange,
  UserRoleDto,
  UserRolesDetailsVm,
  UsersFilterDto,
  UsersPageVm,
} from './user-records';

/** The users of a church service and their roles in its ministries. A user is named by the id of the membership. */
@Injectable({ providedIn: 'root' })
export class UsersService extends BaseApiService {
  private usersPage: UsersPageVm | null = null;

  constructor() {
    super('UsersService', 'Account');
  }

  clearCachedData(): void {
    this.usersPage = null;
  }

  initUsersPage(): Observable<UsersPageVm | null> {
    return defer(() =>
      this.usersPage
        ? of(this.usersPage)
        : this.getResultData<UsersPageVm | null>('InitUsersPage').pipe(tap((page) => (this.usersPage = page))),
    );
  }

  getlistChurchServiceUsers(
    filter: UsersFilterDto,
    displayBlockUI = true,
  ): Observable<GridDataSource<ChurchServiceUserDto> | null> {
    return this.postResultData('ListChurchServiceUsers', filter, { displayBlockUI });
  }

  exportUsers(filter: UsersFilterDto): void {
    this.donwloadFile('ExportUsers', filter);
  }

  /** Yields nothing when neither a person nor a user matches. */
  newUserSearch(email: string, memberId: number): Observable<NewUserEmailVm | null> {
    return this.getResultData('NewUserSearch', { email, memberId }, { ...WITHOUT_OVERLAY, displayNotification: false });
  }

  getUserRoles(): Observable<KeyValue<number, string>[]> {
    return this.getResultData('GetChurchServiceRolesKeyValue', {}, WITHOUT_OVERLAY).pipe(asList());
  }

  sendNewUserInvitation(user: UserInvitationDto): Observable<JsonActionResult> {
    return this.postResult('SendNewUserInvitation', user);
  }

  editUser(id: number, displayBlockUI = false): Observable<EditUserVm | null> {
    return this.getResultData('EditUser', { id }, { displayBlockUI });
  }

  createUser(user: UserDto): Observable<JsonActionResult> {
    return this.postResult('CreateUser', user);
  }

  updateUser(user: UserDto): Observable<JsonActionResult> {
    return this.postResult('UpdateUser', user);
  }

  getRolesByServiceId(serviceId: number, userId = 0, includeMemberAccessAnyway = false): Observable<ServiceRolesVm | null> {
    return this.getResultData('GetRolesByServiceId', { serviceId, userId, includeMemberAccessAnyway });
  }

  /** 0 stands for a new user. */
  getAvailableServicesForUserByUserId(userId: number): Observable<KeyValue<number, string>[] | null> {
    return this.getResultData(`GetAvailableServicesForUserByUserId/${userId}`);
  }

  getUserRolesDetails(userId: number): Observable<UserRolesDetailsVm | null> {
    return this.getResultData(`GetUserRolesOnAllMinistries/${userId}`);
  }

  addUpdateUserRole(role: UserRoleChange): Observable<JsonActionResult<UserRolesDetailsVm>> {
    return this.postResult('AddUpdateUserRole', role);
  }

  deleteUserRole(role: UserRoleDto): Observable<JsonActionResult<UserRolesDetailsVm>> {
    return this.postResult('DeleteUserRole', role);
  }
}
