import type { BookingRequest, GuestDto } from '@app/attendance';
import { BookingMemberStatus } from '@app/core/enums/enums';
import { sumMoney } from '@app/core/utilities/money';
import type { EventTicket } from '../../records/event-edit-vm';
import type { BookingMemberVm } from '../booking-records';

/** The keys of the texts that say why somebody can't be booked. */
export const WHY_NOT: Partial<Record<BookingMemberStatus, string>> = {
  [BookingMemberStatus.Active]: 'eventBookingPage.alreadyBooked',
  [BookingMemberStatus.Prevented]: 'eventBookingPage.AlreadyHadBooking',
  [BookingMemberStatus.NotInMinistry]: 'eventBookingPage.notInMinistry',
  [BookingMemberStatus.NotInGroup]: 'eventBookingPage.notInGroup',
};

type Rows = readonly BookingMemberVm[];

const costs = (ticket: EventTicket | null | undefined) => (ticket?.Price ?? 0) > 0;

/** Guests keep their ids below 0 here, by which their forms find them. */
export function getBookingDto(ScheduleId: number, rows: Rows, filled: BookingRequest | null): BookingRequest {
  return {
    ScheduleId,
    DonationAmount: 0,
    MembersEntries: rows.map(({ MemberId, SelectedTicket, guestInfo }) => ({
      MemberId,
      TicketId: SelectedTicket?.Id ?? null,
      GuestDto: guestInfo ?? null,
      FormUserEntry: filled?.MembersEntries.find((entry) => entry.MemberId === MemberId)?.FormUserEntry ?? null,
    })),
  };
}

/** Where tickets cost, everybody needs one, and at most churches somebody must have one that costs. */
export function ticketProblem(
  rows: Rows,
  tickets: readonly EventTicket[],
  allowsOnlyFree: boolean,
): 'missing' | 'allFree' | null {
  if (!tickets.some(costs)) return null;
  if (rows.some((row) => !row.SelectedTicket)) return 'missing';
  return allowsOnlyFree || rows.some((row) => costs(row.SelectedTicket)) ? null : 'allFree';
}

/** What the tickets cost, as far as the form knows. */
export function priceOf(rows: Rows): number {
  return sumMoney(rows.map((row) => row.SelectedTicket?.Price ?? 0));
}

export function willCost(rows: Rows, tickets: readonly EventTicket[], allowsOnlyFree: boolean): boolean {
  return allowsOnlyFree && rows.length ? rows.some((row) => costs(row.SelectedTicket)) : tickets.some(costs);
}

/** A new guest gets the next id below those of the reservation. */
export function guestRow(guest: GuestDto, rows: Rows, edited?: BookingMemberVm): BookingMemberVm {
  return {
    MemberId: Math.min(0, ...rows.map((row) => row.MemberId)) - 1,
    BookingMemberStatus: BookingMemberStatus.Allowed,
    ...edited,
    MemberFullName: `${guest.FirstName} ${guest.LastName}`,
    guestInfo: guest,
  };
}
