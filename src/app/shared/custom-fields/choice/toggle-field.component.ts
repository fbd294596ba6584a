import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { FieldControlBase } from '../field-control-base';

@Component({
  selector: 'pn-toggle',
  imports: [FormsModule, MatSlideToggle],
  template: `<mat-slide-toggle [disabled]="disabled" [(ngModel)]="value" [ngModelOptions]="{ standalone: true }">{{
    label
  }}</mat-slide-toggle>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToggleFieldComponent extends FieldControlBase<boolean | null | undefined> {}
