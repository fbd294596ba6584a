import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, delay, filter, finalize, first, fromEvent, map, of } from 'rxjs';
import { QueryStrings } from '@app/core/constants/addresses';
import { GivingAccountType, PaymentMethodType } from '@app/core/enums/enums';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WebsiteHandOff } from '@app/core/navigation/website-hand-off';
import { ScriptService } from '@app/core/scripts/script.service';
import { UrlFactoryService } from '@app/core/services/url-factory.service';
import { environment } from '@app/core/settings/environment';
import { TranslateService } from '@app/core/translate/translate.service';
import { sumMoney } from '@app/core/utilities/money';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { type ChargeResultDto, PaymentAttempts } from '@app/giving';
import { StripeSelectPaymentComponent } from '@app/giving/member-screens';
import { LayerDirective } from '@app/shared/directives/layer.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventCommonService } from '../../event-common.service';
import { MemberEventService } from '../../records/member-event.service';
import { smallestPart } from '../booking-money';
import type { BookingPaymentResult } from '../booking-records';
import type { ShownBooking } from '../occurrence-page-model';
import { PayPalTrip } from '../paypal-trip';
import { ScrollIntoViewDirective } from '../scroll-into-view.directive';
import { PartPaymentComponent } from './part-payment.component';

const HAND_OFF_MS = 3000;
/** PayPal's notice needs a moment to reach the service. */
const PAYPAL_NOTICE_MS = 1000;

