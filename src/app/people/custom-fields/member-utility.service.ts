import { inject, Injectable } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { MemberEntryType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import type { FieldConfigurationDto, MemberFieldConfiguration, MemberFieldSectionDto } from '@app/core/state/member-fields';
import { DateUtility } from '@app/core/utilities/date.utility';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { CustomFieldService } from '@app/shared/custom-fields/values/custom-field.service';
import { hasValue } from '@app/shared/custom-fields/values/field-value';
import { Validators } from '@app/shared/forms/validators';
import { type CustomFieldLists, type CustomFieldValue, type MemberModel, VALUE_LISTS } from '../records/member-model';
import type { MemberVm } from '../records/member-vm';

const LISTS = Object.entries(VALUE_LISTS).map(([type, list]) => [list, Number(type) as MemberEntryType] as const);

const DATES = ['MarriageDate', 'JoinDate', 'Birthdate', 'EngagementDate', 'BaptismDate'] as const;

/** A person's record on its way to the screen and back: the church's own fields, dates and defaults. */
@Injectable({ providedIn: 'root' })
export class MemberUtilityService {
  private readonly dateUtility = inject(DateUtility);
  private readonly rights = inject(MemberSecurityService);
  private readonly globals = inject(Globals);
  private readonly customFields = inject(CustomFieldService);

  /** The church's own fields that the user may read, each with the person's value; without a person none has one. */
  prepareCustomFields(
    person: Pick<MemberVm, 'Model'> | null | undefined,
    configurations: MemberFieldConfiguration[] | null | undefined,
    forMemberDirectory = false,
  ): FieldConfig[] {
    const values: CustomFieldValue[] = [];
    if (person) this.addCustomFieldListToMemberList(values, ...LISTS.map(([list]) => person.Model[list]));
    const fields = (configurations ?? [])
      .filter((configuration) => configuration.IsCustomField && this.canReadField(configuration, forMemberDirectory))
      .sort((a, b) => a.FieldConfigurationDto.Order - b.FieldConfigurationDto.Order)
      .map((configuration) => this.prepared(configuration, values));
    this.customFields.prepareCustomFieldsValues(fields);
    return fields;
  }

  getCustomFieldsValues(member: CustomFieldLists, fields: readonly FieldConfig[]): void {
    for (const [list, type] of LISTS) {
      member[list] = this.getListOfCustomFieldsWithValues(
        fields.filter((field) => field.MemberEntryType === type),
        type,
      );
    }
  }

  /** Brings stored answers into the form in which they travel, also those to questions that are newer than the open program. */
  formatAnswers(member: CustomFieldLists): void {
    for (const [list, type] of LISTS) {
      member[list] = (member[list] ?? [])
        .filter(({ Value }) => hasValue(Value))
        .map((answer) => ({ ...answer, Value: this.customFields.getFieldValue(answer.Value, type) }));
    }
  }

  getListOfCustomFieldsWithValues(fields: readonly FieldConfig[], type: MemberEntryType): CustomFieldValue[] {
    return fields
      .filter(({ value }) => hasValue(value))
      .map((field) => ({
        ChurchServiceMemberFieldId: field['ChurchServiceMemberFieldId'],
        FieldKey: field['MemberFieldId'],
        Value: this.customFields.getFieldValue(field.value, type),
      }));
  }

  formatMemberDates(member: MemberModel): MemberModel {
    for (const date of DATES) member[date] = this.dateUtility.getDateMomentFormat(member[date]);
    return member;
  }

  setDefaultValues(member: MemberModel): void {
    member.Mobile ||= null;
    member.Telephone ||= null;
    if (member.SpiritualInfo.IsDeacon) member.SpiritualInfo.Rank ??= 0;
  }

  /** The sections that the church service has; those with the id 0 belong to the whole account. */
  getChurchSections(churchServiceId = 0): MemberFieldSectionDto[] {
    const { isCustomRegisterPage, UserRegistrationSettingsVm, currentUserSettingsVm } = this.globals;
    const sections = (isCustomRegisterPage ? UserRegistrationSettingsVm : currentUserSettingsVm)?.Sections ?? [];
    if (!churchServiceId && !isCustomRegisterPage) return sections;
    return sections.filter(({ ChurchServiceId: owner }) => !owner || (churchServiceId > 0 && Number(owner) === churchServiceId));
  }

  canReadField(configuration: MemberFieldConfiguration, forMemberDirectory: boolean): boolean {
    return forMemberDirectory ? configuration.CanReadOnMemberDirectory : configuration.CanRead || configuration.CanReadOnProfile;
  }

  addCustomFieldListToMemberList(target: CustomFieldValue[], ...lists: (CustomFieldValue[] | null | undefined)[]): void {
    for (const list of lists) target.push(...(list ?? []));
  }

  getFieldValidations({ ChurchServiceMemberFieldId: id }: FieldConfigurationDto): ValidatorFn[] {
    return this.rights.isCustomFieldMandatory(id) ? Validators.requiredValidators : [];
  }

  private prepared(
    { FieldConfigurationDto: field, MemberEntryType: type }: MemberFieldConfiguration,
    values: CustomFieldValue[],
  ): FieldConfig {
    const id = field.ChurchServiceMemberFieldId;
    const stored = values.find((value) => Number(value.ChurchServiceMemberFieldId) === Number(id));
    return {
      ...field,
      id,
      value: stored?.Value ?? null,
      MemberEntryType: type,
      validations: this.getFieldValidations(field),
      IsDeleted: false,
      IsShown: true,
    };
  }
}
