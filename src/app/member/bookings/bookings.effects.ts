import { inject, Injectable } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { map, switchMap } from 'rxjs';
import { MemberEventService } from '@app/events';
import { untilAnswered } from '@app/shared/requests/until-answered';
import type { BookingCardVm } from './booking-card-vm';
import { fetchBookingData, listBookingData } from './bookings.state';

@Injectable()
export class BookingsEffects {
  private readonly service = inject(MemberEventService);

  readonly bookings$ = createEffect(() =>
    inject(Actions).pipe(
      ofType(fetchBookingData),
      switchMap(({ payload }) => this.service.getMyBooking<BookingCardVm[] | null>(payload).pipe(untilAnswered())),
      map((payload) => listBookingData({ payload: payload ?? [] })),
    ),
  );
}
