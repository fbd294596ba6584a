import { Injectable } from '@angular/core';

/** Tells the currencies whose symbol is written after the amount. */
@Injectable({ providedIn: 'root' })
export class CurrencyService {
  isEgyptCurrency(symbol: string | null | undefined): boolean {
    return !!symbol?.includes('ج.م');
  }

  isEuroCurrency(symbol: string | null | undefined): boolean {
    return !!symbol?.includes('€');
  }
}
