import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import type { BookingRequest } from '@app/attendance';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import type { BookingDetailsVm, BookingPageInit, CreateBookingResult, EventInstanceDetailsVm } from './booking/booking-records';
import type { CancelBookingRequest } from './records/schedule.service';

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

  getPublicEventDetails(scrambledId: string): Observable<EventInstanceDetailsVm | null> {
    return this.getResultData('GetEventInstanceDetails', { scheduleId: scrambledId });
  }

  /** A search, also an empty one, leaves the screen free. */
  initializeBookingPage(scheduleId: number, searchText?: string, memberId = 0): Observable<BookingPageInit | null> {
    const query = { scheduleId, searchText: searchText ?? '', ...(memberId > 0 && { memberId }) };
    return this.getResultData('InitializeBookingPage', query, { displayBlockUI: searchText === undefined });
  }

  /** Its message is for the page to show: a refusal stays until the next try. */
  createBooking(request: BookingRequest): Observable<JsonActionResult<CreateBookingResult | null>> {
    return this.postResult('CreateBooking', request, { displayNotification: false });
  }

  getBookingDetails(scrambledId: string): Observable<BookingDetailsVm | null> {
    return this.getResultData('GetBookingDetails', { bookingId: scrambledId });
  }

  cancelBooking(request: CancelBookingRequest): Observable<JsonActionResult<unknown>> {
    return this.postResult('CancelBooking', request);
  }

  getEventsCardsConfigurations(displayBlockUI = true, churchId = ''): Observable<EventsCardsConfiguration> {
    return this.getResultData('GetEventsCardsConfigurations', { churchId }, { displayBlockUI });
  }
}
