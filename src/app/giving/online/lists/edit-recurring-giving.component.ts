import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { GivingService } from '../giving.service';
import { type RecurringGivingDto } from '../giving-records';

/** Changes what a recurring giving charges from its next payment on. */
@Component({
  imports: [DialogActionsComponent, ModalTemplateComponent, NumericComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'giving.editGiving' | translate }}</ng-container>
    <div content>
      <label class="pn-label" for="recurring-amount">{{ 'contributions.amount' | translate }}</label>
      <pn-numeric
        id="recurring-amount"
        isCurrency
        noPlaceholder
        [min]="1"
        [errorKey]="amount ? '' : 'validationsMsg.required'"
        [(pnModel)]="amount"
      />
    </div>
    <pn-dialog-actions actions [isBusy]="requests.isSaving" (cancelled)="closeDialog()" (confirmed)="save()" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EditRecurringGivingComponent extends OperationDialog<RecurringGivingDto> {
  protected amount: number | null = this.data.Amount;
  private readonly service = inject(GivingService);

  protected save(): void {
    if (!this.amount) return;
    const change = { RecurringGivingId: this.data.Id, Amount: this.amount };
    this.perform(this.service.updateRecurringGiving(change), () => this.closeDialog(change));
  }
}
