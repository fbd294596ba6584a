import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';
import { FieldMessageComponent } from '../field-message.component';

/** One option out of a few that are all in sight. */
@Component({
  selector: 'pn-multiple-choice',
  imports: [FieldLabelComponent, FieldMessageComponent, FormsModule, MatRadioModule],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <mat-radio-group
      class="row"
      [aria-labelledby]="identifier + '-label'"
      [disabled]="disabled"
      [(ngModel)]="value"
      [ngModelOptions]="{ standalone: true }"
    >
      @for (option of options; track option.key) {
        <mat-radio-button class="col-6" [value]="option.key">{{ option.value }}</mat-radio-button>
      }
    </mat-radio-group>
    <pn-field-message [key]="invalid ? errors : ''" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MultipleChoiceComponent extends FieldControlBase {}
