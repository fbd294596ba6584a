import { BaseViewManager } from '@app/core/base/base-manager';
import type { ProfileForm } from '../profile/profile-form';

/** Looks for people like the one being typed in; the form calls these when a field is left. */
export class SimilarPeopleManager extends BaseViewManager<ProfileForm> {
  constructor(form: ProfileForm) {
    super(form, 'SimilarPeopleManager');
  }

  showHideExistingMembersWithSameName(): void {}

  mobileChanged(): void {}

  emailChanged(): void {}

  showHideExistingMembersWithSameSsn(): void {}
}