/** Takes what a booking owes, or a part of it: by card, at PayPal, or from the phone app on the church's web page. */
@Component({
  selector: 'pn-booking-payment',
  imports: [IconComponent, LayerDirective, PartPaymentComponent, PnCurrencyPipe, StripeSelectPaymentComponent, TranslatePipe],
  hostDirectives: [ScrollIntoViewDirective],
  templateUrl: './booking-payment.component.html',
  styleUrl: '../_booking-cards.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookingPaymentComponent implements OnInit {
  @Input({ required: true, alias: 'stored' }) booking!: ShownBooking;
  @Input() isLoggedIn = false;
  /** The page says above that the price has changed: nobody is led away before they have read it. */
  @Input() isPriceNew = false;
  @Output() readonly successPayment = new EventEmitter<BookingPaymentResult>();
  @Output() readonly refreshBooking = new EventEmitter<void>();

  protected readonly model = {
    paymentAmount: 0,
    total: 0,
    minAllowed: 0,
    isStripe: false,
    isLibraryMissing: false,
    waits: false,
  };
  readonly attempts = new PaymentAttempts();
  protected readonly isNative = environment.isNative;
  @ViewChild(StripeSelectPaymentComponent) private readonly picker?: StripeSelectPaymentComponent;
  @ViewChild(PartPaymentComponent) private readonly part?: PartPaymentComponent;
  private readonly addresses = inject(UrlFactoryService);
  private readonly bookings = inject(EventCommonService);
  private readonly document = inject(DOCUMENT);
  private readonly navigation = inject(PnNavigation);
  private readonly payPalTrip = inject(PayPalTrip);
  private readonly scripts = inject(ScriptService);
  private readonly service = inject(MemberEventService);
  private readonly translate = inject(TranslateService);
  private readonly website = inject(WebsiteHandOff);
  private readonly location = inject(LocationUtility);
  private readonly notifications = inject(NotificationsUtility);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected get isPayPal(): boolean {
    return this.booking.BookingPageInit.GivingAccountType === GivingAccountType.Paypal;
  }

  /** A mistyped part must not turn into a payment of everything. */
  private get isAmountClear(): boolean {
    return this.model.paymentAmount > 0 && this.part?.isValid !== false;
  }

  ngOnInit(): void {
    const page = this.booking.BookingPageInit;
    const minimum = page.MinAllowedPaymentAmount;
    this.model.paymentAmount = page.Remaining;
    this.model.total = sumMoney([page.TotalPaid, page.Remaining]);
    this.model.minAllowed = minimum > 0 ? smallestPart(page, minimum) : 0;
    if (!this.isNative && !this.isPayPal) return this.loadCardFields();
    this.model.waits = this.isPriceNew || (!this.isNative && minimum > 0);
    if (!this.model.waits) this.payElsewhere();
  }

  protected payElsewhere(): void {
    if (this.isNative) this.handOff();
    else this.payWithPayPal();
  }

  protected payByCard(): void {
    if (!this.isAmountClear) return this.part?.showProblem();
    const { paymentAmount } = this.model;
    const charged = {
      BookingId: this.booking.BookingId,
      ScrambledBookingId: this.booking.scrambledId,
      PaymentAmount: paymentAmount,
    };
    this.attempts.pay(
      this.picker!,
      (payment) => this.service.chargeBooking<ChargeResultDto>({ ...charged, SavePaymentSettings: false, ...payment }),
      ({ PaymentCustomer }) =>
        this.successPayment.emit({
          paymentType: PaymentMethodType.Stripe,
          paymentAmount,
          lastDigits: PaymentCustomer.LastDigits ?? '',
        }),
    );
  }

  /** Somebody else of the family, or another tab, may have paid meanwhile, and PayPal would take it again. */
  private payWithPayPal(): void {
    if (!this.isAmountClear) return this.part?.showProblem();
    const { scrambledId, BookingPageInit: page } = this.booking;
    // The request first takes its overlay away: without one, the page could be used while PayPal's is on its way.
    this.requests.ask(
      this.bookings.getBookingDetails(scrambledId).pipe(delay(0)),
      (now) => {
        if (now && now.BookingPageInit.Remaining >= page.Remaining) this.leaveForPayPal();
        else this.refreshBooking.emit();
      },
      // Without an answer, the button offers another try.
      () => (this.model.waits = true),
    );
  }

  private leaveForPayPal(): void {
    const { BookingPageInit: page, EventDetails, scrambledId } = this.booking;
    const { paymentAmount } = this.model;
    const back = `${this.location.origin}${this.location.pathname}?${QueryStrings.bookingId}=${scrambledId}`;
    this.notifications.blockUI();
    // The browser's Back brings the page as it was left, overlay and all.
    this.requests.listen(
      fromEvent<PageTransitionEvent>(this.document.defaultView!, 'pageshow').pipe(first((shown) => shown.persisted)),
      () => {
        this.notifications.unblockUI();
        this.refreshBooking.emit();
      },
    );
    this.payPalTrip.begin(scrambledId, page.Remaining);
    const address = this.addresses.getPayPalUrl(
      page.GivingAccountId,
      page.PaypalDomainUrl,
      paymentAmount,
      page.Currency,
      this.translate.instant('eventBookingPage.paymentTitle', { event: EventDetails.Name }),
      page.PaymentAdditionalData,
      page.NotifyUrl,
      encodeURIComponent(`${back}&${QueryStrings.paymentAmount}=${paymentAmount}`),
      back,
      page.DonationAmount === paymentAmount,
    );
    this.location.leaveFrame(address);
  }

  private loadCardFields(): void {
    this.notifications.blockUI();
    const isThere = this.scripts.loadScript('stripe').pipe(
      map(() => true),
      catchError(() => of(false)),
      finalize(() => this.notifications.unblockUI()),
    );
    this.requests.listen(isThere, (isStripe) => Object.assign(this.model, { isStripe, isLibraryMissing: !isStripe }));
  }

  private handOff(): void {
    this.model.waits = false;
    const query = { [QueryStrings.bookingId]: this.booking.scrambledId, [QueryStrings.openPayment]: 'true' };
    this.requests.listen(this.website.open(query, this.isLoggedIn), () => {
      this.notifications.blockUI();
      setTimeout(() => this.notifications.unblockUI(), HAND_OFF_MS);
      void this.setWaiting(true);
    });
    const cameBack = this.website.cameBack.pipe(
      delay(this.isPayPal ? PAYPAL_NOTICE_MS : 1),
      filter(() => new UrlUtility().getParameterByName(QueryStrings.waitingPayment) === 'true'),
    );
    this.requests.listen(cameBack, () => void this.setWaiting(null).then(() => this.refreshBooking.emit()));
  }

  private setWaiting(value: true | null): Promise<boolean> {
    const queryParams = {
      [QueryStrings.waitingPayment]: value,
      [QueryStrings.bookingId]: this.booking.scrambledId,
      [QueryStrings.openPayment]: null,
    };
    return this.navigation.updateUrl({ queryParams });
  }
}
