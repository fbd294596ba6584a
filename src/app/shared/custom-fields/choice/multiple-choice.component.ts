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
      [aria-labelledby]="identifier + '-label'"
      [disabled]="disabled"
      [(ngModel)]="value"
      [ngModelOptions]="{ standalone: true }"
    >
      @for (option of options; track option.key) {
        <mat-radio-button [value]="option.key">{{ option.value }}</mat-radio-button>
      }
    </mat-radio-group>
    <pn-field-message [key]="invalid ? errors : ''" />`,
  styles: `
    mat-radio-group {
      display: flex;
      flex-wrap: wrap;
    }
    mat-radio-button {
      flex: 1 0 auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultipleChoiceComponent extends FieldControlBase {}
