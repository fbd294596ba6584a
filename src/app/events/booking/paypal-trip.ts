import { inject, Injectable } from '@angular/core';
import { Storages } from '@app/core/constants/storage-keys';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';

interface Trip {
  bookingId: string;
  owed: number;
}

/** Remembers what a booking owed when its payer left for PayPal: the program is gone until they are back. */
@Injectable({ providedIn: 'root' })
export class PayPalTrip {
  private readonly storage = inject(LocalStoreManager).sessionStorage;

  begin(bookingId: string, owed: number): void {
    this.storage.set(Storages.payPalTrip, { bookingId, owed } satisfies Trip);
  }

  /** What was owed; undefined for somebody who left in another browser. */
  end(bookingId: string): number | undefined {
    const trip = this.storage.get<Trip>(Storages.payPalTrip);
    this.storage.remove(Storages.payPalTrip);
    return trip?.bookingId === bookingId ? trip.owed : undefined;
  }
}
