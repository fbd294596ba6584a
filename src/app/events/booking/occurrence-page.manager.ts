import { Location } from '@angular/common';
import { DestroyRef, inject, Injectable } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { merge, Subscription, tap } from 'rxjs';
import type { BookingRequest } from '@app/attendance';
import { AuthService } from '@app/core/auth/auth.service';
import { QueryStrings } from '@app/core/constants/addresses';
import { Storages } from '@app/core/constants/storage-keys';
import { isAccepted } from '@app/core/data/json-action-result';
import { PaymentMethodType } from '@app/core/enums/enums';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MAY_BE_FOR_MEMBERS } from '@app/core/navigation/refused-entry';
import { updateAccountSettings } from '@app/core/state/account-state';
import { Globals } from '@app/core/state/globals';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventCommonService } from '../event-common.service';
import { getSelfCheckQRCodeObj, isShareable } from '../lists/occurrence-links';
import { afterPayment } from './booking-money';
import type { BookingDetailsVm, BookingMemberVm, BookingPaymentResult, EventInstanceDetailsVm } from './booking-records';
import { CancelQuestion } from './cancel-question';
import { OccurrencePageModel } from './occurrence-page-model';
import { PayPalTrip } from './paypal-trip';

const {
  bookingId: BOOKING,
  openPayment: OPEN_PAYMENT,
  paymentAmount: PAID,
  payerID,
  singleTimeToken,
  memberId: MEMBER,
} = QueryStrings;

/** Takes the page of an occurrence from the occurrence to its booking and the payment, and keeps the address in step. */
@Injectable()
export class OccurrencePageManager {
  model = new OccurrencePageModel();
  readonly isLoggedIn = inject(AuthService).isLoggedIn;
  /** The user books as a member or as a guest. */
  readonly memberAccess = inject(Globals).memberAccess || !this.isLoggedIn;

  private readonly cancelQuestion = inject(CancelQuestion);
  private readonly navigation = inject(PnNavigation);
  private readonly payPalTrip = inject(PayPalTrip);
  private readonly route = inject(ActivatedRoute);
  private readonly service = inject(EventCommonService);
  private readonly store = inject(Store);
  private readonly titles = inject(ContentTitleService);
  private readonly translate = inject(TranslateService);
  private readonly screen = inject(DestroyRef);
  private readonly requests = new ScreenRequests(this.screen);
  private readonly mayBeForMembers = !!(inject(Location).getState() as Record<string, unknown> | null)?.[MAY_BE_FOR_MEMBERS];
  /** What the page shows or waits for, so that its own changes of the address load nothing. */
  private shown = { scheduleId: '', bookingId: '' };
  private loading?: Subscription;

  constructor() {
    this.requests.listen(merge(this.route.params, this.route.queryParams), () => this.followAddress());
    this.requests.listen(inject(ModalCommunication).eventInstancesUpdatedAnnounced$, () => this.reload());
    // Whoever comes by a link or an address, or from the list of events, may be the next person at a church's tablet.
    // Which page was loaded isn't asked of the browser: Safari names the stored start page in its place.
    const router = inject(Router);
    const isFirstPage = !(router.currentNavigation() ?? router.lastSuccessfulNavigation())?.previousNavigation;
    const loads = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    const isLoadedAgain = isFirstPage && loads.some(({ type }) => type !== 'navigate');
    const { sessionStorage } = inject(LocalStoreManager);
    if (!isLoadedAgain) sessionStorage.remove(Storages.begunBooking);
    inject(DestroyRef).onDestroy(() => {
      sessionStorage.remove(Storages.begunBooking);
      this.store.dispatch(updateAccountSettings('', ''));
    });
  }

  startBooking(asGuest = false, memberId = 0): void {
    if (this.model.newBooking) return;
    this.model.refusal = '';
    if (this.isLoggedIn || asGuest) this.model.newBooking = { openAddGuest: asGuest, memberId };
    else this.signIn();
  }

