import { inject, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { map } from 'rxjs';
import { BaseManager } from '@app/core/base/base-manager';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { speak } from '@app/core/heard/spoken';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import type { UrlFactoryService } from '@app/core/services/url-factory.service';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { TranslateService } from '@app/core/translate/translate.service';
import { sumMoney } from '@app/core/utilities/money';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { backHere } from '@app/shared/requests/back-here';
import type { ScreenRequests } from '@app/shared/requests/screen-requests';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import { PaymentAttempts } from '../../payment-methods/payment-attempts';
import type { ChargeResultDto, SelectedPaymentDto } from '../../payment-methods/payment-records';
import type { StripeSelectPaymentComponent } from '../../payment-methods/stripe-select-payment.component';
import type { GivingService } from '../giving.service';
import type { ChargeAccountResult } from '../giving-records';
import type { GivingOnlineModel, SummaryLine } from './giving-online.model';

interface GivingView {
  model: GivingOnlineModel;
  requests: ScreenRequests;
}

/** PayPal asks for the payer itself. */
const NO_PAYER: SelectedPaymentDto = {
  PaymentSettingId: 0,
  SavePaymentSettings: false,
  PaymentCustomer: { Token: '', FirstName: '', LastName: '', Email: '', GivingPaymentMethod: null, LastDigits: null },
};

/** Collects a gift and takes it to the church's provider. */
export class GivingOnlineManager extends BaseManager<GivingView> {
  readonly fundsAdded = signal(0);
  readonly attempts = new PaymentAttempts();
  private readonly location = inject(LocationUtility);
  private readonly navigation = inject(PnNavigation);
  private readonly texts = inject(TranslateService);
  private readonly currency = inject(PnCurrencyPipe);

  constructor(
    view: GivingView,
    private readonly service: GivingService,
    private readonly addresses: UrlFactoryService,
  ) {
    super(view);
  }

  get disableSubmitBtn(): boolean {
    return this.attempts.isRunning || this.view.requests.isSaving;
  }

  /** What is being charged stays on the page as it was sent. */
  get isGiftLocked(): boolean {
    return this.disableSubmitBtn || this.attempts.isUnanswered;
  }

  load(): void {
    const { model, requests } = this.view;
    requests.load(
      this.service.getInitGivingPage(model.serviceId),
      (page) => {
        fadeOutLoadingView();
        model.isGivingNotAvailable = !page;
        if (!page) return;
        model.givingVm = page;
        model.selectedFund = page.Funds?.[0]?.Key ?? 0;
        model.coverFees = page.IsCoverFeesCheckedByDefault;
        // PayPal's return names the payer. Whoever is sent that address, or opens it for the next gift, would find only thanks.
        if (model.isChargeSubmitted) void this.navigation.updateUrl({ queryParams: {}, queryParamsHandling: 'replace' });
      },
      fadeOutLoadingView,
    );
  }

  /** Once the summary has a line, an empty box is no fault. */
  amountLeft(text = ''): void {
    const { model } = this.view;
    model.showsAmountError = !!text || !model.selectedFunds.length;
  }

  /** The box is emptied here: a redraw that sees neither its last digit nor the Enter would leave the old amount in it. */
  addFund(amount: AbstractControl, text: string): void {
    const { model } = this.view;
    if (!this.checkGiftBox(text)) return;
    const typed = model.typedLine;
    const same = model.selectedFunds.find(({ fundId }) => fundId === typed.fundId);
    if (same) same.amount = sumMoney([same.amount, typed.amount]);
    else model.selectedFunds.push(typed);
    const value = this.currency.transform(typed.amount, model.givingVm!.CurrencySymbol, true);
    speak(this.texts.instant('common.labelled', { label: typed.description, value }));
    this.fundsAdded.update((count) => count + 1);
    amount.reset();
    const selectedFund = model.givingVm!.Funds?.[0]?.Key ?? 0;
    Object.assign(model, { showsAmountError: false, isAmountForgotten: false, selectedFund });
  }

  removeLine(line: SummaryLine): void {
    const { model } = this.view;
    model.selectedFunds = model.selectedFunds.filter((one) => one !== line);
    // The next picker starts on a card without saying so.
    if (!model.selectedFunds.length) model.paymentMethod = null;
  }

  giveWith(picker: StripeSelectPaymentComponent): void {
    this.attempts.pay(
      picker,
      (payment) =>
        this.charge(payment).pipe(
          map((answer) => ({ ...answer, ResultData: answer.ResultData?.StripeResponse as ChargeResultDto })),
        ),
      () => (this.view.model.isChargeSubmitted = true),
    );
  }

  leaveForPayPal(): void {
    if (!this.checkGiftBox()) return;
    const { givingVm, totalAmountWzFees, period, typedLine } = this.view.model;
    const { GivingAccountId, PaypalDomainUrl, Currency, NotifyUrl } = givingVm!;
    const here = this.location.origin + this.location.pathname;
    const goOn = ({ ResultData }: JsonActionResult<ChargeAccountResult>) => {
      const address = this.addresses.getPayPalUrl(
        GivingAccountId,
        PaypalDomainUrl,
        totalAmountWzFees,
        Currency,
        typedLine.description,
        ResultData.PaymentExtraInfo,
        NotifyUrl,
        here,
        here,
        true,
        period,
      );
      this.location.leaveFrame(address);
      return backHere();
    };
    // Nothing is paid yet, so it can be tried again without a look.
    this.view.requests.save(this.charge(NO_PAYER).pipe(tellRefusal()), goOn, { unanswered: 'common.requestFailed' });
  }

  private charge(payment: SelectedPaymentDto) {
    const { model } = this.view;
    return this.service.chargeAccount({
      ...payment,
      FundAmounts: model.lines.map(({ fundId, amount }) => ({ Key: fundId, Value: amount })),
      Comments: model.comments,
      ScrambledServiceId: model.serviceId,
      IsUserAgreeToCoverFees: model.coverFees,
      Amount: model.totalAmountWzFees,
      PeriodType: model.period,
    });
  }

  private checkGiftBox(text?: string): boolean {
    const { model } = this.view;
    this.amountLeft(text);
    return model.isAmountValid && model.selectedFund > 0;
  }
}
