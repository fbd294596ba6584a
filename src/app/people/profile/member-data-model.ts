import type { Globals } from '@app/core/state/globals';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import type { SimilarMemberItem } from '../records/similar-member-item';
import type { CustomFieldsSection, NameSettings } from './member-data.manager';
import type { MemberFieldValidatorsService } from './member-field-validators.service';
import type { MemberFormService } from './member-form.service';
import type { ProfileContext } from './profile-context';
import type { ProfileModel } from './profile-form';

/** The state of the person form beside the values of its controls. */
export class MemberDataModel implements ProfileModel {
  readonly todayDate = new Date();
  readonly isDiocese: boolean;
  readonly isGroupEnabled: boolean;
  readonly namePatternErrorMsgKey: string;
  isInsideEgypt: boolean;
  isMemberAccess: boolean;
  isMemberDirectory: boolean;
  isAddModeOrEditTempMember = false;
  isCurrentUserProfile = false;
  names: NameSettings = { thirdNameTranslateKey: '', isFourthNameDisplayed: false, fourthNameTranslateKey: '' };

  isFamilySectionDisplayed = false;
  canAddFamilyMember = false;
  isCanApplyOnAllFamilyMembers = false;

  similarMembers: SimilarMemberItem[] = [];
  similarMobileMembers: SimilarMemberItem[] = [];
  similarEmailMembers: SimilarMemberItem[] = [];
  similarSsnMembers: SimilarMemberItem[] = [];

  allCustomFieldsSections: FieldConfig[] = [];
  allCustomFieldsSectionsClone: FieldConfig[] = [];
  customFieldsSections: CustomFieldsSection[] = [];
  addressCustomFields: FieldConfig[] = [];
  jobCustomFields: FieldConfig[] = [];
  churchInfoCustomFields: FieldConfig[] = [];
  deaconCustomFields: FieldConfig[] = [];

  constructor(globals: Globals, context: ProfileContext, form: MemberFormService, validators: MemberFieldValidatorsService) {
    this.isDiocese = globals.isDiocese;
    this.isMemberAccess = globals.memberAccess;
    this.isMemberDirectory = context.isMemberDirectory;
    this.isGroupEnabled = form.isGroupEnabled();
    this.isInsideEgypt = validators.isInsideEgypt();
    this.namePatternErrorMsgKey = validators.useArabicValidationInName()
      ? 'validationsMsg.arabicCharactersOnly'
      : 'validationsMsg.required';
  }
}
