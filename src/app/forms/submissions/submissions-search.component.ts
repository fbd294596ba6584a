/*
 * Turns a form's field definitions into search controls and their values into filter criteria
 * grouped by kind of field. New definitions replace the controls together with anything entered in
 * them. The parent reads the criteria with getFilter() when it wants to search.
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MemberEntryType } from '@app/core/enums/people.enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import { FieldConfig } from '@app/shared/custom-fields/field-config';
import { searchedOptions } from '@app/shared/custom-fields/offered-options';
import { FormFieldsService } from '../fields/form-fields.service';
import { FormFieldDto } from '../records/form-records';
import { SubmissionsSearchFilter } from '../records/submission-records';

/** One search control for each field of a form. */
@Component({
  selector: 'pn-submissions-search',
  imports: [CustomFieldComponent, FormsModule],
  template: `@for (field of fields; track field) {
    <custom-field isForms searchable [ngModel]="field" />
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SubmissionsSearchComponent {
  protected fields: FieldConfig[] = [];
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(FormFieldsService);

  @Input() set formFields(definitions: FormFieldDto[] | undefined) {
    const searched = (definitions ?? []).map((definition) => ({
      ...definition,
      FormFieldOptions: searchedOptions(definition.FormFieldOptions ?? []),
    }));
    // Validations are removed because a field required on the form may stay empty in a search.
    this.fields = this.service.getFormFields(searched).map((field) => ({ ...field, validations: [] }));
  }

  getFilter(): SubmissionsSearchFilter {
    // Picks the fields of one type that hold a value. Only null and undefined count as unanswered,
    // so 0, false and empty text still become criteria. The callback adds the part that differs by
    // type: a single value, or a start and an end.
    const asked = <Item>(type: MemberEntryType, itemOf: (field: FieldConfig) => Item) =>
      this.fields
        .filter((field) => field.MemberEntryType === type && field.value !== null && field.value !== undefined)
        .map((field) => ({ Id: field['id'], MemberField: field.ColumnKey!, ...itemOf(field) }));
    const plain = ({ value }: FieldConfig) => ({ Value: value });
    const day = (date?: Date) => this.dateUtility.getDateMomentFormat(date);
    return {
      TextFields: asked(MemberEntryType.Text, plain),
      ListFields: asked(MemberEntryType.List, plain),
      AttachmentFields: asked(MemberEntryType.File, plain),
      DateTimeFields: asked(MemberEntryType.Date, ({ value }) => ({ Start: day(value.from), End: day(value.to) })),
      NumberFields: asked(MemberEntryType.Number, ({ value }) => ({ Start: value.from, End: value.to })),
    };
  }

  clear(): void {
    // The template tracks fields by identity, so new objects make it build fresh controls. They
    // are copied before the clearing, which leaves the old objects untouched.
    this.fields = this.fields.map((field) => ({ ...field }));
    this.service.clearFields(this.fields, true);
  }
}
