/*
 * Sends the requests that a member or visitor makes about events: reading bookings and public
 * occurrences, storing an occurrence ahead of a booking, checking in and paying. Each method
 * passes an action name and its values to a helper inherited from `BaseApiService`, which gets the
 * service's two names in the constructor. The reads and the storing go through the `ResultData`
 * helpers, while check-in and payment hand back the whole `JsonActionResult`, so a caller must
 * look at the outcome itself.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { OccurrenceCardVm } from '../occurrence-card-vm';
import type { SelfCheckInDto } from './attendance';

export interface ChargeBookingRequest {
  BookingId: number;
  /** Shows that the caller holds the booking. */
  ScrambledBookingId: string;
  PaymentAmount: number;
  PaymentSettingId: number | null;
  SavePaymentSettings: boolean;
  PaymentCustomer: object | null;
}

/** The events' side for members and visitors. Where the answer belongs to booking or check-in, the caller names its record. */
@Injectable({ providedIn: 'root' })
export class MemberEventService extends BaseApiService {
  constructor() {
    super('EventService', 'Member/Event');
  }

  getMyBooking<Answer>(displayAll: boolean): Observable<Answer> {
    return this.getResultData('GetMyBooking', { displayAll });
  }

  /** Stores the occurrence of that day ("YYYY-MM-DD"), unless it is stored already. */
  createScheduleBeforeBooking(eventId: number, scheduleDate: string): Observable<OccurrenceCardVm | null> {
    // The values travel in the address and the body stays empty; the event 12 gives
    // `eventId=12&scheduleDate=2026-03-09`.
    const query = new URLSearchParams({ eventId: String(eventId), scheduleDate });
    return this.postResultData(`CreateScheduleBeforeBooking?${query}`, {});
  }

  getPublicEventsPage(churchId: string, calendars = ''): Observable<OccurrenceCardVm[] | null> {
    return this.getResultData('GetPublicEventsPage', { churchId, calendars }, { displayBlockUI: false });
  }

  getPublicEventsInstances(displayBlockUI: boolean): Observable<OccurrenceCardVm[]> {
    // Through `asList` the declared answer is a plain list, whereas callers of
    // `getPublicEventsPage` have to deal with null.
    return this.getResultData('GetPublicEventsInstances', {}, { displayBlockUI }).pipe(asList());
  }

  listMemberFamilyForSelfCheckIn<Answer>(scheduleId: number): Observable<Answer> {
    return this.getResultData('ListMemberFamilyForSelfCheckIn', { scheduleId });
  }

  selfCheckIn(dto: SelfCheckInDto): Observable<JsonActionResult<unknown>> {
    return this.postResult('SelfCheckIn', dto, { displayBlockUI: false, displayNotification: false });
  }

  chargeBooking<Answer>(request: ChargeBookingRequest): Observable<JsonActionResult<Answer>> {
    // Only the notification is switched off here, not the blocking display as in `selfCheckIn`.
    return this.postResult('ChargeBooking', request, { displayNotification: false });
  }
}
