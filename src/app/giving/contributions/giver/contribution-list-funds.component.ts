import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import type { FundLine } from '../records/answers';

/** The funds of one gift, each with its share. */
@Component({
  selector: 'pn-contribution-list-funds',
  imports: [PnCurrencyPipe],
  template: `
    @for (fund of funds; track $index) {
      <div>
        <bdi>{{ fund.Name }}</bdi>&ngsp;<bdi class="amount">({{ fund.Amount | pnCurrency: null : true }})</bdi>
      </div>
    }
  `,
  styles: `
    .amount {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContributionListFundsComponent {
  @Input() funds: readonly FundLine[] | null | undefined;
}
