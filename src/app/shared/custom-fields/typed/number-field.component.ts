import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from './typed-field';

@Component({
  selector: 'pn-number',
  imports: [...typedFieldImports, DecimalFieldDirective],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <mat-form-field class="w-100" subscriptSizing="dynamic">
      <input
        matInput
        pnDecimal
        [id]="identifier"
        [disabled]="disabled"
        [errorStateMatcher]="errorState"
        [(ngModel)]="value"
        [ngModelOptions]="{ standalone: true }"
        (blur)="touch()"
      />
      <mat-error>{{ errors | translate }}</mat-error>
    </mat-form-field>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumberFieldComponent extends FieldControlBase<number | null | undefined> {}
