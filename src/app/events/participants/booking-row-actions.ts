import { inject, Injectable } from '@angular/core';
import { QueryStrings } from '@app/core/constants/addresses';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ScreenRequests } from '@app/shared/requests/screen-requests';
import { CancelQuestion } from '../booking/cancel-question';
import { EventCommonService } from '../event-common.service';
import { type CancelBookingRequest, ScheduleService } from '../records/schedule.service';

export function bookingPath(page: 'event' | 'events', scrambledScheduleId: string, scrambledBookingId: string): string {
  return `/${page}/${scrambledScheduleId || 0}?${QueryStrings.bookingId}=${scrambledBookingId}`;
}

/** What staff do with a booking from both lists of an occurrence. */
@Injectable({ providedIn: 'root' })
export class BookingRowActions {
  private readonly bookings = inject(EventCommonService);
  private readonly cancelQuestion = inject(CancelQuestion);
  private readonly hub = inject(ModalCommunication);
  private readonly navigation = inject(PnNavigation);
  private readonly service = inject(ScheduleService);

  /** The dialog closes and leaves the address alone, since that is another page's by then. */
  open(scrambledScheduleId: string, scrambledBookingId: string): void {
    void this.navigation.navigate(bookingPath('event', scrambledScheduleId, scrambledBookingId));
    this.hub.closeModalDialog();
  }

  cancel(
    requests: ScreenRequests,
    question: string,
    scrambledBookingId: string,
    request: CancelBookingRequest,
    done: () => void,
  ): void {
    const placeId = request.DeleteAllBooking ? undefined : (request.SubmissionId ?? undefined);
    requests.ask(this.bookings.getBookingDetails(scrambledBookingId), (booking) => {
      if (!booking) return;
      requests.confirmAndSave(
        { msg: this.cancelQuestion.about(question, booking.BookingPageInit, placeId), cancelKey: 'common.No' },
        () => this.service.cancelBooking(request),
        () => {
          done();
          this.hub.announceEventInstancesUpdated();
        },
      );
    });
  }
}
