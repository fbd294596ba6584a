import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  DoneFollowupSearchFilterVm,
  DoneFollowupsStatisticsVm,
  FollowupStatisticsFilterVm,
  FollowupStatisticsPageVm,
  FollowupStatisticsRow,
} from '../records/report-records';

@Injectable({ providedIn: 'root' })
export class FollowupStatisticsService extends BaseApiService {
  constructor() {
    super('FollowupStatisticsService', 'Core/Report');
  }

  initializeFollowupStatisticsReportPage(): Observable<FollowupStatisticsPageVm | null> {
    return this.getResultData('InitializeFollowupStatisticsReportPage');
  }

  listFollowupStatisticsGrid(filter: FollowupStatisticsFilterVm): Observable<GridDataSource<FollowupStatisticsRow> | null> {
    return this.postResultData('ListFollowupStatisticsGrid', filter);
  }

  listDoneFollowupsStatistics(filter: DoneFollowupSearchFilterVm): Observable<DoneFollowupsStatisticsVm | null> {
    return this.postResultData('ListDoneFollowupsStatistics', filter);
  }

  exportFollowupStatisticsGrid(filter: FollowupStatisticsFilterVm): void {
    this.donwloadFile('ExportFollowupStatisticsGrid', filter);
  }
}
