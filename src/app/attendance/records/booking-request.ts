import type { FormUserEntryDto } from '@app/forms';

export interface GuestDto {
  FirstName: string;
  LastName: string;
  Email: string | null;
  Mobile: string | null;
}

export interface BookingEntry {
  /** Below 0 for a guest. */
  MemberId: number;
  TicketId: number | null;
  GuestDto: GuestDto | null;
  FormUserEntry: FormUserEntryDto | null;
}

export interface BookingRequest {
  ScheduleId: number;
  DonationAmount: number | null;
  MembersEntries: BookingEntry[];
}
