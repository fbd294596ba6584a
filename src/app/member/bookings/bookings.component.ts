import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe, PnTimePipe } from '@app/shared/pipes';
import { bookingsFeature, fetchBookingData } from './bookings.state';

/** The member's bookings; one that waits for payment opens its payment. */
@Component({
  imports: [MatRadioModule, NoDataResultComponent, PnDatePipe, PnTimePipe, RouterLink, TranslatePipe],
  template: `
    <mat-radio-group class="d-flex justify-content-end gap-2 mb-2" (change)="fetch($event.value)">
      <mat-radio-button checked [value]="false">{{ 'eventBookingPage.upcoming' | translate }}</mat-radio-button>
      <mat-radio-button [value]="true">{{ 'eventBookingPage.allBookings' | translate }}</mat-radio-button>
    </mat-radio-group>
    <div class="bookings">
      @for (booking of bookings(); track booking.ScrambledBookingId) {
        <a
          class="pn-card"
          [routerLink]="navigation.getUrlWithServiceId('/event/' + (booking.ScrambledScheduleId || 0))"
          [queryParams]="{ bookingId: booking.ScrambledBookingId, op: booking.IsWaitingPayment || undefined }"
        >
          <span class="color" [style.background]="booking.CalendarColor"></span>
          <span class="name">
            <b>{{ booking.EventName }}</b>
            @if (booking.IsWaitingPayment) {
              <span class="pending">{{ 'bookingStatus.pending' | translate }}</span>
            }
          </span>
          <span class="when">
            @let firstDay = booking.StartTime | pnDate;
            @let lastDay = booking.EndTime | pnDate;
            @let isLonger = lastDay && lastDay !== firstDay;
            <span
              >{{ firstDay }}
              @if (isLonger) {
                <bdi>{{ booking.StartTime | pnTime }}</bdi>
              }
            </span>
            <span>
              @if (!isLonger) {
                <bdi>{{ booking.StartTime | pnTime }}</bdi>&ngsp;
              }
              {{ 'common.untilTime' | translate }}
              @if (isLonger) {
                <bdi>{{ lastDay }}</bdi>&ngsp;
              }
              <bdi>{{ booking.EndTime | pnTime }}</bdi>
            </span>
          </span>
        </a>
      }
    </div>
    @if (bookings()?.length === 0) {
      <no-data-result class="pn-card" />
    }
  `,
  styleUrl: './bookings.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookingsComponent {
  private readonly store = inject(Store);
  protected readonly navigation = inject(PnNavigation);
  protected readonly bookings = this.store.selectSignal(bookingsFeature.selectBookingCards);

  constructor() {
    this.fetch(false);
  }

  protected fetch(displayAll: boolean): void {
    this.store.dispatch(fetchBookingData({ payload: displayAll }));
  }
}