  /** A refusal leaves the form as it is, with its people, tickets and answers. */
  confirmBooking({ request, price }: { request: BookingRequest; price: number }): void {
    const { model } = this;
    if (model.isBookingInProgress) return;
    const release = () => void (model.isBookingInProgress = false);
    const MembersEntries = request.MembersEntries.map((entry) => ({ ...entry, MemberId: Math.max(entry.MemberId, 0) }));
    model.isBookingInProgress = true;
    model.refusal = '';
    this.requests.save(
      this.service.createBooking({ ...request, MembersEntries }).pipe(
        tap((answer) => {
          // Whoever has left meanwhile, be it for another event's page, would believe that they have a place.
          const isLeft = this.screen.destroyed || this.model !== model;
          if (isAccepted(answer) || isLeft) new NotificationsUtility().showNotification(answer, null, false);
          else model.refusal = answer.Message;
        }),
      ),
      ({ ResultData: created }) => {
        if (!created) return release();
        this.setBookingId(created.ScrambledBookingId);
        // The form goes either way: it must not offer to book the same people again.
        const changedPrice = created.Price === price ? undefined : created.Price;
        const closeForm = () => Object.assign(model, { newBooking: undefined, isBookingInProgress: false, changedPrice });
        this.loadBooking({ opensPayment: this.memberAccess, ended: closeForm });
      },
      { notSaved: release },
    );
  }

  bookAnotherPlace(): void {
    this.requests.ask(this.service.getPublicEventDetails(this.shown.scheduleId), (occurrence) => {
      if (!occurrence) return;
      this.model.eventVm!.NumberOfAvailableSeats = occurrence.NumberOfAvailableSeats;
      if (!occurrence.IsAllowedForBooking || occurrence.NumberOfAvailableSeats === 0) return;
      this.setBookingId('');
      this.model = new OccurrencePageModel();
      this.takeOccurrence(occurrence);
      this.startBooking();
    });
  }

  /** Only where something is owed and the church takes it online. */
  openPayment(): void {
    const page = this.model.booking?.BookingPageInit;
    this.model.isPaying = !!page && page.Remaining > 0 && !!page.GivingAccountType;
  }

  recordPayment({ paymentAmount, paymentType, lastDigits }: BookingPaymentResult): void {
    const booking = this.model.booking!;
    if (paymentAmount) Object.assign(booking.BookingPageInit, afterPayment(booking.BookingPageInit, paymentAmount));
    this.model.changedPrice = undefined;
    Object.assign(booking, { IsAllowedToCancel: false, PaymentMethodType: paymentType, LastDigits: lastDigits });
    this.model.isPaying = false;
  }

  reload(): void {
    this.model.isPaying = false;
    if (this.shown.bookingId) this.loadBooking();
    else this.loadOccurrence();
  }

  /** Without a person, the whole booking. */
  cancel(person?: BookingMemberVm): void {
    const { eventVm, booking } = this.model;
    const { MemberId: id, SubmissionId = null } = person ?? booking!.BookingPageInit.BookingMembers![0];
    const ids = { EventId: eventVm!.EventId, ScheduleId: eventVm!.ScheduleId, ScrambledBookingId: booking!.scrambledId };
    const question = this.translate.instant('eventBookingPage.confirmDeleteBooking');
    this.requests.confirmAndSave(
      {
        msg: this.cancelQuestion.about(question, booking!.BookingPageInit, person?.SubmissionId),
        actionKey: 'dialog.confirm',
        cancelKey: 'common.No',
      },
      () => this.service.cancelBooking({ ...ids, MemberId: id ?? 0, SubmissionId, DeleteAllBooking: !person }),
      // With a person less the booking costs less.
      () => (person ? this.loadBooking() : this.leaveBooking(booking!)),
    );
  }

  private signIn(replaceUrl = false): void {
    const { pathname, search } = new LocationUtility();
    const address = `/Account/Login?${QueryStrings.returnUrl}=${encodeURIComponent(pathname + search)}`;
    void this.navigation.navigateByUrl(address, null, false, false, replaceUrl);
  }

  private query(key: string): string {
    return this.route.snapshot.queryParamMap.get(key) ?? '';
  }

  private followAddress(): void {
    const [scheduleId, bookingId] = [this.route.snapshot.params['scheduleId'], this.query(BOOKING)];
    if (scheduleId === this.shown.scheduleId && bookingId === this.shown.bookingId) return;
    this.shown = { scheduleId, bookingId };
    this.model = new OccurrencePageModel();
    if (bookingId)
      this.loadBooking({ opensPayment: this.query(OPEN_PAYMENT) === 'true', paidByPayPal: Number(this.query(PAID)) });
    else this.loadOccurrence(Number(this.query(MEMBER)));
  }

