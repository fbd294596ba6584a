import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { TicketPaymentsFilter } from '../records/event.service';

export const TICKET_PAYMENTS_CONTROLLER = 'Meetings/PeopleTicketPaymentBulkOperation';

/** With nothing selected, an operation is about all that the filter finds. */
@Injectable({ providedIn: 'root' })
export class PeopleTicketPaymentBulkOperationService extends BaseApiService {
  constructor() {
    super('PeopleTicketPaymentBulkOperationService', TICKET_PAYMENTS_CONTROLLER);
  }

  exportTicketPayments(filter: TicketPaymentsFilter): Subscription {
    return this.donwloadFile('ExportTicketPayments', filter);
  }

  resendBookingEmail(filter: TicketPaymentsFilter): Observable<JsonActionResult<number>> {
    return this.postResult('ResendBookingEmail', filter);
  }
}
