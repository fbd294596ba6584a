import { BaseViewManager } from '@app/core/base/base-manager';
import { BulkOperationType, ControlType, SectionType } from '@app/core/enums/enums';
import type { MemberFieldSectionDto } from '@app/core/state/member-fields';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import type { MemberUtilityService } from '../custom-fields/member-utility.service';
import type { ProfileForm } from './profile-form';

/** A section of the church's own fields with those that the form shows. */
export interface CustomFieldsSection extends MemberFieldSectionDto {
  controls: FieldConfig[];
}

export interface NameSettings {
  thirdNameTranslateKey: string;
  isFourthNameDisplayed: boolean;
  fourthNameTranslateKey: string;
}

/** Works out what the profile form shows. */
export class MemberDataManager extends BaseViewManager<ProfileForm> {
  constructor(
    view: ProfileForm,
    private readonly memberUtility: MemberUtilityService,
  ) {
    super(view);
  }

  detectNameSettings(): NameSettings {
    const { isInsideEgypt } = this.view.model;
    const isNative = this.view.data.IsNativeNameAllowed;
    return {
      thirdNameTranslateKey: isInsideEgypt ? 'manageMemberFields.fields.ThirdName' : 'manageMemberFields.middleName',
      isFourthNameDisplayed: isInsideEgypt || isNative,
      fourthNameTranslateKey: isNative ? 'manageMemberFields.fields.nativeName' : 'manageMemberFields.fields.FourthName',
    };
  }

  /** The church's own sections in their order, without those that have nothing but headings to show. */
  customFieldsSections(fields: FieldConfig[], churchServiceId = 0): CustomFieldsSection[] {
    return this.memberUtility
      .getChurchSections(churchServiceId)
      .slice()
      .sort((a, b) => a.ChurchServiceId - b.ChurchServiceId || a.Order - b.Order)
      .map((section) => ({ ...section, controls: this.controlsOf(section, fields) }))
      .filter(({ controls }) => controls.some((field) => field.ControlType !== ControlType.header));
  }

  /** The church's own fields that stand inside one of the form's standard blocks. */
  fieldsInBlock(fields: FieldConfig[], block: SectionType): FieldConfig[] {
    return fields.filter((field) => field['SectionType'] === block && this.mayAppear(field));
  }

  /** The list request that stands for this person alone. */
  filterEmail(): object {
    return {
      SelectAll: false,
      SelectedOrExcludedIds: [this.view.data.Model.Id],
      OperationType: BulkOperationType.CommunicateByEmail,
      ExtraInfo: null,
    };
  }

  private controlsOf({ Id }: MemberFieldSectionDto, fields: FieldConfig[]): FieldConfig[] {
    return fields.filter(
      (field) =>
        field['SectionId'] === Id &&
        field['SectionType'] === SectionType.Custom &&
        (field.ControlType === ControlType.header || this.mayAppear(field)),
    );
  }

  /** While a person is being added, a field that can't be filled in has nothing to show. */
  private mayAppear(field: FieldConfig): boolean {
    const { model, memberSecurity } = this.view;
    return !model.isAddModeOrEditTempMember || memberSecurity.canAddOrEditCustomField(field['ChurchServiceMemberFieldId'], true);
  }
}
