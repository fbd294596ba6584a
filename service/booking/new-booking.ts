import type { Occurrence } from '../events/occurrences';
import { newScrambledId } from '../events/scrambled-id';
import { momentText } from '../framework/days';
import { Store } from '../framework/store';
import { BookedPlace, bookedPlaces, Booking, bookings } from './records';

export type NewPlace = Pick<BookedPlace, 'MemberId' | 'Guest' | 'Ticket' | 'FormResponseId'>;

/** Stores a booking with its places. Whether they may be booked is for the caller to ask. */
export function addBooking(
  store: Store,
  { event, schedule }: Required<Pick<Occurrence, 'event' | 'schedule'>>,
  places: readonly NewPlace[],
  parts: Partial<Omit<Booking, 'Id'>>,
): Booking {
  const CreateDate = parts.CreateDate ?? momentText(store.clock.now);
  const common = { ChurchServiceId: event.ChurchServiceId, EventId: event.Id, ScheduleId: schedule.Id, CreateDate };
  const booking = store.add(bookings, {
    ...common,
    ScrambledId: newScrambledId(),
    CreatedById: null,
    PaidCents: 0,
    DonationCents: 0,
    IsDonationPaid: false,
    IsDonationRecorded: false,
    Method: null,
    LastDigits: '',
    CheckNo: '',
    ...parts,
  });
  for (const place of places)
    store.add(bookedPlaces, { ...common, ...place, BookingId: booking.Id, CancelDate: null, CancelledById: null });
  return booking;
}
