import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from './typed-field';

@Component({
  selector: 'pn-textarea',
  imports: typedFieldImports,
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <mat-form-field class="textarea-field w-100" subscriptSizing="dynamic">
      <textarea
        matInput
        rows="3"
        [id]="identifier"
        [disabled]="disabled"
        [errorStateMatcher]="errorState"
        [(ngModel)]="value"
        [ngModelOptions]="{ standalone: true }"
        (blur)="touch()"
      ></textarea>
      <mat-error>{{ errors | translate }}</mat-error>
    </mat-form-field>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextareaFieldComponent extends FieldControlBase<string | null | undefined> {}
