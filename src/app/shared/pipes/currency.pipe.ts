import { formatCurrency } from '@angular/common';
import { inject, LOCALE_ID, Pipe, PipeTransform } from '@angular/core';
import { Globals } from '@app/core/state/globals';
import { CurrencyService } from '@app/core/utilities/currency.service';

/** Keeps an amount and its Arabic symbol together in any text. */
const RIGHT_TO_LEFT = '\u200F';
/** A locale that writes amounts the way euro countries do; the start registers its data. */
const EURO_LOCALE = 'eu';

/** Money in the church's currency, or in the one given. */
@Pipe({ name: 'pnCurrency' })
export class PnCurrencyPipe implements PipeTransform {
  private readonly globals = inject(Globals);
  private readonly currencies = inject(CurrencyService);
  private readonly locale = inject(LOCALE_ID);

  transform(amount: number | string | null | undefined, currency?: string | null, twoDecimals = false): string {
    if (amount === null || amount === undefined || amount === '') return '';
    const symbol = currency || this.globals.currentUserSettingsVm?.CurrencySymbol || '';
    if (this.currencies.isEgyptCurrency(symbol)) return `${RIGHT_TO_LEFT}${amount} ${symbol}${RIGHT_TO_LEFT}`;
    const locale = this.currencies.isEuroCurrency(symbol) ? EURO_LOCALE : this.locale;
    return formatCurrency(Number(amount), locale, symbol, undefined, twoDecimals ? '1.2-2' : '1.0-2');
  }
}
