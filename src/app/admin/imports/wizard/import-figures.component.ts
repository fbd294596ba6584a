import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

type Value = string | number;

export type Figure = [labelKey: string, value: Value, inBrackets?: Value];

/** The lines of a summary, with the values as the service wrote them. */
@Component({
  selector: 'pn-import-figures',
  imports: [TranslatePipe],
  template: `<dl class="m-0">
    @for (figure of figures; track figure[0]) {
      <div>
        <dt>{{ figure[0] | translate }}{{ 'common.colon' | translate }}</dt>
        <dd>
          <bdi>{{ figure[1] }}</bdi>
          @if (figure[2] !== undefined) {
            (<bdi>{{ figure[2] }}</bdi
            >)
          }
        </dd>
      </div>
    }
  </dl>`,
  styles: `
    div {
      display: flex;
      justify-content: space-between;
      gap: var(--space-3);
      padding-block: var(--space-2);
      border-block-end: 1px solid var(--line);
    }
    dt {
      font-weight: 600;
    }
    dd {
      margin: 0;
      font-variant-numeric: tabular-nums;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImportFiguresComponent {
  @Input({ required: true }) figures: readonly Figure[] = [];
}
