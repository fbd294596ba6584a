import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { QueryStrings } from '@app/core/constants/addresses';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  AuditLogFilterDto,
  AuditLogItem,
  RevisionDetailsVm,
  RevisionMembersFilterDto,
  RevisionMemberVm,
} from './revision-records';

/** Who changed what. A revision is one saved action of one user. */
@Injectable({ providedIn: 'root' })
export class AuditLogsService extends BaseApiService {
  constructor() {
    super('AuditLogsService', 'Core/AuditLogs');
  }

  initLogsPage(): Observable<{ IsSuperAdmin: boolean } | null> {
    return this.getResultData('InitLogsPage');
  }

  getLogs(filter: AuditLogFilterDto): Observable<GridDataSource<AuditLogItem>> {
    return this.postResultData('GetLogs', filter);
  }

  membersRevision(filter: RevisionMembersFilterDto): Observable<GridDataSource<RevisionMemberVm>> {
    return this.getResultData('MembersRevision', { ...filter });
  }

  revisionDetails(entityId: number, revId: number): Observable<RevisionDetailsVm> {
    return this.getResultData('RevisionDetails', { [QueryStrings.entityId]: entityId, [QueryStrings.revisionId]: revId });
  }
}
