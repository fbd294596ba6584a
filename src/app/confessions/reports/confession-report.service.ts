import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  ConfessionRateFilter,
  LateConfessionMemberDto,
  MemberConfessionFilterDto,
  MemberConfessionRow,
} from '../records/report-records';

@Injectable({ providedIn: 'root' })
export class ConfessionReportService extends BaseApiService {
  constructor() {
    super('ConfessionReportService', Actions.Confession.Report.pageUrl);
  }

  listMemberConfession(filter: MemberConfessionFilterDto): Observable<GridDataSource<MemberConfessionRow> | null> {
    return this.postResultData('ListMemberConfession', { ...filter });
  }

  exportMemberConfession(filter: MemberConfessionFilterDto): void {
    this.donwloadFile('ExportMemberConfession', filter);
  }

  /** The answer is the plain list. */
  readConfessionRate(filter: ConfessionRateFilter): Observable<RateChartPoint[]> {
    return this.getResult('ConfessionRateRead', { ...filter }).pipe(asList());
  }

  /** The rows come without a result record around them; a refusal has no `Data`. */
  listLateConfessionMembers(): Observable<GridDataSource<LateConfessionMemberDto>> {
    const answer: Observable<unknown> = this.getResult('ListLateConfessionMembers', {}, { displayBlockUI: false });
    return answer as Observable<GridDataSource<LateConfessionMemberDto>>;
  }
}
