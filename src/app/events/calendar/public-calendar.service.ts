import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { PublicCalendarVm } from '../records/calendar-item';

@Injectable({ providedIn: 'root' })
export class PublicCalendarService extends BaseApiService {
  constructor() {
    super('PublicCalendarService', 'Public/Calendar');
  }

  listCalendars(churchId: string): Observable<PublicCalendarVm | null> {
    return this.getResultData('ListCalendars', { pnId: churchId });
  }
}
