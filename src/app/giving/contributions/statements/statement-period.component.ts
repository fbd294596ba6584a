import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import type { ContributionsFilterDto } from '../records/filters';

/** From when to when the gifts count. In January, whoever means last year's statements would otherwise send those of a few days. */
@Component({
  selector: 'pn-statement-period',
  imports: [PnDatePipe, TranslatePipe],
  template: `@if (filter().From || filter().To) {
      {{ filter().From | pnDate }} – {{ filter().To | pnDate }}
    } @else {
      {{ 'common.labelled' | translate: { label: 'common.Date' | translate, value: 'common.all' | translate } }}
    }`,
  host: { class: 'd-block fw-bold mb-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatementPeriodComponent {
  readonly filter = input.required<Pick<ContributionsFilterDto, 'From' | 'To'>>();
}
