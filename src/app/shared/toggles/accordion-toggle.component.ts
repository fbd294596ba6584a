import { ChangeDetectionStrategy, Component, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ToggleBase } from './toggle-base';
import { ToggleCheckMarkComponent } from './toggle-check-mark.component';

/** The switch in the head of a section that opens. */
@Component({
  selector: 'pn-accordion-toggle',
  imports: [MatSlideToggle, ToggleCheckMarkComponent],
  template: `@if (model.disabled) {
      @if (!value) {
        <pn-toggle-check-mark [isCheck]="false" />
      }
      <h3 class="mb-0">{{ label }}</h3>
    } @else {
      <mat-slide-toggle class="flex-grow-1" [checked]="value" (change)="turn($event.checked)"
        ><h3 class="mb-0">{{ label }}</h3></mat-slide-toggle
      >
    }`,
  host: { class: 'd-flex align-items-center gap-2 w-100' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => AccordionToggleComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AccordionToggleComponent extends ToggleBase {}
