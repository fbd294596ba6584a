/** One of the member's bookings. */
export interface BookingCardVm {
  ScrambledBookingId: string;
  ScrambledScheduleId?: string | null;
  EventName: string;
  CalendarColor: string;
  StartTime: string;
  EndTime: string;
  IsWaitingPayment: boolean;
}
