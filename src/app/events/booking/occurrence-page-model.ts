import type { QrCodeData } from '@app/shared/qr-code/qr-code-data';
import type { BookingDetailsVm, BookingPageInit, EventInstanceDetailsVm } from './booking-records';

/** A stored booking; the page's parts change its figures in place. */
export interface ShownBooking extends BookingDetailsVm {
  scrambledId: string;
  qrCode: QrCodeData;
}

export class OccurrencePageModel {
  eventVm?: EventInstanceDetailsVm;
  booking?: ShownBooking;
  /** The form of a new booking shows. `memberId` is whom staff came to book for. */
  newBooking?: { openAddGuest: boolean; memberId: number };
  /** The booking that the address names is cancelled, and the event itself isn't open to its holder. */
  cancelledEvent?: string;
  /** The booking was cancelled after something had been paid for it. */
  paidInVain?: BookingPageInit;
  /** The link is old or was cut short. */
  isGone = false;
  /** What the booking costs, when the form had shown another price. */
  changedPrice?: number;
  isBookingInProgress = false;
  /** Why the last try was refused. */
  refusal = '';
  isPaying = false;
  /** These two are not offered on a booking that was opened by its link. */
  isShareVisible = false;
  selfCheckQRCodeObj?: QrCodeData;
}
