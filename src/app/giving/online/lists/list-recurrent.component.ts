import { ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { GivingAccountType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { TABLE } from '@app/shared/table/table';
import { TableComponent } from '@app/shared/table/table.component';
import { GivingMemberViewComponent } from '../../contributions/giver/giving-member-view.component';
import { GivingService } from '../giving.service';
import { type RecurringGivingDto, type UpdateRecurringGivingDto } from '../giving-records';
import { periodKey } from '../periods';
import { EditRecurringGivingComponent } from './edit-recurring-giving.component';
import { GivingList } from './giving-list';

/** Recurring givings. Those of the signed-in person that run on a card or bank account can be changed and cancelled. */
@Component({
  selector: 'pn-list-giving-recurrent',
  imports: [
    GivingMemberViewComponent,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    PnCurrencyPipe,
    PnDatePipe,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './list-recurrent.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListRecurrentComponent extends GivingList<RecurringGivingDto> {
  protected readonly periodKey = periodKey;
  @ViewChild(TableComponent) private readonly table!: TableComponent;
  private readonly ownId = inject(Globals).currentUserSettingsVm?.CurrentMembeId;
  private readonly service = inject(GivingService);
  private readonly dialogs = inject(DialogUtilityService);

  protected idsOf({ Id }: RecurringGivingDto): [number, number] {
    return [Id, 0];
  }

  protected canManage({ MemberId, PaymentType }: RecurringGivingDto): boolean {
    return !!MemberId && MemberId === this.ownId && PaymentType === GivingAccountType.Stripe;
  }

  protected edit(row: RecurringGivingDto): void {
    const dialog = this.dialogs.openDialog<unknown, UpdateRecurringGivingDto>(EditRecurringGivingComponent, row, 'md', '', true);
    this.requests.listen(dialog.afterClosed(), (saved) => saved && (row.Amount = saved.Amount));
  }

  protected cancel({ Id }: RecurringGivingDto): void {
    this.requests.confirmAndSave(
      { msgKey: 'giving.confirmCancelRecurring', actionKey: 'common.Yes', cancelKey: 'common.No' },
      () => this.service.cancelRecurringGiving(Id),
      () => this.table.removeRowFromGrid(Id),
    );
  }
}
