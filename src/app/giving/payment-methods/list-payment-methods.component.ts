/*
 * Shows the methods it is given and turns clicks into events for the host. Selecting takes effect
 * here at once and is then announced, while deleting is announced only after a confirmation.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GivingPaymentMethod, PaymentSettingStatus } from '@app/core/enums/enums';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import type { MemberPaymentSettingDto } from './payment-records';

/** Saved cards and bank accounts, to pick one or to look after them. It changes nothing itself. */
@Component({
  selector: 'pn-list-payment-methods',
  imports: [IconComponent, NgTemplateOutlet, NoDataResultComponent, PnDatePipe, TranslatePipe],
  templateUrl: './list-payment-methods.component.html',
  styleUrl: './list-payment-methods.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListPaymentMethodsComponent {
  @Input() methods?: readonly MemberPaymentSettingDto[] | null;
  @Input() isSelectable = false;
  @Input() displayDeleteAction = false;
  /**
   * 0 stands for no selection, so it must not be the `Id` of a real method.
   */
  @Input() selectedMethodId = 0;
  @Input() removeCssContainer = false;
  @Output() readonly deleteMethod = new EventEmitter<number>();
  @Output() readonly verifyMethod = new EventEmitter<MemberPaymentSettingDto>();
  /** Nothing when the selected one was clicked again. */
  @Output() readonly selectedMethodChange = new EventEmitter<MemberPaymentSettingDto | undefined>();

  protected readonly bankAccount = GivingPaymentMethod.ACH;
  protected readonly unverified = PaymentSettingStatus.Unverified;
  private readonly dialogs = inject(DialogService);

  /**
   * Works as a toggle. With 7 selected, a click on 9 stores 9 and emits that method; another click
   * on 9 stores 0 and emits undefined. The input is overwritten locally, so the selection moves
   * even if the host doesn't bind the new value back.
   */
  protected select(method: MemberPaymentSettingDto): void {
    const chosen = method.Id === this.selectedMethodId ? undefined : method;
    this.selectedMethodId = chosen?.Id ?? 0;
    this.selectedMethodChange.emit(chosen);
  }

  /**
   * Emits just the `Id`, and nothing on a refusal. The host has to delete the method and pass in a
   * new list.
   */
  protected confirmDelete({ Id }: MemberPaymentSettingDto): void {
    this.dialogs.openDefaultConfirmMsg({ msgKey: 'payments.confirmRemoveCard' }, (isConfirmed) => {
      if (isConfirmed) this.deleteMethod.emit(Id);
    });
  }
}
