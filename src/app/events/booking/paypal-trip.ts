import { inject, Injectable } from '@angular/core';
import { Storages } from '@app/core/constants/storage-keys';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';

interface Trip {
  bookingId: string;
  owed: number;
  /** What the payer paid, until the service knows of it. */
  paid?: number;
  begun: number;
}

/** A notice that takes longer than an hour may never come. */
const PATIENCE = 60 * 60 * 1000;

/** Remembers what a booking owed when its payer left for PayPal: the program is gone until they are back. */
@Injectable({ providedIn: 'root' })
export class PayPalTrip {
  private readonly storage = inject(LocalStoreManager).sessionStorage;

  begin(bookingId: string, owed: number): void {
    this.keep({ bookingId, owed, begun: Date.now() });
  }

  /** Undefined for somebody who left in another browser. */
  of(bookingId: string): Trip | undefined {
    const trip = this.storage.get<Trip>(Storages.payPalTrip);
    return trip?.bookingId === bookingId && Date.now() < trip.begun + PATIENCE ? trip : undefined;
  }

  /** Back from PayPal before its notice: whoever loads the page again must not be asked to pay a second time. */
  await(bookingId: string, paid: number, owed: number): void {
    this.keep({ begun: Date.now(), ...this.of(bookingId), bookingId, owed, paid });
  }

  end(): void {
    this.storage.remove(Storages.payPalTrip);
  }

  private keep(trip: Trip): void {
    this.storage.set(Storages.payPalTrip, trip);
  }
}
