import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { ScreenWidth } from '@app/core/constants/limits';
import { ContributionStatus, GivingPaymentMethod } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WindowWidth } from '@app/core/window/window-width';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { TABLE } from '@app/shared/table/table';
import { ContributionListFundsComponent } from '../../contributions/giver/contribution-list-funds.component';
import { GivingMemberViewComponent } from '../../contributions/giver/giving-member-view.component';
import { type OnlineGivingPaymentDto } from '../giving-records';
import { GivingList } from './giving-list';

/** Payments of the whole church or of one person. */
@Component({
  selector: 'pn-list-giving-payments',
  imports: [
    ContributionListFundsComponent,
    GivingMemberViewComponent,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    MatTooltip,
    NgTemplateOutlet,
    PnDatePipe,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './list-payments.component.html',
  styles: `
    // Eleven columns fit a laptop's screen only when they stand close.
    @media (width > 768px) {
      :host ::ng-deep :is(th, td).mdc-data-table__cell,
      :host ::ng-deep th.mdc-data-table__header-cell {
        padding-inline: var(--space-2);

        &:last-child {
          padding-inline: 0;
        }
      }
    }

    .amount {
      flex: none;
      font-size: var(--text-l);
      font-weight: 600;
    }

    .method {
      @media (width >= 992px) {
        white-space: nowrap;
      }
    }

    .note {
      max-width: 7rem;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListPaymentsComponent extends GivingList<OnlineGivingPaymentDto> {
  private readonly windowWidth = inject(WindowWidth).pixels;
  @Input() hideExtraAmountDetails = false;
  @Input() isBatchVisible = false;
  @Input() hidePhoto = false;

  /**
   * An upright tablet has no room for a column each: the kind stands below the date, the note below the name,
   * gross and fees below the amount.
   */
  protected readonly isNarrow = computed(() => this.windowWidth() < ScreenWidth.desktopView);
  protected readonly methods = GivingPaymentMethod;
  protected readonly statuses = ContributionStatus;
  protected readonly statusIcons: Record<number, string> = {
    [ContributionStatus.Completed]: 'check',
    [ContributionStatus.InProgress]: 'hourglass-half',
    [ContributionStatus.Suspended]: 'times',
  };
  private readonly navigation = inject(PnNavigation);

  protected kindKeyOf({ IsRecurring }: OnlineGivingPaymentDto): string {
    return IsRecurring ? 'giving.recurrent' : 'schedulePage.recurrenceTypeNone';
  }

  protected idsOf({ RecurringId, Id }: OnlineGivingPaymentDto): [number, number] {
    return [RecurringId, Id];
  }

  protected openBatch({ BatchId }: OnlineGivingPaymentDto): void {
    void this.navigation.navigateByUrl(`/Core/Contributions?batchId=${BatchId}`);
  }
}
