import { Injectable } from '@angular/core';
import { createGuid } from '@app/core/base/values';
import { MemberFieldSection, SectionType } from '@app/core/enums/enums';
import type { FieldConfigurationDto, MemberFieldSectionDto } from '@app/core/state/member-fields';
import { BuilderControl, BuilderSection, BuilderService, PaletteItem } from '@app/pages';
import { takeDependency } from '@app/shared/custom-fields/field-condition';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import type { SentField, SentSection } from './field-settings-records';

export type CustomSection = MemberFieldSectionDto & { isDisabled: boolean };

interface FieldControl extends BuilderControl {
  churchServiceMemberFieldId?: number;
  memberFieldId?: number;
  sectionId?: number;
  sectionNo?: MemberFieldSection;
  isShown?: boolean;
}

/** The builder's hooks for the fields that a church adds to its people. */
@Injectable()
export class MemberFieldsBuilderService extends BuilderService {
  override fieldsBuilderMap(sections: CustomSection[]): BuilderSection<FieldControl>[] {
    return sections.map(({ MemberFieldsConfigurations, ...section }) => ({
      ...section,
      IsDeleted: false,
      controls: MemberFieldsConfigurations.map((field) => field.FieldConfigurationDto)
        .sort((a, b) => a.Order - b.Order)
        .map(toControl),
    }));
  }

  override controlValueMap(sections: BuilderSection<FieldControl>[]): SentSection[] {
    return sections.map((section) => {
      const { Id, Title, Description = '', Column, Order, IsDeleted = false, ChurchServiceId = 0, controls } = section;
      const fields = controls.map(toField);
      return {
        ...{ Id, Title, Description, Column, Order, IsDeleted, ChurchServiceId, Type: section.Type ?? SectionType.Custom },
        MemberFieldsConfigurations: fields,
        DependencyFields: fields.flatMap((field) => takeDependency(field, field.ChurchServiceMemberFieldId || field.Guid!)),
      };
    });
  }

  override mapDroppingControl(item: PaletteItem): FieldControl {
    return { ...item, isShown: true, uniqueId: createGuid() };
  }

  override duplicateControl(copy: FieldControl): void {
    Object.assign(copy, { churchServiceMemberFieldId: 0, memberFieldId: 0, uniqueId: createGuid() });
  }

  /** The server deletes a field when it is sent as deleted. */
  override deleteControl(control: FieldControl): boolean {
    Object.assign(control, { isDeleted: true, isShown: false, order: null });
    return false;
  }

  override isAllowAddControlCondition(): boolean {
    return true;
  }
}

function toControl(field: FieldConfigurationDto): FieldControl {
  return {
    uniqueId: field.ChurchServiceMemberFieldId,
    churchServiceMemberFieldId: field.ChurchServiceMemberFieldId,
    memberFieldId: field.MemberFieldId,
    ControlType: field.ControlType,
    columnKey: field.ColumnKey,
    alias: field.Alias,
    options: offeredOptions(field.MemberFieldListValues ?? []).map(({ Key, Value, DisplayOrder }) => ({
      uniqueId: Key,
      key: Key,
      value: Value,
      order: DisplayOrder,
    })),
    order: field.Order,
    sectionId: field.SectionId,
    sectionNo: field.SectionNo,
    isDeleted: false,
    isShown: field.IsShown,
    config: field.ExtraOptions,
  };
}

function toField(control: FieldControl): SentField {
  return {
    Guid: String(control.uniqueId),
    ChurchServiceMemberFieldId: control.churchServiceMemberFieldId ?? 0,
    MemberFieldId: control.memberFieldId ?? 0,
    ControlType: control.ControlType,
    ColumnKey: control.columnKey ?? 0,
    Alias: control.alias,
    MemberFieldListValues: (control.options ?? []).map(({ key, uniqueId, value, order = 0 }) => ({
      Key: key,
      Guid: String(uniqueId),
      Value: value,
      DisplayOrder: order,
    })),
    Order: control.order ?? 0,
    SectionId: control.sectionId ?? 0,
    SectionNo: control.sectionNo ?? MemberFieldSection.others,
    IsDeleted: control.isDeleted,
    IsShown: !!control.isShown,
    ExtraOptions: control.config ?? null,
  };
}
