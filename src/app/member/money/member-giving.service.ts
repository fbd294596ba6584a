import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { MemberGivingFilterDto, MemberPayments, RecurringGivingDto } from '@app/giving';
import type { GridDataSource } from '@app/shared/table/table-records';

/** What the member and the family have given. */
@Injectable({ providedIn: 'root' })
export class MemberGivingService extends BaseApiService {
  constructor() {
    super('MemberGivingService', 'Member/Giving');
  }

  listGivings(filter: MemberGivingFilterDto): Observable<MemberPayments | null> {
    return this.postResultData('ListMemberGivings', filter);
  }

  exportGivings(filter: MemberGivingFilterDto): void {
    this.donwloadFile('ExportGivings', filter);
  }

  listMemberRecurringGivings(filter: MemberGivingFilterDto): Observable<GridDataSource<RecurringGivingDto> | null> {
    return this.postResultData('ListMemberRecurringGivings', filter);
  }

  exportMemberRecurringGivings(filter: MemberGivingFilterDto): void {
    this.donwloadFile('ExportMemberRecurringGivings', filter);
  }

  /** The family's name; empty for somebody without one. */
  getFamilyMembers(): Observable<string | null> {
    return this.getResultData('GetCurrentMemberFamilyName');
  }
}
