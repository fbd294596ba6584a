import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { AbstractControl, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, throwError } from 'rxjs';
import { PhoneNumberDirective } from '@app/shared/form-directives/phone-number.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import type { PaymentTokenResult } from './payment-records';
import { FORM_INVALID } from './stripe-calls';
import { StripeForm } from './stripe-form';

const FIELDS = [
  { name: 'routingNumber', labelKey: 'stripe.bankRoutingNumber', length: 12, errorKey: 'validationsMsg.required' },
  { name: 'accountNumber', labelKey: 'stripe.bankAccountNumber', length: 17, errorKey: 'validationsMsg.required' },
  { name: 'confirmAccountNumber', labelKey: 'stripe.retypeBankAccountNumber', length: 17, errorKey: 'validationsMsg.notMatch' },
] as const;

/** A US bank account. Its numbers go to the provider's script and nowhere else. */
@Component({
  selector: 'pn-stripe-ach',
  imports: [MatInputModule, PhoneNumberDirective, ReactiveFormsModule, TranslatePipe],
  template: `@if (client) {
      <div class="d-grid gap-3" [formGroup]="bankForm.form">
        @for (field of fields; track field.name) {
          <mat-form-field>
            <mat-label>{{ field.labelKey | translate }}</mat-label>
            <input
              matInput
              pnPhoneNumber
              inputmode="numeric"
              autocomplete="off"
              [maxlength]="field.length"
              [formControlName]="field.name"
            />
            <mat-error>{{ field.errorKey | translate }}</mat-error>
          </mat-form-field>
        }
      </div>
      @if (stripeErrors) {
        <div class="text-red" role="alert">{{ stripeErrors }}</div>
      }
    } @else {
      <p class="pn-notice bad" role="alert">{{ 'stripe.notLoaded' | translate }}</p>
    }`,
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StripeAchComponent extends StripeForm {
  @Input() currency = '';

  protected readonly fields = FIELDS;
  protected readonly bankForm = inject<FormModel<Record<(typeof FIELDS)[number]['name'], string>>>(FormModel);

  constructor() {
    super();
    this.bankForm.createForm({ routingNumber: '', accountNumber: '', confirmAccountNumber: '' }, { validators: markMismatch });
    for (const name of ['routingNumber', 'accountNumber']) this.bankForm.updateValidators(name, Validators.requiredValidators);
  }

  submitPayment(): Observable<PaymentTokenResult> {
    this.stripeErrors = '';
    this.bankForm.markAllControlsAsTouched();
    if (!this.client || !this.bankForm.isValid) return throwError(() => FORM_INVALID);
    const { routingNumber, accountNumber } = this.bankForm.value;
    const asked = this.client.createToken('bank_account', {
      country: 'US',
      currency: this.currency,
      routing_number: routingNumber,
      account_number: accountNumber,
      account_holder_name: '',
      account_holder_type: 'individual',
    });
    return this.tokenResult(asked, accountNumber.slice(-4));
  }
}

/** The message stands under the repetition, whichever of the two numbers was changed. A copied one often ends with a blank. */
function markMismatch(form: AbstractControl): null {
  const repeated = form.get('confirmAccountNumber')!;
  const isSame = repeated.value?.trim() === form.get('accountNumber')!.value?.trim();
  repeated.setErrors(isSame ? null : { confirmAccountMatch: true });
  return null;
}
