import type { EventEmitter } from '@angular/core';
import type { MemberSecurityService } from '@app/core/permissions/member-security.service';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import type { FormModel } from '@app/shared/forms/form-model';
import type { FamilyManager } from '../family/family.manager';
import type { MemberVm } from '../records/member-vm';
import type { SimilarMemberItem } from '../records/similar-member-item';
import type { MemberDataManager } from './member-data.manager';
import type { MemberFormService } from './member-form.service';
import type { MemberFormValue } from './member-form-value';

/** What the profile form and its blocks share. */
export interface ProfileModel {
  /** The form adds a person or edits one who isn't saved yet: the right to add counts. */
  isAddModeOrEditTempMember: boolean;
  isInsideEgypt: boolean;
  isMemberAccess: boolean;
  isMemberDirectory: boolean;
  /** In the member area, the member's own record. */
  isCurrentUserProfile: boolean;

  isFamilySectionDisplayed: boolean;
  canAddFamilyMember: boolean;
  /** There is a family to which the home phone and the address can be given. */
  isCanApplyOnAllFamilyMembers: boolean;

  similarMembers: SimilarMemberItem[];
  similarMobileMembers: SimilarMemberItem[];
  similarEmailMembers: SimilarMemberItem[];
  similarSsnMembers: SimilarMemberItem[];

  /** The church's own fields of the person. */
  allCustomFieldsSections: FieldConfig[];
  /** A fresh copy after every change, on which conditions and rights are worked out. */
  allCustomFieldsSectionsClone: FieldConfig[];
  addressCustomFields: FieldConfig[];
  churchInfoCustomFields: FieldConfig[];
  deaconCustomFields: FieldConfig[];
}

/**
 * The profile form as its blocks reach it: `inject(ProfileForm)`, optional where a block also stands alone.
 * `MemberSecurityService` injected inside the form answers for this form.
 */
export abstract class ProfileForm {
  /** The person with the choice lists; replaced when the record arrives. */
  abstract readonly data: MemberVm;
  abstract readonly model: ProfileModel;
  abstract readonly memberForm: FormModel<MemberFormValue>;
  abstract readonly memberFormService: MemberFormService;
  abstract readonly memberSecurity: MemberSecurityService;
  abstract readonly manager: MemberDataManager;
  abstract readonly family: FamilyManager;

  abstract readonly isView: boolean;
  /** A saved person is being edited. */
  abstract readonly isEdit: boolean;
  abstract readonly isContactMode: boolean;
  abstract readonly isRegisterFamily: boolean;
  /** The person whose dialog it is, not a family member added from it. */
  abstract readonly isMainMember: boolean;
  /**
   * Of the typed fields: browsers offer the own name, phone and address of whoever types, and fill all fields by one press. For
   * somebody else they must not, and heed only a word that they don't know.
   */
  abstract readonly autocomplete: 'none' | null;
  abstract readonly showFamliy: boolean;
  /** Above 0: a family member who isn't saved yet. */
  abstract readonly customId: number;
  abstract readonly churchServiceIdVal: number;

  /** A similar person is taken over from the parent church service, or back from the archive. */
  abstract readonly pullMember: EventEmitter<number>;
  abstract readonly restoreMember: EventEmitter<number>;

  /** At the door, a similar person is taken in place of the one who is being entered. */
  abstract readonly takeMember?: (id: number) => void;

  /** The id of a field's input: two forms may stand over each other. */
  abstract idOf(field: string): string;
  /** The field is there for the one who reads or fills in the form. */
  abstract isFieldShown(fieldKey: string): boolean;
  /** The field can't be changed here. */
  abstract isControlInViewMode(fieldKey: string): boolean;
  /** The box that gives the home phone or the address to the whole family is there. */
  abstract isApplyOffered(part: 'Telephone' | 'Address'): boolean;
  abstract customFieldChange(): void;
  abstract markForCheck(): void;
}
