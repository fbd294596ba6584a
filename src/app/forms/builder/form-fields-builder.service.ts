import { inject, Injectable } from '@angular/core';
import { Validators } from '@angular/forms';
import { createGuid } from '@app/core/base/values';
import { BuilderControl, BuilderSection, BuilderService, ControlList, createSection, PaletteItem } from '@app/pages';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import { FormFieldsService } from '../fields/form-fields.service';
import type { FormFieldDto, FormProfileFieldVm } from '../records/form-records';

interface FieldControl extends BuilderControl {
  churchServiceMemberFieldId?: number;
}

/** The builder's hooks for the fields of a form. */
@Injectable()
export class FormFieldsBuilderService extends BuilderService {
  private readonly fields = inject(FormFieldsService);

  override fieldsBuilderMap(fields: FormFieldDto[]): BuilderSection<FieldControl>[] {
    const controls = fields.map((field): FieldControl => ({
      ...kindOf(field),
      id: field.Id,
      uniqueId: field.Id || createGuid(),
      alias: field.Alias,
      order: field.DisplayOrder,
      validations: field.IsRequired ? [Validators.required] : [],
      config: field.ExtraOptions,
      isDeleted: false,
    }));
    return [createSection(controls)];
  }

  override controlValueMap(sections: ControlList<FieldControl>[]): FormFieldDto[] {
    return sections
      .flatMap(({ controls }) => controls)
      .map((control, DisplayOrder) => ({
        Id: control.id ?? 0,
        Guid: String(control.uniqueId),
        Alias: control.alias,
        DisplayOrder,
        FormFieldOptions: control.options?.map(({ key, value, uniqueId, order }) => ({
          Id: key,
          Value: value,
          Guid: uniqueId === undefined ? undefined : String(uniqueId),
          DisplayOrder: order,
        })),
        IsRequired: !!control.validations?.includes(Validators.required),
        ExtraOptions: control.config ?? null,
        MemberField: control.columnKey!,
        ControlType: control.ControlType,
        EntryTypeId: 0,
        ChurchServiceMemberFieldId: control.churchServiceMemberFieldId,
      }));
  }

  override additionalControlsMap(profileFields: FormProfileFieldVm[]): FieldControl[] {
    return profileFields.map(({ Model, IsCustomField }) => ({
      ...kindOf(Model),
      id: 0,
      alias: this.getStaticControlAlias(Model),
      isCustomField: IsCustomField,
      preventEditOptions: true,
      isForOneUse: true,
    }));
  }

  override mapDroppingControl(item: PaletteItem): FieldControl {
    return { ...item, uniqueId: createGuid() };
  }

  /** The builder itself keeps a one-use item disabled for as long as its field is on the form. */
  override afterBinding(palette: PaletteItem[], controls: FieldControl[]): void {
    for (const control of controls) {
      const item = palette.find((one) => this.isControlsAreTheSame(control, one));
      control.preventEditOptions = !!item?.preventEditOptions;
      if (item?.isForOneUse) control.isForOneUse = true;
    }
  }

  override duplicateControl(copy: FieldControl): void {
    Object.assign(copy, { churchServiceMemberFieldId: 0, id: 0, uniqueId: createGuid() });
  }

  override isControlsAreTheSame(a: FieldControl, b: FieldControl): boolean {
    return a.columnKey === b.columnKey && a.churchServiceMemberFieldId === b.churchServiceMemberFieldId;
  }

  override isAllowAddControlCondition(): boolean {
    return true;
  }

  getStaticControlAlias({ Alias, MemberField }: FormFieldDto): string {
    return Alias || this.fields.getMemberFieldLabel(MemberField);
  }
}

function kindOf({ ControlType, MemberField, ChurchServiceMemberFieldId, FormFieldOptions }: FormFieldDto) {
  return {
    ControlType,
    columnKey: MemberField,
    churchServiceMemberFieldId: ChurchServiceMemberFieldId,
    options: offeredOptions(FormFieldOptions ?? []).map(({ Id, Value }, index) => ({
      uniqueId: Id,
      key: Id,
      value: Value,
      order: index + 1,
    })),
  };
}
