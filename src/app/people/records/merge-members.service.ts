import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { MergeDuplicatesFilter } from '@app/core/enums/enums';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import type { DuplicateMemberVm, DuplicatesVm } from '../merge/duplicate-member-vm';

/** A person to choose, with what tells namesakes apart. */
export interface LightMember {
  Id: number;
  Name: string;
  Photo: string | null;
  Birthday: string | null;
  Mobile: string | null;
  Address: string;
  /** The names of the church services to which the person belongs. */
  Churches: string[];
}

export interface LightMembersRequest {
  SearchText: string;
  IncludeArchived: boolean;
  ExcludedMembersIds: number[];
  /** In all church services of the account. */
  SearchInAccount: boolean;
}

@Injectable({ providedIn: 'root' })
export class MergeMembersService extends BaseApiService {
  constructor() {
    super('MergeMembersService', 'Core/Member');
  }

  getDuplicateMembers(
    excludeSameFamilyMembers: boolean,
    mergeDuplicatesFilter: MergeDuplicatesFilter,
  ): Observable<DuplicatesVm[] | null> {
    return this.getResultData('GetDuplicateMembers', { excludeSameFamilyMembers, mergeDuplicatesFilter });
  }

  /** Merges each group into its person with `IsSelected`. */
  fixDuplicateMembers(groups: DuplicateMemberVm[][]): Observable<JsonActionResult> {
    return this.postResult('FixDuplicateMembers', groups, { displayNotification: false }).pipe(tellRefusal());
  }

  fixMergeMemberManually(from: number, to: number): Observable<JsonActionResult> {
    return this.postResult('FixMergeMemberManually', { from, to }, { displayNotification: false }).pipe(tellRefusal());
  }

  listLightMembersByName(request: LightMembersRequest): Observable<LightMember[]> {
    return this.lookUp('ListLightMembersByName', request);
  }

  listLightMembersWithMetaData(request: LightMembersRequest): Observable<LightMember[]> {
    return this.lookUp('ListLightMembersWithMetaData', request);
  }

  /** These methods answer the plain list. */
  private lookUp(methodName: string, request: LightMembersRequest): Observable<LightMember[]> {
    return this.postResult(methodName, request, { displayBlockUI: false }).pipe(asList());
  }
}
