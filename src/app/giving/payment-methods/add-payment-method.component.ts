/*
 * Joins the payer form to the service that stores the method. On confirm, `PaymentAttempts`
 * submits the form, sends the result and, if the answer is accepted, closes the dialog with both
 * the request and the saved record. An invalid form or a refused request leaves the dialog open
 * for another try.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MemberPaymentSettingService } from './member-payment-setting.service';
import { PayerFormComponent } from './payer-form.component';
import { PaymentAttempts } from './payment-attempts';
import type { AddedPaymentMethod, AddPaymentMethodData, SelectedPaymentDto } from './payment-records';

/** Saves a new card or bank account. */
@Component({
  imports: [DialogActionsComponent, ModalTemplateComponent, PayerFormComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'payments.addPaymentMethod' | translate }}</ng-container>
    <pn-payer-form
      #payer
      content
      [canUseAchPayment]="data.canUseAchPayment"
      [stripeAccountId]="data.givingAccountId"
      [currency]="data.currency"
      [firstName]="data.firstName"
      [lastName]="data.lastName"
      [email]="data.email"
    />
    <pn-dialog-actions actions [isBusy]="attempts.isRunning" (cancelled)="closeDialog()" (confirmed)="save(payer)" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddPaymentMethodComponent extends OperationDialog<AddPaymentMethodData> {
  /**
   * One instance for the dialog's whole life: it remembers a request that got no answer, so that
   * trying again with the same details repeats the first token.
   */
  protected readonly attempts = new PaymentAttempts();
  private readonly service = inject(MemberPaymentSettingService);

  protected save(payer: PayerFormComponent): void {
    // Keeps only the payer and the source; `PaymentSettingId` and `SavePaymentSettings` are
    // dropped. The request type demands `ServiceIdScrambled`, and null says that none is given.
    const dtoOf = ({ PaymentCustomer }: SelectedPaymentDto) => ({ ...PaymentCustomer, ServiceIdScrambled: null });
    this.attempts.save(
      () => payer.submit(),
      (payment) => this.service.createMemberPaymentSettings(dtoOf(payment)),
      (paymentCustomer, payment) =>
        this.closeDialog({ createPaymentCustomerDto: dtoOf(payment), paymentCustomer } satisfies AddedPaymentMethod),
    );
  }
}
