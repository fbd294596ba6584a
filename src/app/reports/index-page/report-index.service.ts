/*
 * Fetches the groups of report links for the reports store.
 */
import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import { ReportLinkDto } from '@app/shared/link-groups/report-link.dto';

@Injectable({ providedIn: 'root' })
export class ReportIndexService extends BaseApiService {
  constructor() {
    super('ReportIndexService', Actions.Core.Report.pageUrl);
  }

  /** None after a refusal. */
  getReportsLinks(): Observable<ReportLinkDto[] | null> {
    // Null is passed on as it is, so the caller must handle it before going through the groups.
    return this.getResultData('GetReportsLinks');
  }
}