  /** The keys that count only once leave the address with it. */
  private setBookingId(bookingId: string): void {
    this.shown.bookingId = bookingId;
    const spent = [OPEN_PAYMENT, singleTimeToken, PAID, payerID];
    if (bookingId === this.query(BOOKING) && !spent.some((key) => this.route.snapshot.queryParamMap.has(key))) return;
    void this.navigation.updateUrl({
      queryParams: { ...Object.fromEntries(spent.map((key) => [key, null])), [BOOKING]: bookingId || null },
    });
  }

  private loadOccurrence(memberId = 0): void {
    this.loading?.unsubscribe();
    this.loading = this.requests.load(this.service.getPublicEventDetails(this.shown.scheduleId), (occurrence) => {
      if (!occurrence && this.mayBeForMembers) {
        new NotificationsUtility().clearFailures();
        return this.signIn(true);
      }
      this.setBookingId('');
      this.model.isGone = !occurrence;
      if (!occurrence) return;
      this.takeOccurrence(occurrence);
      if (memberId > 0) this.startBooking(false, memberId);
    });
  }

  private takeOccurrence(occurrence: EventInstanceDetailsVm): void {
    // What is shared of it names it as the page's address does.
    occurrence.ScrambledScheduleId ||= this.shown.scheduleId;
    this.model.isShareVisible = isShareable(occurrence.Privacy);
    this.model.selfCheckQRCodeObj = getSelfCheckQRCodeObj(occurrence);
    this.showOccurrence(occurrence);
  }

  private showOccurrence(occurrence: EventInstanceDetailsVm): void {
    // An event that is full may still be called open.
    if (occurrence.NumberOfAvailableSeats === 0) occurrence.IsAllowedForBooking = false;
    this.model.eventVm = occurrence;
    this.titles.changeTitle({ headerText: occurrence.Name, internalId: '', isFirstLoad: false });
    this.store.dispatch(updateAccountSettings(occurrence.ChurchServiceName, occurrence.ChurchLogoPath));
  }

  private loadBooking({ opensPayment = false, paidByPayPal = 0, ended = (): unknown => undefined } = {}): void {
    const { bookingId } = this.shown;
    this.model.changedPrice = undefined;
    this.loading?.unsubscribe();
    this.loading = this.requests.load(
      this.service.getBookingDetails(bookingId),
      (details) => {
        ended();
        if (details && !details.BookingPageInit.BookingMembers?.length) return this.leaveBooking(details);
        this.setBookingId(bookingId);
        this.model.isGone = !details;
        if (!details) return;
        this.takeBooking(details, bookingId);
        const paymentAmount = this.payPalTrip.unnoticed(bookingId, details, paidByPayPal);
        if (paidByPayPal || paymentAmount) {
          this.recordPayment({ paymentAmount, paymentType: PaymentMethodType.Paypal, lastDigits: '' });
        } else if (opensPayment) this.openPayment();
      },
      ended,
    );
  }

  private takeBooking(details: BookingDetailsVm, scrambledId: string): void {
    const { BookingId, EventDetails: occurrence } = details;
    const qrCode = {
      value: `b${BookingId}`,
      desc: this.translate.instant('common.labelled', {
        label: this.translate.instant('eventBookingPage.bookingId'),
        value: BookingId,
      }),
      fileName: `${occurrence.Name}-${occurrence.DateString}-${BookingId}`,
    };
    Object.assign(this.model, { booking: { ...details, scrambledId, qrCode }, paidInVain: undefined });
    this.showOccurrence(occurrence);
  }

  /** The booking is cancelled. */
  private leaveBooking({ BookingPageInit, EventDetails }: BookingDetailsVm): void {
    this.model = new OccurrencePageModel();
    if (BookingPageInit.TotalPaid > 0) this.model.paidInVain = BookingPageInit;
    if (this.shown.scheduleId === '0' || !BookingPageInit.IsUserOrMemberAccessCanViewSchedule) {
      this.model.cancelledEvent = EventDetails.Name;
      return;
    }
    this.setBookingId('');
    this.loadOccurrence();
  }
}
