import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import type { RangeSearchValue } from '../field-config';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from '../typed/typed-field';

/** A search between two numbers. */
@Component({
  selector: 'pn-number-search',
  imports: [...typedFieldImports, DecimalFieldDirective],
  template: `<lbl [label]="label" [for]="identifier" />
    <div class="row" role="group" [attr.aria-labelledby]="identifier + '-label'">
      @for (end of ends; track end) {
        <mat-form-field class="col-6" subscriptSizing="dynamic">
          <input
            matInput
            pnDecimal
            [placeholder]="'common.' + end | translate"
            [disabled]="disabled"
            [errorStateMatcher]="errorState"
            [ngModel]="value?.[end]"
            [ngModelOptions]="{ standalone: true }"
            (ngModelChange)="type(end, $event)"
          />
          <mat-error>{{ errors | translate }}</mat-error>
        </mat-form-field>
      }
    </div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NumberSearchComponent extends FieldControlBase<RangeSearchValue<number> | null | undefined> {
  readonly ends = ['from', 'to'] as const;

  /** The first number reports the range; later ones change that same range, which its holders have. */
  type(end: 'from' | 'to', number: number | null): void {
    if (this.value) this.value[end] = number;
    else this.value = { [end]: number };
  }
}
