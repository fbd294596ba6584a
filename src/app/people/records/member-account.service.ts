import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { Gender } from '@app/core/enums/enums';
import type { MemberModel } from './member-model';
import type { MemberRegistrationStatusDto, RegistrationChurchDto } from './registration-records';

export interface RegisterMemberDto {
  LoginUserEmail: string;
  ChurchId: number | null;
  FirstName: string;
  SecondName: string;
  Mobile: string | null;
  Gender: Gender;
}

export interface RegisterFamilyDto {
  RegistrationChurchId: number | null;
  /** The person who registers comes first. */
  FamilyMembers: MemberModel[];
}

/** Members who register themselves, and what they do with their own account. */
@Injectable({ providedIn: 'root' })
export class MemberAccountService extends BaseApiService {
  constructor() {
    super('MemberAccountService', 'Member/Accounts');
  }

  memberRegister(email: string): Observable<JsonActionResult<MemberRegistrationStatusDto>> {
    return this.postResult('RegisterExistingMember', email, WITHOUT_OVERLAY);
  }

  registerNewMember(dto: RegisterMemberDto): Observable<JsonActionResult> {
    return this.postResult('RegisterNewMember', dto);
  }

  registerFamilyMembers(dto: RegisterFamilyDto): Observable<JsonActionResult<{ Value: string }>> {
    return this.postResult('RegisterFamilyMembers', dto);
  }

  isSsnUsedInSameService(ssn: string, memberId: number): Observable<boolean> {
    return this.getResultData('IsSsnUsedInSameService', { ssn, memberId }, WITHOUT_OVERLAY);
  }

  getAllowedChurchesForRegistration(): Observable<RegistrationChurchDto[] | null> {
    return this.getResultData('GetAllowedChurchesForRegistration');
  }

  canDeleteMyProfile(): Observable<boolean> {
    return this.getResultData('CanDeleteMyProfile');
  }

  deleteMyProfile(dto: { Comment: string; Password: string; Reason: number[] }): Observable<JsonActionResult> {
    return this.postResult('DeleteMyProfile', dto);
  }
}
