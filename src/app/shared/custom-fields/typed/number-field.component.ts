import { ChangeDetectionStrategy, Component, ElementRef, OnInit, ViewChild } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from './typed-field';

@Component({
  selector: 'pn-number',
  imports: [...typedFieldImports, DecimalFieldDirective],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <mat-form-field class="w-100" subscriptSizing="dynamic">
      <input
        #box
        matInput
        pnDecimal="answer"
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
export class NumberFieldComponent extends FieldControlBase<number | null | undefined> implements OnInit {
  @ViewChild('box') private readonly box?: ElementRef<HTMLInputElement>;

  ngOnInit(): void {
    const control = this.getAbstractControl();
    const isNumber: ValidatorFn = () => (this.value == null && this.box?.nativeElement.value.trim() ? { notValid: true } : null);
    control?.setValidators([isNumber, control.validator].filter((rule) => !!rule));
  }
}
