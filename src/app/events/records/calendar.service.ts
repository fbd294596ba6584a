import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { CalendarRequest, CalendarVm } from './calendar-vm';

/** A change answers the whole list as it then is. */
@Injectable({ providedIn: 'root' })
export class CalendarService extends BaseApiService {
  constructor() {
    super('CalendarService', 'Core/Calendar');
  }

  listCalendars(excludeNotAllowedToAddEvents: boolean): Observable<CalendarVm[]> {
    return this.getResultData('ListCalendars', { excludeNotAllowedToAddEvents }).pipe(asList());
  }

  createCalendar(calendar: CalendarRequest, options?: RequestOptions): Observable<JsonActionResult<CalendarVm[]>> {
    return this.postResult('Create', calendar, options);
  }

  updateCalendar(calendar: CalendarRequest): Observable<JsonActionResult<CalendarVm[]>> {
    return this.postResult('Update', calendar);
  }

  isCalendarNameExist(calendar: CalendarRequest): Observable<boolean> {
    return this.postResultData('IsCalendarNameExist', calendar);
  }

  deleteCalendar(id: number): Observable<JsonActionResult<CalendarVm[]>> {
    return this.postResult(`Delete/${id}`, null);
  }
}
