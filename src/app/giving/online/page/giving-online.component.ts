import { ChangeDetectionStrategy, Component, DestroyRef, inject, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { Constants } from '@app/core/constants/constants';
import { GivingAccountType, GivingPaymentMethod, PeriodType } from '@app/core/enums/enums';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { UrlFactoryService } from '@app/core/services/url-factory.service';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { Globals } from '@app/core/state/globals';
import { roundMoney, sumMoney } from '@app/core/utilities/money';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { SafePipe } from '@app/shared/pipes/safe.pipe';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PaymentAttempts } from '../../payment-methods/payment-attempts';
import { type ChargeResultDto, type SelectedPaymentDto } from '../../payment-methods/payment-records';
import { StripeSelectPaymentComponent } from '../../payment-methods/stripe-select-payment.component';
import { GivingService } from '../giving.service';
import { asksToCoverFees, extraFee, totalWithFee } from '../giving-fee';
import { type GivingPageDto } from '../giving-records';
import { GivingHeaderComponent } from './giving-header.component';
import { RecurrentSettingsComponent } from './recurrent-settings.component';

interface SummaryLine {
  fundId: number;
  description: string;
  amount: number;
}

/** The page on which anyone gives. Fee and total follow from what it shows, so they can't fall behind. */
@Component({
  imports: [
    FormsModule,
    GivingHeaderComponent,
    IconComponent,
    MatInputModule,
    MatSelectModule,
    MatSlideToggle,
    PnCurrencyPipe,
    RecurrentSettingsComponent,
    SafePipe,
    StripeSelectPaymentComponent,
    TranslatePipe,
  ],
  templateUrl: './giving-online.component.html',
  styleUrl: './giving-online.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GivingOnlineComponent {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly query = new UrlUtility();
  private readonly location = new LocationUtility();
  private readonly service = inject(GivingService);
  private readonly dialogs = inject(DialogService);
  private readonly addresses = inject(UrlFactoryService);
  private readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);
  @ViewChild(StripeSelectPaymentComponent) private readonly picker?: StripeSelectPaymentComponent;

  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly attempts = new PaymentAttempts();
  protected readonly serviceId = this.route.paramMap.get('serviceId');
  protected readonly isLoggedIn = inject(AuthService).isLoggedIn;
  protected readonly isEmbed = this.query.getParameterByName('isEmbed') === 'true';
  protected readonly defaultPhoto = Constants.Paths.ChurchDefaultPhoto;
  /** Null when the church takes no gifts online. */
  protected givingVm?: GivingPageDto | null;
  protected readonly model = {
    amount: null as number | null,
    showsAmountError: false,
    selectedFund: 0,
    coverFees: false,
    selectedFunds: [] as SummaryLine[],
    paymentMethod: null as GivingPaymentMethod | null,
    isRecurring: false,
    periodType: PeriodType.Week,
    comments: '',
    canContinue: false,
    isChargeSubmitted: this.query.getParameterByName('st').toLowerCase() === 'completed',
  };

  constructor() {
    this.requests.load(this.service.getInitGivingPage(this.serviceId), (page) => this.show(page ?? null), fadeOutLoadingView);
    const router = inject(Router);
    if (this.route.queryParams['stt'])
      void router.navigate([], { queryParams: { stt: null }, queryParamsHandling: 'merge', replaceUrl: true });
  }

  protected get isStripePayment(): boolean {
    return this.givingVm?.GivingAccountType === GivingAccountType.Stripe;
  }

  protected get isAmountValid(): boolean {
    return (this.model.amount ?? 0) >= 1;
  }

  protected get askToCoverFees(): boolean {
    return asksToCoverFees(this.givingVm!, this.model.paymentMethod);
  }

  protected get fee(): number {
    return extraFee(this.givingVm!, this.model.paymentMethod, this.base);
  }

  protected get total(): number {
    return totalWithFee(this.givingVm!, this.model.paymentMethod, this.base, this.model.coverFees);
  }

  private get lines(): SummaryLine[] {
    return this.isStripePayment ? this.model.selectedFunds : [this.typedLine];
  }

  private get typedLine(): SummaryLine {
    const { selectedFund: fundId, amount } = this.model;
    return {
      fundId,
      description: this.givingVm!.Funds.find(({ Key }) => Key === fundId)?.Value ?? '',
      amount: roundMoney(amount),
    };
  }

  private get base(): number {
    return sumMoney(this.lines.map(({ amount }) => amount));
  }

  protected goHome(): void {
    void this.navigation.navigateByUrl(this.globals.currentUserSettingsVm?.Menu.DashboardUrl ?? '/');
  }

  protected addFund(): void {
    if (!this.checkBox()) return;
    const typed = this.typedLine;
    const same = this.model.selectedFunds.find(({ fundId }) => fundId === typed.fundId);
    if (same) same.amount = sumMoney([same.amount, typed.amount]);
    else this.model.selectedFunds.push(typed);
    Object.assign(this.model, { amount: null, showsAmountError: false, selectedFund: this.givingVm!.Funds[0].Key });
  }

  protected removeLine(line: SummaryLine): void {
    this.dialogs.openDefaultConfirmMsg({ msgKey: 'giving.confirmDeleteFund' }, (isConfirmed) => {
      if (!isConfirmed) return;
      this.model.selectedFunds = this.model.selectedFunds.filter((one) => one !== line);
      // The next picker starts on a card without saying so.
      if (!this.model.selectedFunds.length) this.model.paymentMethod = null;
    });
  }

  protected give(): void {
    if (!this.isStripePayment) return this.leaveForPayPal();
    this.attempts.pay(
      this.picker!,
      (payment) =>
        this.charge(payment).pipe(
          map((answer) => ({ ...answer, ResultData: answer.ResultData?.StripeResponse as ChargeResultDto })),
        ),
      () => (this.model.isChargeSubmitted = true),
    );
  }

  private leaveForPayPal(): void {
    if (!this.checkBox()) return;
    const { GivingAccountId, PaypalDomainUrl, Currency, NotifyUrl } = this.givingVm!;
    const { total, period, typedLine } = this;
    const here = this.location.origin + this.location.pathname;
    const PaymentCustomer = { Token: '', FirstName: '', LastName: '', Email: '', GivingPaymentMethod: null, LastDigits: null };
    this.requests.save(this.charge({ PaymentSettingId: 0, SavePaymentSettings: false, PaymentCustomer }), ({ ResultData }) => {
      this.location.href = this.addresses.getPayPalUrl(
        GivingAccountId,
        PaypalDomainUrl,
        total,
        Currency,
        typedLine.description,
        ResultData.PaymentExtraInfo,
        NotifyUrl,
        here,
        here,
        true,
        period,
      );
    });
  }

  private get period(): PeriodType {
    return this.model.isRecurring ? this.model.periodType : PeriodType.Once;
  }

  private charge(payment: SelectedPaymentDto) {
    return this.service.chargeAccount({
      ...payment,
      FundAmounts: this.lines.map(({ fundId, amount }) => ({ Key: fundId, Value: amount })),
      Comments: this.model.comments,
      ScrambledServiceId: this.serviceId,
      IsUserAgreeToCoverFees: this.model.coverFees,
      Amount: this.total,
      PeriodType: this.period,
    });
  }

  private checkBox(): boolean {
    this.model.showsAmountError = true;
    return this.isAmountValid && this.model.selectedFund > 0;
  }

  private show(page: GivingPageDto | null): void {
    fadeOutLoadingView();
    this.givingVm = page;
    Object.assign(this.model, { selectedFund: page?.Funds[0]?.Key ?? 0, coverFees: !!page?.IsCoverFeesCheckedByDefault });
  }
}
