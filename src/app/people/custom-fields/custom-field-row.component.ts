import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { HasManagePermissonPipe, IsFieldHiddenPipe } from './field.pipes';

/** One of the church's own fields inside the person form, there while its condition lets it show. */
@Component({
  selector: 'pn-custom-field-row',
  imports: [CustomFieldComponent, FormsModule, HasManagePermissonPipe, IsFieldHiddenPipe],
  template: `@if (ignoresCondition || !(field | isFieldHidden: fields)) {
    <custom-field
      [ngModel]="field"
      [ngModelOptions]="{ standalone: true }"
      [isView]="isView || !(field | hasManagePermisson: fields)"
      [disabled]="isView"
      (change)="change.emit()"
    />
  }`,
  // A field that doesn't show leaves no gap.
  styles: ':host(:empty) { display: none; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CustomFieldRowComponent {
  @Input({ required: true }) field!: FieldConfig;
  /** All fields of the person, in a new list after each change. */
  @Input({ required: true }) fields!: readonly FieldConfig[];
  @Input() isView = false;
  /** The field stays in sight whatever the other answers are. */
  @Input() ignoresCondition = false;
  @Output() readonly change = new EventEmitter<void>();
}
