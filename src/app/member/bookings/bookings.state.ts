import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';
import type { BookingCardVm } from './booking-card-vm';

/** The payload asks for past bookings too. */
export const fetchBookingData = createAction('[Fetching Bookings] Fetch Booking Data', props<{ payload: boolean }>());
export const listBookingData = createAction('[List Bookings] List Booking Data', props<{ payload: BookingCardVm[] }>());

/** The cards outlive the page, so that it shows them at once when it opens again. */
export const bookingsFeature = createFeature({
  name: 'memberBookings',
  reducer: createReducer(
    { bookingCards: [] as BookingCardVm[] },
    on(listBookingData, (_, { payload }) => ({ bookingCards: payload })),
  ),
});
