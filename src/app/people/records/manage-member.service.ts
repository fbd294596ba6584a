import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import type { MemberModel } from './member-model';
import type { MemberVm } from './member-vm';

const { Member } = Actions.Core;

/** Loads and saves one person: any of the church's for staff, the own profile in the member area. */
@Injectable({ providedIn: 'root' })
export class ManageMemberService extends BaseApiService {
  private readonly globals = inject(Globals);

  constructor() {
    super('ManageMemberService', '');
  }

  editMember(id: number, displayBlockUI = false): Observable<MemberVm> {
    const path = this.globals.memberAccess ? Member.editMemberPageUrl : Member.editPageUrl;
    return this.getResultData(path, { id }, { displayBlockUI });
  }

  newMember(cityId = 0): Observable<MemberVm> {
    return this.getResultData(Member.newMember, { cityId }, { displayBlockUI: false });
  }

  /** On success `ResultData` is the new full name; with "modelStateError" it is what is wrong, one text each. */
  updateMember(member: MemberModel): Observable<JsonActionResult<string>> {
    return this.postResult(this.globals.memberAccess ? Member.updateMemberPageUrl : Member.updateUrl, member);
  }

  /** On success `ResultData` is the new person's id and name, or from quick attendance the line of its list. */
  createMember(member: MemberModel): Observable<JsonActionResult> {
    return this.postResult(Member.createUrl, member);
  }

  copyMembersToCurrentChurchService(dto: { MemberIds: number[]; GroupIds: number[] }): Observable<JsonActionResult> {
    return this.postResult(Member.copyMembersToCurrentChurchServiceUrl, dto);
  }
}
