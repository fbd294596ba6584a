import { ChangeDetectionStrategy, Component } from '@angular/core';
import { PhoneNumberDirective } from '../../form-directives/phone-number.directive';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from './typed-field';

@Component({
  selector: 'pn-phone',
  imports: [...typedFieldImports, PhoneNumberDirective],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <mat-form-field class="w-100" subscriptSizing="dynamic">
      <input
        matInput
        pnPhoneNumber
        type="tel"
        inputmode="tel"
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
export class PhoneFieldComponent extends FieldControlBase<string | null | undefined> {}
