import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output, signal } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NativeApi } from '@app/core/native/native-api';
import { PermissionService } from '@app/core/permissions/permission.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { QRCodeDirective } from '@app/shared/qr-code/qr-code.directive';
import type { BookingMemberVm } from './booking-records';
import type { ShownBooking } from './occurrence-page-model';
import { BookingPaymentSummaryComponent } from './payment/booking-payment-summary.component';
import { ScrollIntoViewDirective } from './scroll-into-view.directive';
import { TicketTextPipe } from './ticket-text.pipe';

/** A booking that was made: its number and code for the door, its people and its money. */
@Component({
  selector: 'pn-stored-booking',
  imports: [
    BookingPaymentSummaryComponent,
    IconComponent,
    MatMenuModule,
    QRCodeDirective,
    RouterLink,
    ScrollIntoViewDirective,
    TicketTextPipe,
    TranslatePipe,
  ],
  providers: [PnCurrencyPipe],
  templateUrl: './stored-booking.component.html',
  styleUrl: './stored-booking.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StoredBookingComponent {
  @Input({ required: true, alias: 'stored' }) booking!: ShownBooking;
  @Input() memberAccess = false;
  /** Without a person, the whole booking is to be cancelled. */
  @Output() readonly cancelPerson = new EventEmitter<BookingMemberVm | undefined>();
  @Output() readonly payNow = new EventEmitter<void>();
  @Output() readonly bookAnotherPlace = new EventEmitter<void>();

  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  protected readonly calendar = inject(NativeApi, { optional: true })?.calendar;
  protected readonly hasPhoneCalendar = signal(false);

  constructor() {
    void this.calendar?.isCalendarPluginAvailable().then((isThere) => this.hasPhoneCalendar.set(isThere));
  }

  protected get cancellable(): BookingMemberVm[] {
    return this.booking.IsAllowedToCancel
      ? (this.booking.BookingPageInit.BookingMembers ?? []).filter((one) => one.IsAllowToCancel)
      : [];
  }
}
