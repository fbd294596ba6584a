import { inject, Injectable } from '@angular/core';
import { Storages } from '@app/core/constants/storage-keys';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { subtractMoney, sumMoney } from '@app/core/utilities/money';
import { type BookingMoney, knowsPayPalPayment } from './booking-money';

/** What the service said was owed, and what was paid at PayPal since, in one part or several. */
interface Trip {
  owed: number;
  paid: number;
  begun: number;
  /** Until the payer is back from PayPal: whoever goes back to its last page is sent here once more, with nothing new paid. */
  isAway: boolean;
}

/** A notice that takes longer than an hour may never come. */
const PATIENCE = 60 * 60 * 1000;

/**
 * PayPal's notice may reach the service before the payer is back, or long after: nobody may be asked for the same part
 * twice. The program is gone meanwhile, so the browser remembers each booking's payments.
 */
@Injectable({ providedIn: 'root' })
export class PayPalTrip {
  private readonly storage = inject(LocalStoreManager).sessionStorage;

  /** `owed` is what the page shows, without the parts that the service doesn't know of yet. */
  begin(bookingId: string, owed: number): void {
    const paid = this.of(bookingId)?.paid ?? 0;
    this.keep(bookingId, { owed: sumMoney([owed, paid]), paid, begun: Date.now(), isAway: true });
  }

  /** Gives how much of the payments, with one that the payer is just back from, is missing in the service's figures. */
  unnoticed(bookingId: string, booking: BookingMoney, justPaid: number): number {
    const trip = this.of(bookingId);
    const isBack = justPaid > 0 && trip?.isAway !== false;
    const paid = sumMoney([trip?.paid, isBack ? justPaid : 0]);
    const { Remaining } = booking.BookingPageInit;
    const owed = trip?.owed ?? (knowsPayPalPayment(booking, paid) ? sumMoney([Remaining, paid]) : Remaining);
    const missing = Math.min(paid, Math.max(0, subtractMoney(sumMoney([paid, Remaining]), owed)));
    const isAway = !!trip?.isAway && !isBack;
    if (!missing && !isAway) this.storage.remove(keyOf(bookingId));
    else if (isBack) this.keep(bookingId, { owed, paid, begun: trip?.begun ?? Date.now(), isAway });
    return missing;
  }

  private keep(bookingId: string, trip: Trip): void {
    this.storage.set(keyOf(bookingId), trip);
  }

  /** Undefined for somebody who left in another browser. */
  private of(bookingId: string): Trip | undefined {
    const trip = this.storage.get<Trip>(keyOf(bookingId));
    return trip && Date.now() < trip.begun + PATIENCE ? trip : undefined;
  }
}

const keyOf = (bookingId: string) => `${Storages.payPalTrip}-${bookingId}`;
