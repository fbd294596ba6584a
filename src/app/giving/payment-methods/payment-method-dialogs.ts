/*
 * Wraps both dialogs as streams that give one result when the work was done and otherwise complete
 * empty. Callers therefore need no check for a cancel, but mustn't count on a value.
 */
import { inject, Injectable, Type } from '@angular/core';
import { filter, type Observable } from 'rxjs';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { AddPaymentMethodComponent } from './add-payment-method.component';
import type { AddedPaymentMethod, AddPaymentMethodData, MemberPaymentSettingDto } from './payment-records';
import { VerifyAchPaymentComponent } from './verify-ach-payment.component';

/** Opens the two dialogs about saved methods. Each answers only when its work was done. */
@Injectable({ providedIn: 'root' })
export class PaymentMethodDialogs {
  private readonly dialogs = inject(DialogUtilityService);

  add(data: AddPaymentMethodData): Observable<AddedPaymentMethod> {
    return this.open(AddPaymentMethodComponent, data);
  }

  /**
   * Passes on only what the dialog's data type asks for, and gives back a method record from the
   * dialog.
   */
  verify({ Id, LastDigits }: MemberPaymentSettingDto): Observable<MemberPaymentSettingDto> {
    return this.open(VerifyAchPaymentComponent, { id: Id, lastDigits: LastDigits });
  }

  /**
   * `Result` is the caller's promise about what the dialog closes with; nothing checks it at run
   * time. A falsy result, such as the undefined of a cancel, is filtered out.
   */
  private open<Result>(dialog: Type<unknown>, data: object): Observable<Result> {
    return this.dialogs
      .openDialog<unknown, Result>(dialog, data, 'md', '', true)
      .afterClosed()
      .pipe(filter((result): result is Result => !!result));
  }
}
