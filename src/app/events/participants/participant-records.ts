import type { PaymentMethodType } from '@app/core/enums/enums';
import type { GridDataSource } from '@app/shared/table/table-records';

/** One ticket of a booking or, where nobody books, one person. */
export type EventParticipantRow = {
  /** Not above 0 for a guest. */
  Id: number;
  FullName: string;
  PhotoPath: string;
  Mobile: string | null;
  Email: string;
  IsGuest: boolean;
  SubmissionId: number;
  ScrambledBookingId: string;
  /** 0 when no form was filled. */
  FormResponseId: number;
  BookingTicketsCount: number;
};

interface ListedOccurrence {
  IsCancelAllowed: boolean;
  /** 0 for an occurrence that is not stored. */
  ScheduleId: number;
  ScrambledScheduleId: string;
}

export interface EventParticipantsVm extends ListedOccurrence {
  IsBookingEnabled: boolean;
  ScheduleDate: string | null;
  IsAnonymousBookingAllowed: boolean;
  Participants: GridDataSource<EventParticipantRow>;
}

export interface BookingPaymentRow {
  BookingId: number;
  ScrambledBookingId: string;
  DisplayName: string;
  PhotoPath: string;
  /** 0 for a guest. */
  MemberId: number;
  SubmissionId: number;
  NumberOfTickets: number;
  PaymentMethod: PaymentMethodType | null;
  CheckNo: string;
  /** These two are about the tickets alone. */
  Paid: number;
  /** Below 0 it is to be given back. */
  Remaining: number;
  DonationAmount: number;
}

export interface PaymentTicketsVm extends ListedOccurrence {
  TotalAmount: number;
  Paid: number;
  Remaining: number;
  Donation: number;
  IsTicketPaymentAllowed: boolean;
  IsDonationEnabled: boolean;
  BookingPaymentsList: GridDataSource<BookingPaymentRow>;
}
