import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, OnInit, Output, ViewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, of, throwError } from 'rxjs';
import { GivingPaymentMethod, PaymentSettingStatus } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPaymentMethodsComponent } from './list-payment-methods.component';
import { MemberPaymentSettingService } from './member-payment-setting.service';
import { PayerFormComponent } from './payer-form.component';
import { PaymentAttempts } from './payment-attempts';
import { PaymentMethodDialogs } from './payment-method-dialogs';
import type { CardConfirmationResult, MemberPaymentSettingDto, SelectedPaymentDto } from './payment-records';
import { FORM_INVALID } from './stripe-calls';

/** Lets the payer pick a saved method or enter a new one. The pay button is the host's, which uses `PaymentAttempts`. */
@Component({
  selector: 'pn-stripe-select-payment',
  imports: [IconComponent, ListPaymentMethodsComponent, PayerFormComponent, TranslatePipe],
  templateUrl: './stripe-select-payment.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }

    h2 {
      margin-block: 0 var(--space-3);
      font-size: var(--text-l);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StripeSelectPaymentComponent implements OnInit {
  @Input() canUseAchPayment = false;
  @Input() canSaveCard = false;
  @Input() stripeAccountId = '';
  @Input() currency = '';
  @Input() paymentSources?: readonly MemberPaymentSettingDto[] | null;
  @Input() scrambledServiceId: string | null = null;
  @Input() removeCssContainer = false;
  @Input() firstName?: string | null;
  @Input() lastName?: string | null;
  @Input() email?: string | null;
  // These two report a moment later, since the first report falls into the drawing of the host that they change.
  @Output() readonly paymentMethodChange = new EventEmitter<GivingPaymentMethod>(true);
  @Output() readonly canContinuePaymentChange = new EventEmitter<boolean>(true);
  /** A bank account was saved or verified here. */
  @Output() readonly paymentSourcesChange = new EventEmitter<MemberPaymentSettingDto[]>();

  /** Set while it is unknown how a charge ended; the method can't be changed meanwhile. */
  isUnanswered = false;
  protected refusal = '';
  readonly model = { addNewPaymentMethodMode: false, selectedPaymentMethodId: 0, displaySelectPaymentErrorMsg: false };
  protected readonly bankAccount = GivingPaymentMethod.ACH;
  protected readonly saving = new PaymentAttempts();
  @ViewChild(PayerFormComponent, { static: true }) private readonly payer!: PayerFormComponent;
  private readonly service = inject(MemberPaymentSettingService);
  private readonly dialogs = inject(PaymentMethodDialogs);
  private readonly texts = inject(TranslateService);

  protected get sources(): readonly MemberPaymentSettingDto[] {
    return this.paymentSources ?? [];
  }

  protected get usesSavedMethod(): boolean {
    return this.sources.length > 0 && !this.model.addNewPaymentMethodMode;
  }

  ngOnInit(): void {
    this.canContinuePaymentChange.emit(true);
    const first = this.sources.find(({ Status }) => Status === PaymentSettingStatus.Verified);
    if (first) this.select(first);
  }

  submitPayment(): Observable<SelectedPaymentDto> {
    if (!this.usesSavedMethod) return this.payer.submit();
    const saved = this.sources.find(({ Id }) => Id === this.model.selectedPaymentMethodId);
    this.model.displaySelectPaymentErrorMsg = !saved;
    if (!saved) return throwError(() => FORM_INVALID);
    return of({
      PaymentSettingId: saved.Id,
      SavePaymentSettings: false,
      PaymentCustomer: {
        FirstName: '',
        LastName: '',
        Email: '',
        GivingPaymentMethod: 0,
        LastDigits: saved.LastDigits,
        Token: '',
      },
    });
  }

  confirmCard(secret: string, paymentMethodId: string): Observable<CardConfirmationResult> {
    return this.payer.newMethod.confirmCard(secret, paymentMethodId);
  }

  refuse(reason: string | null): void {
    this.refusal = reason === '' ? this.texts.instant('stripe.notConfirmed') : (reason ?? '');
  }

  protected select(method: MemberPaymentSettingDto | undefined): void {
    this.model.selectedPaymentMethodId = method?.Id ?? 0;
    this.model.displaySelectPaymentErrorMsg = !method;
    if (method) this.paymentMethodChange.emit(method.GivingPaymentMethod);
    this.canContinuePaymentChange.emit(true);
  }

  protected openNewMethod(): void {
    Object.assign(this.model, { addNewPaymentMethodMode: true, selectedPaymentMethodId: 0, displaySelectPaymentErrorMsg: false });
    this.chooseKind(this.payer.kind);
  }

  protected leaveNewMethod(): void {
    this.model.addNewPaymentMethodMode = false;
    this.canContinuePaymentChange.emit(true);
  }

  /** A new bank account can't pay at once: it is saved and then verified. */
  protected chooseKind(kind: GivingPaymentMethod): void {
    this.paymentMethodChange.emit(kind);
    this.canContinuePaymentChange.emit(kind !== GivingPaymentMethod.ACH);
  }

  protected saveBankAccount(): void {
    this.saving.save(
      () => this.payer.submit(),
      ({ PaymentCustomer }) =>
        this.service.createMemberPaymentSettings({ ...PaymentCustomer, ServiceIdScrambled: this.scrambledServiceId }),
      (method) => {
        this.setSources([...this.sources, method]);
        this.leaveNewMethod();
      },
    );
  }

  protected verify(method: MemberPaymentSettingDto): void {
    this.dialogs
      .verify(method)
      .subscribe((verified) => this.setSources(this.sources.map((one) => (one.Id === verified.Id ? verified : one))));
  }

  private setSources(sources: MemberPaymentSettingDto[]): void {
    this.paymentSources = sources;
    this.paymentSourcesChange.emit(sources);
  }
}
