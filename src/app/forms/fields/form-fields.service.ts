import { inject, Injectable } from '@angular/core';
import { Validators } from '@angular/forms';
import { hasParts, takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType, Gender, MemberFieldKey, SectionType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import { CustomFieldService } from '@app/shared/custom-fields/values/custom-field.service';
import { FormFieldVisibilityService } from '@app/shared/custom-fields/values/form-field-visibility.service';
import type { FormFieldDto } from '../records/form-records';
import { ANSWER_LISTS, AnswerType, emptyEntry, FormUserEntryDto } from '../records/user-entry';
import { ADDRESS_PARTS, NAME_PARTS } from './field-kinds';

const LABEL_KEYS: Partial<Record<MemberFieldKey, string>> = {
  [MemberFieldKey.Name]: 'common.name',
  [MemberFieldKey.Address]: 'common.address',
  [MemberFieldKey.FourthName]: 'manageMemberFields.fields.nativeName',
};

/** Turns a form's fields into what `custom-field` draws, and what a person entered there into an entry. */
@Injectable({ providedIn: 'root' })
export class FormFieldsService {
  private readonly translate = inject(TranslateService);
  private readonly values = inject(CustomFieldService);
  private readonly visibility = inject(FormFieldVisibilityService);

  /** Files are filled in only on request: they belong to one stored submission, and a new one needs its own. */
  getFormFields(records: FormFieldDto[], entry?: FormUserEntryDto | null, { withFiles = false } = {}): FieldConfig[] {
    this.updateProfileControlsOptions(records);
    const answers = Object.values(ANSWER_LISTS)
      .filter((list) => withFiles || list !== 'FormUserFieldAttachments')
      .flatMap((list) => entry?.[list] ?? []);
    const fields = records.map((record) => {
      const answer = answers.find(({ FormFieldId }) => Number(FormFieldId) === record.Id)?.Value ?? null;
      const isJson = typeof answer === 'string' && this.isControlHasObjectValue(record.ControlType);
      return toFieldConfig(record, isJson ? JSON.parse(answer) : answer);
    });
    this.values.prepareCustomFieldsValues(fields);
    return fields;
  }

  /**
   * The newest fields with what stands in those that are `shown` and were made of the records `before`. What hasn't changed
   * stays as it is, and so does its place on the screen.
   */
  withTyped(newest: FieldConfig[], now: FormFieldDto[], shown: FieldConfig[], before: FormFieldDto[]): FieldConfig[] {
    const textOf = (records: FormFieldDto[], id: unknown) =>
      JSON.stringify({ ...records.find(({ Id }) => Id === id), DisplayOrder: 0 });
    return newest.map((field) => {
      const typed = shown.find(({ id }) => id === field.id);
      if (!typed) return field;
      if (textOf(before, field.id) === textOf(now, field.id)) return typed;
      return toFieldConfig(
        now.find(({ Id }) => Id === field.id)!,
        typed.value,
      );
    });
  }

  /**
   * Empties the fields that a condition hides, in the given list too; for a stored entry that is the caller's to decide.
   * The number 0 is an answer.
   */
  getFormUserEntry(fields: FieldConfig[], formId: number, entryId: number): FormUserEntryDto {
    if (!entryId) for (const field of fields) this.clearFieldValueIfHidden(field, fields);
    const entry = emptyEntry(formId, entryId);
    for (const { id, value, ControlType: control, MemberEntryType: type } of fields) {
      const list = ANSWER_LISTS[type as AnswerType];
      if (!list || (!value && value !== 0)) continue;
      const sent = this.isControlHasObjectValue(control) ? JSON.stringify(value) : value;
      entry[list].push({ Value: this.values.getFieldValue(sent, type), FormFieldId: id });
    }
    return entry;
  }

  clearFieldValueIfHidden(field: FieldConfig, fields: readonly FieldConfig[]): void {
    if (this.visibility.isFieldHidden(field, fields)) field.value = null;
  }

  /** `isNameText`: a search asks for a name as one text. */
  clearFields(fields: FieldConfig[], isNameText = false): void {
    for (const field of fields) {
      if (field.ControlType === ControlType.Address) field.value = allNull(ADDRESS_PARTS);
      else field.value = field.ControlType === ControlType.Name && !isNameText ? allNull(NAME_PARTS) : null;
    }
  }

  isFormHasInputControls(fields: readonly FieldConfig[]): boolean {
    return fields.some(takesAnswer);
  }

  /** The genders are the same for every church and are named in the reader's language. */
  updateProfileControlsOptions(records: FormFieldDto[]): void {
    const gender = records.find(({ MemberField }) => MemberField === MemberFieldKey.Gender);
    if (!gender) return;
    gender.FormFieldOptions = [
      { Id: Gender.Male, Value: this.translate.instant('gender.male'), DisplayOrder: 1 },
      { Id: Gender.Female, Value: this.translate.instant('gender.female'), DisplayOrder: 2 },
    ];
  }

  getMemberFieldLabel(key: MemberFieldKey): string {
    return this.translate.instant(LABEL_KEYS[key] ?? `manageMemberFields.fields.${MemberFieldKey[key]}`);
  }

  isControlHasObjectValue(type: ControlType): boolean {
    return hasParts({ ControlType: type });
  }
}

function toFieldConfig(record: FormFieldDto, value: unknown): FieldConfig {
  const options = offeredOptions(record.FormFieldOptions ?? [], ({ Id }) => [value].flat().includes(Id));
  return {
    value,
    id: record.Id,
    MemberFieldId: record.MemberField,
    Alias: record.Alias,
    Order: record.DisplayOrder,
    MemberFieldListValues: options.map(({ Id, Value }) => ({ Key: Id, Value })),
    validations: record.IsRequired ? [Validators.required] : [],
    ColumnKey: record.MemberField,
    ControlType: record.ControlType,
    IsDeleted: false,
    IsShown: true,
    SectionNo: 1,
    ChurchServiceMemberFieldId: 0,
    MemberEntryType: record.EntryTypeId || undefined,
    SectionId: 0,
    SectionType: SectionType.Custom,
    ExtraOptions: record.ExtraOptions,
  };
}

function allNull(parts: readonly string[]): Record<string, null> {
  return Object.fromEntries(parts.map((part) => [part, null]));
}
