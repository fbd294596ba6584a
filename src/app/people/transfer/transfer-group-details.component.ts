import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnDateTimePipe } from '@app/shared/pipes';
import type { TransferPeopleSetupGroupVm, TransferRunVm } from './transfer-records';

/** The saved rules, when they were last run, and the button that runs them. */
@Component({
  selector: 'pn-transfer-group-details',
  imports: [IconComponent, NgTemplateOutlet, PnDateTimePipe, TranslatePipe],
  templateUrl: './transfer-group-details.component.html',
  styles: `
    li {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      padding-block: var(--space-3);
      border-block-start: 1px solid var(--line);
      overflow-wrap: anywhere;
    }
    .last-run {
      color: var(--text-soft);
      font-size: var(--text-s);
    }
  `,
  host: { class: 'pn-card d-block pb-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransferGroupDetailsComponent {
  readonly setupGroups = input.required<TransferPeopleSetupGroupVm[]>();
  readonly lastRun = input<TransferRunVm | null>();
  readonly isExecuteTransferInProgress = input(false);
  readonly deleteSetup = output<number>();
  readonly runTransfer = output();
}
