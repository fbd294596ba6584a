import { ChangeDetectionStrategy, Component, forwardRef, Input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ToggleBase } from './toggle-base';
import { ToggleCheckMarkComponent } from './toggle-check-mark.component';

@Component({
  selector: 'pn-slide-toggle',
  imports: [MatSlideToggle, ToggleCheckMarkComponent],
  template: `@if (model.disabled && !alwaysDisplayToggle) {
      <pn-toggle-check-mark [isCheck]="value" /> {{ label }}
    } @else {
      <mat-slide-toggle [checked]="value" [disabled]="model.disabled" (change)="turn($event.checked)">{{
        label
      }}</mat-slide-toggle>
    }`,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => SlideToggleComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SlideToggleComponent extends ToggleBase {
  /** A disabled switch stays a switch. */
  @Input() alwaysDisplayToggle = false;
}
