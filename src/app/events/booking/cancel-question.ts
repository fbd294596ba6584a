import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { paidTooMuch } from './booking-money';
import type { BookingPageInit } from './booking-records';

/** The question before a booking, or one place of it, is cancelled names what is to be given back then. */
@Injectable({ providedIn: 'root' })
export class CancelQuestion {
  private readonly currency = new PnCurrencyPipe();
  private readonly translate = inject(TranslateService);

  about(question: string, page: BookingPageInit, placeId?: number): string {
    const amount = paidTooMuch(page, placeId);
    if (!amount) return question;
    const label = this.translate.instant('eventParticipants.toGiveBack');
    const value = this.currency.transform(amount, page.CurrencySymbol, true);
    return `${question}<br>${this.translate.instantHtml('common.labelled', { label, value })}`;
  }
}
