import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { toCents } from '@app/core/utilities/money';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { FormModel } from '@app/shared/forms/form-model';
import { MemberPaymentSettingService } from './member-payment-setting.service';
import type { VerifyAchPaymentData, VerifyPaymentSettingDto } from './payment-records';

/** A deposit of 32 cents may be typed as 32 or, as the bank shows it, as 0.32. */
const inCents = (deposit: number | null) => (deposit && deposit < 1 ? toCents(deposit) : deposit);

/** Proves a bank account to be one's own by the two small deposits that it received. */
@Component({
  imports: [DialogActionsComponent, MatInputModule, ModalTemplateComponent, ReactiveFormsModule, TranslatePipe],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'stripe.verifyAchBank' | translate }}</ng-container>
    <form content [formGroup]="verifyForm.form">
      <strong>{{ 'stripe.verifyDeposits' | translate }}</strong>
      <p class="hint">{{ 'stripe.addDepositsDesc' | translate: { digits: data.lastDigits } }}</p>
      <div class="row g-3">
        @for (name of deposits; track name) {
          <mat-form-field class="col-6" floatLabel="always">
            <mat-label>{{ 'stripe.achDeposit' | translate }} #{{ $index + 1 }}</mat-label>
            <input matInput type="number" inputmode="decimal" placeholder="00" [formControlName]="name" />
            @if (verifyForm.controls(name).hasError('required')) {
              <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
            }
          </mat-form-field>
        }
      </div>
    </form>
    <pn-dialog-actions
      actions
      actionKey="stripe.verify"
      [isBusy]="requests.isSaving"
      (cancelled)="closeDialog()"
      (confirmed)="verify()"
    />
  </pn-modalTemplate>`,
  styles: `
    .hint {
      color: var(--text-soft);
      font-size: var(--text-s);
    }
  `,
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VerifyAchPaymentComponent extends OperationDialog<VerifyAchPaymentData> {
  protected readonly deposits = ['FirstMicroDeposit', 'SecondMicroDeposit'];
  protected readonly verifyForm = inject<FormModel<VerifyPaymentSettingDto>>(FormModel);
  private readonly service = inject(MemberPaymentSettingService);

  constructor() {
    super();
    this.verifyForm.createForm({ Id: this.data.id, FirstMicroDeposit: null, SecondMicroDeposit: null });
    for (const name of this.deposits) this.verifyForm.updateValidators(name, [Validators.required, Validators.min(0.01)]);
  }

  protected verify(): void {
    this.verifyForm.markAllControlsAsTouched();
    if (!this.verifyForm.isValid) return;
    const { Id, FirstMicroDeposit, SecondMicroDeposit } = this.verifyForm.value;
    const sent = { Id, FirstMicroDeposit: inCents(FirstMicroDeposit), SecondMicroDeposit: inCents(SecondMicroDeposit) };
    this.perform(this.service.verifyMemberPaymentSettings(sent), ({ ResultData }) => this.closeDialog(ResultData));
  }
}
