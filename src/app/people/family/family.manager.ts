import { BaseViewManager } from '@app/core/base/base-manager';
import type { MemberChangeEvent } from '@app/shared/dialogs/member-change-event';
import type { ProfileForm } from '../profile/profile-form';

/** The family part of one profile form, which owns it and calls these when something happens in the form. */
export class FamilyManager extends BaseViewManager<ProfileForm> {
  constructor(form: ProfileForm) {
    super(form, 'FamilyManager');
  }

  /** Sets `canAddFamilyMember` and `isFamilySectionDisplayed` on the form's model; at the start and with each record. */
  checkFamilySectionVisibility(): void {}

  /** Sets `isCanApplyOnAllFamilyMembers`; at the start and with each record. */
  detectIsCanApplyOnAllFamilyMembers(): void {}

  /** The first or the second name was typed. */
  updateNameInFamily(): void {}

  /** A person was added or changed in a dialog; the form has handled `AddUpdateUser` itself. */
  membersChanged(_event: MemberChangeEvent): void {}

  /** Opens the dialog of a new family member, also for the add dialog when the member's home page asked for it. */
  addNewMember(): void {}
}
