import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { ModalDialogComponent } from '@app/shared/dialogs/modal-dialog.component';

/**
 * Where one profile form stands. The page's address names its dialogs too, and two of them may be open
 * at once, so everything inside a form asks here.
 */
@Injectable()
export class ProfileContext {
  /** The record is a contact. */
  isContact = false;
  readonly isMemberDirectory = this.ownAddress().includes(Actions.MemberAccess.memberDirectory);

  private ownAddress(): string {
    const dialog = inject(ModalDialogComponent, { optional: true });
    return dialog?.data.paramsUrl ?? new LocationUtility().getPrimaryPath(inject(Router).url);
  }
}

/** The rights on a person's fields as they are inside one profile form. */
@Injectable()
export class ProfileFieldRights extends MemberSecurityService {
  private readonly context = inject(ProfileContext);

  override get isContactsMode(): boolean {
    return this.context.isContact;
  }

  override get isMemberDirectory(): boolean {
    return this.context.isMemberDirectory;
  }
}
