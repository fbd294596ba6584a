import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { asList } from '../data/as-list';
import { BaseApiService } from '../data/base-api.service';
import { quietly } from '../data/failures';
import type { JsonActionResult } from '../data/json-action-result';
import { KeyValue } from '../data/key-value';
import { SILENT, WITHOUT_OVERLAY } from '../data/request-flags';
import type { PendingInvitation } from './pending-invitation';

/** Users, invitations, the churches of a diocese, and signing off. */
@Injectable({ providedIn: 'root' })
export class AccountService extends BaseApiService {
  constructor() {
    super('AccountService', 'Account');
  }

  deleteAccount(data: unknown): Observable<JsonActionResult> {
    return this.postResult('CancelAccount', data, SILENT);
  }

  bulkInviteUsers(data: unknown): Observable<JsonActionResult> {
    return this.postResult('BulkInviteUsers', data);
  }

  getUsers(searchText: string): Observable<KeyValue<number, string>[]> {
    return this.getResultData('GetUsers', { searchText }, WITHOUT_OVERLAY).pipe(asList());
  }

  getCurrentMinistryMembersHaveAccounts(searchText: string): Observable<KeyValue<number, string>[]> {
    return this.getResultData('GetCurrentMinistryMembersHaveAccounts', { searchText }, WITHOUT_OVERLAY).pipe(asList());
  }

  deleteUser(data: unknown): Observable<JsonActionResult> {
    return this.postResult('DeleteMembership', data);
  }

  getMembersAllowedForUserInvitation(data: unknown): Observable<unknown> {
    return this.postResultData('GetMembersAllowedForUserInvitation', data, WITHOUT_OVERLAY);
  }

  deleteRefreshToken(refreshToken: string, accessToken: string): Observable<JsonActionResult> {
    return this.postResult('DeleteRefreshToken', new KeyValue(refreshToken, accessToken), SILENT);
  }

  getDioceseChurchServices<List>(): Observable<List | null> {
    return this.getResultData('GetDioceseChurchServices');
  }

  editChurch<Church>(id: number | string): Observable<Church> {
    return this.getResultData(`EditChurch/${encodeURIComponent(id)}`);
  }

  editCurrentChurch<Church>(): Observable<Church> {
    return this.getResultData('EditCurrentChurch');
  }

  addUpdateSubChurch<Row>(data: unknown): Observable<JsonActionResult<Row>> {
    return this.postResult('AddUpdateSubChurch', data);
  }

  deletechurchService(scrambledId: string): Observable<JsonActionResult<string | null>> {
    return this.postResult('DeleteMinistry', { MinistryIdScrambled: scrambledId });
  }

  /** A check that can't be made holds up no form: the service checks again when it is sent. */
  registerationEmailAvailable(email: string): Observable<JsonActionResult> {
    return this.getResult('RegisterationEmailAvailable', { email }, WITHOUT_OVERLAY).pipe(quietly());
  }

  getSingleTimeToken(): Observable<JsonActionResult<string>> {
    return this.getResult('GetSingleTimeToken', {}, WITHOUT_OVERLAY);
  }

  getUserToken(singleTimeToken: string): Observable<JsonActionResult<string>> {
    return this.changeByGet('GetUserToken', { singleTimeToken }, WITHOUT_OVERLAY);
  }

  resendEmailVerification(): Observable<JsonActionResult> {
    return this.postResult('ResendEmailVerification', null);
  }

  getCurrentUserPendingInvitation(): Observable<PendingInvitation | null> {
    return this.getResultData('GetCurrentUserPendingInvitation', {}, { ...WITHOUT_OVERLAY, isUnasked: true });
  }

  acceptRejectInvitation(data: unknown): Observable<unknown> {
    return this.postResultData('AcceptRejectInvitation', data);
  }

  createRateExperience(data: unknown): Observable<unknown> {
    return this.postResultData('CreateRateExperience', data, WITHOUT_OVERLAY);
  }

  getChurchServiceMembersHaveAccounts(searchText: string, churchServiceId: number | string): Observable<unknown> {
    return this.getResultData('GetChurchServiceMembersHaveAccounts', { searchText, churchServiceId }, WITHOUT_OVERLAY);
  }
}
