import { catchError, defer, EMPTY, finalize, map, type Observable, of, switchMap, tap } from 'rxjs';
import { type RequestFailure, tellsItself } from '@app/core/data/failures';
import { fieldErrorsOf, isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { ChargeStatus } from '@app/core/enums/enums';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import type { CardConfirmationResult, ChargeResultDto, SelectedPaymentDto } from './payment-records';

interface Picker {
  isUnanswered?: boolean;
  /** Says why the last charge failed where the card is, since a toast is soon gone. Nothing takes the old reason away. */
  refuse(reason: string | null): void;
  submitPayment(): Observable<SelectedPaymentDto>;
  confirmCard(secret: string, paymentMethodId: string): Observable<CardConfirmationResult>;
}

type Answer<Data> = Observable<JsonActionResult<Data>>;

/** A screen's attempts to pay with a card or bank account, or to save one: one at a time, and none that counts twice. */
export class PaymentAttempts {
  /** For `[disabled]` of the button. */
  isRunning = false;
  private unansweredCharge?: Observable<unknown>;
  private unanswered?: SelectedPaymentDto;

  /** A charge may have gone through unseen. The screen keeps what it shows unchanged until `pay` has learnt how it ended. */
  get isUnanswered(): boolean {
    return !!this.unansweredCharge;
  }

  /**
   * Takes the method from the picker, charges it, and lets the card's holder confirm where the bank asks for that.
   * After a charge that got no answer it asks first, since that one may have gone through, and then sends the very same
   * request: a service that knows it again doesn't charge twice. `charge` sends without the usual message.
   */
  pay(
    picker: Picker,
    charge: (payment: SelectedPaymentDto) => Answer<ChargeResultDto>,
    paid: (payment: SelectedPaymentDto) => void,
  ): void {
    const hold = (attempt?: Observable<unknown>) => {
      this.unansweredCharge = attempt;
      picker.isUnanswered = !!attempt;
    };
    const tell = (answer: JsonActionResult, isDone: boolean) => {
      if (isDone) new NotificationsUtility().showNotification(answer);
      else picker.refuse(isAccepted(answer) ? '' : [answer.Message, ...fieldErrorsOf(answer)].filter(Boolean).join(' '));
    };
    const attemptWith = (payment: SelectedPaymentDto) => {
      const attempt: Observable<unknown> = charge(payment).pipe(
        tap({
          next: () => hold(),
          error: (failure: RequestFailure) => {
            if (!failure.mayBeDone) return;
            tellsItself(failure);
            hold(attempt);
          },
        }),
        switchMap((answer) =>
          (isAccepted(answer) ? isPaid(picker, answer.ResultData) : of(false)).pipe(tap((isDone) => tell(answer, isDone))),
        ),
        tap((isDone) => isDone && paid(payment)),
      );
      return attempt;
    };
    picker.refuse(null);
    const { unansweredCharge } = this;
    if (!unansweredCharge) return this.run(whenEntered(() => picker.submitPayment()).pipe(switchMap(attemptWith)));
    askToConfirm(
      { msgKey: 'stripe.payAgain', actionKey: 'common.Yes' },
      (isConfirmed) => isConfirmed && this.run(unansweredCharge),
    );
  }

  save<Data>(
    entered: () => Observable<SelectedPaymentDto>,
    create: (payment: SelectedPaymentDto) => Answer<Data>,
    saved: (data: Data, payment: SelectedPaymentDto) => void,
  ): void {
    this.run(
      whenEntered(entered).pipe(
        switchMap((payment) =>
          this.send(payment, create).pipe(tap((answer) => isAccepted(answer) && saved(answer.ResultData, payment))),
        ),
      ),
    );
  }

  private run(work: Observable<unknown>): void {
    if (this.isRunning) return;
    this.isRunning = true;
    work.pipe(finalize(() => (this.isRunning = false))).subscribe();
  }

  /**
   * A request whose answer was lost may have been carried out. Each try brings a new token, with which it would be a new
   * request; so the same card goes again with its first token, and the service knows the request as a repeat.
   */
  private send<Data>(entered: SelectedPaymentDto, request: (payment: SelectedPaymentDto) => Answer<Data>): Answer<Data> {
    if (!this.unanswered || withoutToken(this.unanswered) !== withoutToken(entered)) this.unanswered = entered;
    return request(this.unanswered).pipe(tap(() => (this.unanswered = undefined)));
  }
}

/** Ends quietly when the form can't be sent: it shows what is wrong itself. */
function whenEntered(entered: () => Observable<SelectedPaymentDto>): Observable<SelectedPaymentDto> {
  return defer(entered).pipe(catchError(() => EMPTY));
}

function isPaid(picker: Picker, { Status, PaymentIntentClientSecret, PaymentMethodId }: ChargeResultDto): Observable<boolean> {
  if (Status !== ChargeStatus.RequiresAction || !PaymentIntentClientSecret) return of(Status === ChargeStatus.Succeeded);
  return picker.confirmCard(PaymentIntentClientSecret, PaymentMethodId).pipe(map(({ isSucceeded }) => isSucceeded));
}

function withoutToken(payment: SelectedPaymentDto): string {
  return JSON.stringify({ ...payment, PaymentCustomer: { ...payment.PaymentCustomer, Token: '' } });
}
