/*
 * Collects the payer's name and email and combines them with a token for the new card or bank
 * account. The host calls `submit`, which validates the payer first and only then asks
 * `StripeNewMethodComponent` for the token. The answer has the shape that `PaymentAttempts`
 * expects, and nothing is charged or saved here. The host's inputs prefill the fields and may
 * arrive or change later.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, throwError } from 'rxjs';
import { GivingPaymentMethod } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import type { SelectedPaymentDto } from './payment-records';
import { FORM_INVALID } from './stripe-calls';
import { StripeNewMethodComponent } from './stripe-new-method.component';

/**
 * The names `firstName`, `lastName` and `email` must match the inputs of the component, because
 * `ngOnChanges` uses one name for both the input and the control.
 */
interface Payer {
  paymentMethod: GivingPaymentMethod;
  firstName: string;
  lastName: string;
  email: string;
}

/** Who pays, and with which new card or bank account: for the picker and for the dialog that saves a method. */
@Component({
  selector: 'pn-payer-form',
  imports: [
    MatInputModule,
    SELECT,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    StripeNewMethodComponent,
    TranslatePipe,
  ],
  templateUrl: './payer-form.component.html',
  styleUrl: './payer-form.component.scss',
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PayerFormComponent implements OnChanges {
  @Input() canUseAchPayment = false;
  @Input() canSaveCard = false;
  @Input() stripeAccountId = '';
  @Input() currency = '';
  @Input() firstName?: string | null;
  @Input() lastName?: string | null;
  @Input() email?: string | null;
  @Output() readonly kindChange = new EventEmitter<GivingPaymentMethod>();

  /**
   * Static, like the form below, so both are there before the first change detection. In the
   * template neither may be placed inside a conditional block, where a static query finds nothing.
   */
  @ViewChild(StripeNewMethodComponent, { static: true }) readonly newMethod!: StripeNewMethodComponent;
  @ViewChild('form', { static: true }) private readonly form!: ElementRef<HTMLFormElement>;
  protected readonly methods = GivingPaymentMethod;
  protected readonly stripePublicKey = inject(Globals).ApplicationSettings?.StripePublicKey ?? '';
  /**
   * Provided by this component, so each payer form on a screen has its own model and values.
   */
  protected readonly paymentForm = inject<FormModel<Payer>>(FormModel);
  private readonly destroyed = inject(DestroyRef);

  /**
   * The form is built here because `ngOnChanges` runs before the first rendering and already
   * patches its controls.
   */
  constructor() {
    this.paymentForm.createForm({ paymentMethod: GivingPaymentMethod.CreditCard, firstName: '', lastName: '', email: '' });
    for (const name of ['firstName', 'lastName']) this.paymentForm.updateValidators(name, Validators.requiredValidators);
    this.paymentForm.updateValidators('email', Validators.emailRequiredValidator);
  }

  get kind(): GivingPaymentMethod {
    return this.paymentForm.value.paymentMethod;
  }

  ngOnChanges(changes: SimpleChanges): void {
    // Patches only the inputs that changed, so a new `email` leaves a typed first name alone. It
    // does replace a typed email, and null or undefined becomes an empty string.
    for (const name of ['firstName', 'lastName', 'email'] as const) {
      if (changes[name]) this.paymentForm.patchValue({ [name]: this[name] ?? '' });
    }
  }

  /** Fails when something is missing or the provider refuses; the form then shows why. */
  submit(): Observable<SelectedPaymentDto> {
    // The button is the host's. This event shows the messages and leads to the first, and reaches no form around this one.
    this.form.nativeElement.dispatchEvent(new Event('submit', { cancelable: true }));
    // Comes after the dispatched event, so the messages are already showing when this fails.
    // `PaymentAttempts` swallows the error and ends the attempt without sending anything.
    if (!this.paymentForm.isValid) return throwError(() => FORM_INVALID);
    // Copied before the provider is asked, so edits made while its answer is pending don't get
    // into this payment.
    const { firstName, lastName, email, paymentMethod } = this.paymentForm.value;
    // If the form is destroyed first, the stream completes without a value, and a caller that maps
    // the value to a request sends none.
    return this.newMethod.submitPayment().pipe(
      // What the provider answers after a sign-out must not be charged, or the card saved, in the next person's name.
      takeUntilDestroyed(this.destroyed),
      map(({ tokenId, lastDigits, savePaymentSettings }) => ({
        PaymentSettingId: 0,
        SavePaymentSettings: savePaymentSettings,
        PaymentCustomer: {
          FirstName: firstName,
          LastName: lastName,
          Email: email,
          GivingPaymentMethod: paymentMethod,
          LastDigits: lastDigits,
          Token: tokenId,
        },
      })),
    );
  }
}
