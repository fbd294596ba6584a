import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';
import type { BookingCardVm } from './booking-card-vm';

/** The payload asks for past bookings too. */
export const fetchBookingData = createAction('[Fetching Bookings] Fetch Booking Data', props<{ payload: boolean }>());
export const listBookingData = createAction('[List Bookings] List Booking Data', props<{ payload: BookingCardVm[] }>());

/** The cards outlive the page, so that it shows them at once when it opens again. None until the first answer. */
export const bookingsFeature = createFeature({
  name: 'memberBookings',
  reducer: createReducer(
    { bookingCards: null as BookingCardVm[] | null },
    on(listBookingData, (_, { payload }) => ({ bookingCards: payload })),
  ),
});
