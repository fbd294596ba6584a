import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { PaymentMethodType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ScheduleService } from '../../records/schedule.service';
import { isPaidOnline, METHOD_KEYS } from './method-keys';

export interface PaidAmount {
  Amount: number;
  PaymentMethod: PaymentMethodType;
  CheckNo: string;
}

const { Cash, Card, Check } = PaymentMethodType;

/** Staff say what a booking has paid so far, and how. A payment made online keeps its method. */
@Component({
  selector: 'pn-edit-booking-payment',
  imports: [
    DialogActionsComponent,
    FormsModule,
    IconComponent,
    ModalTemplateComponent,
    NumericComponent,
    SelectComponent,
    TranslatePipe,
  ],
  template: `<button
      type="button"
      class="icon-button"
      [title]="'eventParticipants.editPayment' | translate"
      (click)="displayEditPayment()"
    >
      <pn-icon icon="money-check-edit" />
    </button>
    <ng-template #editor>
      <pn-modalTemplate>
        <span title>{{ 'eventParticipants.editPayment' | translate }}</span>
        <div content class="d-grid gap-3">
          <div>
            <label class="pn-label" for="paid">{{ 'contributions.amount' | translate }}</label>
            <pn-numeric id="paid" isCurrency noPlaceholder [min]="0" [max]="total" [(pnModel)]="model.amount" />
          </div>
          @if (!isPaidOnline(paymentMethod)) {
            <pn-select [label]="'accountSubscription.paymentMethod' | translate" [list]="methods" [(ngModel)]="model.method" />
          }
          @if (isCheck) {
            <div>
              <label class="pn-label" for="check-no">{{ 'contributions.checkNo' | translate }}</label>
              <input id="check-no" class="pn-input" inputmode="numeric" maxlength="50" [(ngModel)]="model.checkNo" />
            </div>
          }
        </div>
        <pn-dialog-actions actions [isBusy]="requests.isSaving" (cancelled)="dialog?.close()" (confirmed)="save()" />
      </pn-modalTemplate>
    </ng-template>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EditBookingPaymentComponent {
  @Input({ required: true }) bookingId!: number;
  /** What the tickets cost. */
  @Input() total = 0;
  @Input() totalPaid = 0;
  @Input() paymentMethod: PaymentMethodType | null = null;
  @Input() checkNo = '';
  @Output() readonly saved = new EventEmitter<PaidAmount>();

  protected model = { amount: null as number | null, method: Cash as PaymentMethodType, checkNo: '' };
  protected readonly isPaidOnline = isPaidOnline;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly translate = inject(TranslateService);
  protected readonly methods = [Cash, Card, Check].map((Key) => ({ Key, Value: this.translate.instant(METHOD_KEYS[Key]) }));
  @ViewChild('editor', { static: true }) private readonly editor!: TemplateRef<unknown>;
  private readonly dialogs = inject(DialogService);
  private readonly service = inject(ScheduleService);
  protected dialog?: MatDialogRef<unknown>;

  protected get isCheck(): boolean {
    return this.model.method === Check;
  }

  displayEditPayment(): void {
    this.model = { amount: this.totalPaid, method: this.paymentMethod ?? Cash, checkNo: this.checkNo };
    this.dialog = this.dialogs.openTemplate(this.editor, 'sm', true);
  }

  protected save(): void {
    const { amount, method, checkNo } = this.model;
    const sent = { BookingId: this.bookingId, Amount: amount ?? 0, PaymentMethod: method, CheckNo: this.isCheck ? checkNo : '' };
    this.requests.save(this.service.changeBookingPaidAmount(sent), () => {
      this.saved.emit(sent);
      this.dialog?.close();
    });
  }
}
