import { CdkDrag, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, inject, Input, OnChanges, SimpleChanges } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { PaymentMethodType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { TranslateService } from '@app/core/translate/translate.service';
import { sumMoney } from '@app/core/utilities/money';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { MoveByKeysDirective, RowMove } from '@app/shared/directives/move-by-keys.directive';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { EventPayment, EventTicket } from '../../records/event-edit-vm';

const NO_PAYMENT: EventPayment = {
  IsAllowPayment: false,
  IsPayLaterEnabled: false,
  MinAllowedPaymentAmount: 0,
  Tickets: [],
  PaymentAccountId: null,
};

/** Whether registering costs something: the ticket types, and how and to whom they are paid. */
@Component({
  selector: 'pn-manage-event-payment',
  imports: [
    CdkDrag,
    CdkDragHandle,
    CdkDropList,
    IconComponent,
    MatInputModule,
    MatSlideToggle,
    MoveByKeysDirective,
    NumericComponent,
    ReactiveFormsModule,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-event-payment.component.html',
  styleUrls: ['./section.scss', './manage-event-payment.component.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageEventPaymentComponent implements OnChanges {
  @Input() eventPayment?: EventPayment | null;
  /** People have registered for free already. */
  @Input() isChangePaymentDisabled = false;
  /** Without it, paying later is the only way. */
  @Input() canRequirePaymentOnRegistration = false;

  private readonly builder = inject(NonNullableFormBuilder);
  isAllowPayment = false;
  /** One for each ticket type, in their order. */
  childForms: ReturnType<ManageEventPaymentComponent['ticketForm']>[] = [];
  readonly paymentForm = this.builder.group({
    IsPayLaterEnabled: false,
    enablePartialPayment: false,
    MinAllowedPaymentAmount: 0 as number | null,
    useCustomPaymentAccount: false,
    selectedPaymentProvider: PaymentMethodType.Paypal,
    PaymentAccountId: ['', Validators.emailRequiredValidator],
  });
  protected readonly pressCount = pressCount;
  protected readonly paymentProviders = [
    { Key: PaymentMethodType.Paypal, Value: inject(TranslateService).instant('integration.payPal') },
  ];

  get totalPrice(): number {
    return sumMoney(this.childForms.map((form) => form.controls.Price.value));
  }

  ngOnChanges({ eventPayment }: SimpleChanges): void {
    if (eventPayment) this.load(this.eventPayment ?? NO_PAYMENT);
    const { enablePartialPayment, IsPayLaterEnabled } = this.paymentForm.controls;
    for (const control of [enablePartialPayment, IsPayLaterEnabled]) {
      if (this.canRequirePaymentOnRegistration) control.enable();
      else control.disable();
    }
  }

  submit(): void {
    for (const form of [this.paymentForm, ...this.childForms]) form.markAllAsTouched();
  }

  isValid(): boolean {
    if (!this.isAllowPayment) return true;
    const { useCustomPaymentAccount, PaymentAccountId } = this.paymentForm.controls;
    return (!useCustomPaymentAccount.value || PaymentAccountId.valid) && this.childForms.every((form) => form.valid);
  }

  getValue(): EventPayment {
    if (!this.isAllowPayment) return NO_PAYMENT;
    const value = this.paymentForm.getRawValue();
    return {
      IsAllowPayment: true,
      IsPayLaterEnabled: value.IsPayLaterEnabled,
      MinAllowedPaymentAmount: value.enablePartialPayment ? value.MinAllowedPaymentAmount : 0,
      PaymentAccountId: value.useCustomPaymentAccount ? value.PaymentAccountId.trim() : null,
      Tickets: this.childForms.map((form, index) => {
        const { stored, Label, Price } = form.getRawValue();
        return { ...stored, Label: Label.trim(), Price: Price ?? 0, Order: index + 1 };
      }),
    };
  }

  allowPaymentChange(isOn: boolean): void {
    this.isAllowPayment = isOn;
    if (!isOn) return;
    if (!this.childForms.length) this.addTicket();
    if (!this.canRequirePaymentOnRegistration) this.paymentForm.patchValue({ IsPayLaterEnabled: true });
  }

  addTicket(): void {
    this.childForms.push(this.ticketForm({ Id: 0, Label: '', Price: 0, Order: 0 }));
    this.ticketsChanged();
  }

  removeTicketForm(index: number): void {
    this.childForms.splice(index, 1);
    this.ticketsChanged();
  }

  drop({ previousIndex, currentIndex }: RowMove): void {
    moveItemInArray(this.childForms, previousIndex, currentIndex);
  }

  ticketsPriceUpdated(): void {
    const minimum = this.paymentForm.controls.MinAllowedPaymentAmount;
    if ((minimum.value ?? 0) > this.totalPrice) minimum.setValue(0);
  }

  private load({ Tickets, ...payment }: EventPayment): void {
    this.isAllowPayment = payment.IsAllowPayment;
    this.paymentForm.patchValue({
      ...payment,
      PaymentAccountId: payment.PaymentAccountId ?? '',
      enablePartialPayment: !!payment.MinAllowedPaymentAmount,
      useCustomPaymentAccount: !!payment.PaymentAccountId,
    });
    this.childForms = (Tickets ?? []).map((ticket) => this.ticketForm(ticket));
    this.ticketsChanged();
  }

  private ticketForm(ticket: EventTicket) {
    return this.builder.group({
      stored: this.builder.control(ticket),
      Label: [ticket.Label ?? '', Validators.requiredValidators],
      Price: ticket.Price as number | null,
    });
  }

  /** A single ticket type has no name; several need one each. */
  private ticketsChanged(): void {
    for (const { controls } of this.childForms) {
      if (this.childForms.length > 1) controls.Label.enable();
      else controls.Label.reset({ value: '', disabled: true });
    }
    this.ticketsPriceUpdated();
  }
}
