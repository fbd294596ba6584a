import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  Output,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ControlType } from '@app/core/enums/forms.enums';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { FormFieldVisibilityService } from '@app/shared/custom-fields/values/form-field-visibility.service';

/**
 * A form's fields, which come and go with the answers. Inside a `form` element those that show count for its validity.
 * The answers stand in each field's `value`; to show other values, bind new field objects.
 */
@Component({
  selector: 'pn-form-fields',
  imports: [CustomFieldComponent, FormsModule],
  template: `@for (field of shown; track field) {
    <custom-field
      isForms
      [class.signature]="field.ControlType === controls.Signature"
      [ngModel]="field"
      [ngModelOptions]="{ standalone: true }"
      [isView]="isView"
      (change)="answerChanged()"
    />
  }`,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }

    // Of a long form the browser lays out and paints what is in sight, so that a key needn't wait for the rest.
    // But Safari doesn't draw a signature again that was out of sight.
    custom-field:not(.signature) {
      content-visibility: auto;
      contain-intrinsic-size: auto 5rem;
      // Room for the ring around a field that has the cursor.
      overflow-clip-margin: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormFieldsComponent implements OnChanges {
  @Input({ required: true }) fields: readonly FieldConfig[] = [];
  @Input({ transform: booleanAttribute }) isView = false;
  /** Staff also see the fields that are marked as hidden. */
  @Input({ transform: booleanAttribute }) showsHidden = false;
  @Output() readonly answered = new EventEmitter<void>();

  protected readonly controls = ControlType;
  protected shown: FieldConfig[] = [];
  private readonly visibility = inject(FormFieldVisibilityService);

  ngOnChanges(): void {
    this.applyConditions();
  }

  protected answerChanged(): void {
    this.applyConditions();
    this.answered.emit();
  }

  private applyConditions(): void {
    this.shown = this.fields.filter((field) => !this.visibility.isFieldHidden(field, this.fields, !this.showsHidden));
  }
}
