import { inject, Pipe, PipeTransform } from '@angular/core';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import type { EventTicket } from '../records/event-edit-vm';

/** "Adult - $120"; an event's only ticket type has no name. The host provides `PnCurrencyPipe`. */
@Pipe({ name: 'ticketText' })
export class TicketTextPipe implements PipeTransform {
  private readonly currency = inject(PnCurrencyPipe);

  transform({ Label, Price }: EventTicket, symbol?: string): string {
    return [Label, this.currency.transform(Price, symbol, !Number.isInteger(Price))].filter(Boolean).join(' - ');
  }
}
