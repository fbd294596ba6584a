import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseApiService } from '@app/core/data/base-api.service';
import { Globals } from '@app/core/state/globals';

/** What the lists of coming events show. */
export interface EventsCardsConfiguration {
  UpcomingEventsDurationInDays: number;
  CanAccessEventsCards: boolean;
}

/** Members and visitors have a controller of their own, with the same methods as the staff's. */
@Injectable({ providedIn: 'root' })
export class EventCommonService extends BaseApiService {
  constructor() {
    const globals = inject(Globals);
    const auth = inject(AuthService);
    super('EventCommonService', () => (globals.memberAccess || !auth.isLoggedIn ? 'Member/Event' : 'Meetings/Schedule'));
  }

  getEventsCardsConfigurations(displayBlockUI = true, churchId = ''): Observable<EventsCardsConfiguration> {
    return this.getResultData('GetEventsCardsConfigurations', { churchId }, { displayBlockUI });
  }
}
