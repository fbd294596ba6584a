import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { DialogUtilityService, FULL_WIDTH_ON_PHONES } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { BookingMemberVm, BookingPageInit, EventInstanceDetailsVm } from '../booking-records';
import { BookingGuestDialogComponent, type GuestDialogData, type GuestDialogResult } from './booking-guest-dialog.component';
import { type ChoosePeopleData, ChoosePeopleDialogComponent, type ChosenPeople } from './choose-people-dialog.component';
import { guestRow } from './reservation';

/** Puts people of the church and guests on the reservation. */
@Component({
  selector: 'pn-booking-add-people',
  imports: [IconComponent, TranslatePipe],
  template: `@if (canAddMembers) {
      <button type="button" class="btn btn-outline-primary" (click)="choosePeople()">
        <pn-icon icon="plus-circle" />{{ 'eventBookingPage.addMorePeople' | translate }}
      </button>
    }
    @if (eventVm.IsAnonymousBookingAllowed) {
      <button type="button" class="btn btn-outline-primary" (click)="openAddGuestModal()">
        <pn-icon icon="plus-circle" />{{ 'eventBookingPage.addGuest' | translate }}
      </button>
    }`,
  host: { class: 'd-flex flex-wrap gap-2' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookingAddPeopleComponent implements OnInit {
  @Input({ required: true }) eventVm!: EventInstanceDetailsVm;
  @Input({ required: true }) bookingVm!: BookingPageInit;
  @Input() familyMembersReservation: BookingMemberVm[] = [];
  /** The ids of those who have still to fill the event's form. */
  @Input() withoutForm: number[] = [];
  @Input() hideMemberSearch = false;
  @Input() openAddGuest = false;
  /** The whole new selection. */
  @Output() readonly addMembersToReservation = new EventEmitter<BookingMemberVm[]>();
  @Output() readonly openMemberBookingForm = new EventEmitter<number>();

  private readonly user = inject(Globals).currentUserSettingsVm;
  protected readonly canAddMembers = !!this.user && !this.user.IsPendingApproval;
  private readonly dialogs = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /** How many people the reservation may hold. */
  private get room(): number {
    return this.eventVm.IsBookingPerFamily ? Infinity : (this.bookingVm.NumberOfAvailableSeats ?? Infinity);
  }

  ngOnInit(): void {
    if (this.openAddGuest) this.openAddGuestModal();
  }

  /** With a row, that guest is edited. */
  openAddGuestModal(edited?: BookingMemberVm): void {
    const rows = this.familyMembersReservation;
    if (!edited && rows.length >= this.room) {
      new NotificationsUtility().showMessage(this.translate.instant('eventBookingPage.noAvailableTickets'), 'error');
      return;
    }
    const data: GuestDialogData = {
      formId: this.eventVm.ScrambledFormId,
      formUserEntryFilled: !!edited && !this.withoutForm.includes(edited.MemberId),
      guest: edited?.guestInfo,
      isPrimary: !this.canAddMembers && (!rows.length || rows[0] === edited),
    };
    const dialog = this.dialogs.openDialog(BookingGuestDialogComponent, data, 'md', FULL_WIDTH_ON_PHONES, true);
    this.requests.listen(dialog.afterClosed(), (result?: Partial<GuestDialogResult>) => {
      if (!result?.guest) return;
      const row = guestRow(result.guest, rows, edited);
      this.addMembersToReservation.emit(edited ? rows.map((one) => (one === edited ? row : one)) : [...rows, row]);
      if (result.openForm) this.openMemberBookingForm.emit(row.MemberId);
    });
  }

  protected choosePeople(): void {
    const data: ChoosePeopleData = {
      scheduleId: this.eventVm.ScheduleId,
      candidates: this.bookingVm.BookingMembers ?? [],
      chosen: this.familyMembersReservation,
      room: this.room,
      limitOfDays: this.bookingVm.CalendarLimitOfDays,
      hasSearch: !this.hideMemberSearch,
    };
    const dialog = this.dialogs.openDialog(ChoosePeopleDialogComponent, data, 'lg', FULL_WIDTH_ON_PHONES, true);
    this.requests.listen(dialog.afterClosed(), (result?: Partial<ChosenPeople>) => {
      if (!result?.candidates || !result.chosen) return;
      this.bookingVm.BookingMembers = result.candidates;
      this.addMembersToReservation.emit(result.chosen);
    });
  }
}
