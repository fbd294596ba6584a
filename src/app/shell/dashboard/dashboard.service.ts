import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { OccurrenceCardVm } from '@app/events';
import { DashboardFollowUpVm, DashboardWidgetDto, DashboardWidgetVm } from './dashboard.records';

const { listFollowUpUrl, getDashboardWidgetsUrl, showHideWidgetsUrl } = Actions.Core.Dashboard;

/** The dashboard's methods, which several controllers share. None of them shows a message. */
@Injectable({ providedIn: 'root' })
export class DashboardService extends BaseApiService {
  constructor() {
    super('DashboardService', '');
  }

  listDashboardSchedules(displayBlockUI: boolean): Observable<OccurrenceCardVm[]> {
    return this.fetch(Actions.Meeting.Schedule.listDashboardSchedulesUrl, displayBlockUI).pipe(asList());
  }

  listThisMonthPendingFollowUps(displayBlockUI: boolean): Observable<DashboardFollowUpVm[]> {
    return this.fetch(listFollowUpUrl, displayBlockUI).pipe(asList());
  }

  getDashboardWidgets(displayBlockUI: boolean): Observable<DashboardWidgetVm[]> {
    return this.fetch(getDashboardWidgetsUrl, displayBlockUI);
  }

  showHideWidgets(items: DashboardWidgetDto[]): Observable<JsonActionResult> {
    return this.postResult(showHideWidgetsUrl, items, { displayBlockUI: false, displayNotification: false });
  }

  private fetch<Data>(method: string, displayBlockUI: boolean): Observable<Data> {
    return this.getResultData(method, {}, { displayBlockUI, displayNotification: false });
  }
}
