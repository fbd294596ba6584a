/*
 * Holds the actions on a submission that need a question or a dialog first. Deleting and unlinking
 * ask, send the request, and leave the follow-up to the caller's callback, since a list and a
 * dialog react differently. Nothing about the submission is kept here; ids and names come with
 * each call. The requests are bound to the `DestroyRef` of the component that provides the
 * instance.
 */
import { DestroyRef, inject, Injectable } from '@angular/core';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FormsService } from '../forms.service';
import { UpdateProfileFromSubmissionComponent } from './update-profile-from-submission.component';

/** What the list and the dialog both do with one submission. Each of them provides its own. */
@Injectable()
export class SubmissionActions {
  private readonly service = inject(FormsService);
  private readonly translate = inject(TranslateService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly globals = inject(Globals);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /** In the European Union what a person has declared stays as it was. */
  mayEdit(isAllowedByService: boolean | undefined): boolean {
    // An undefined permission, as before the data has arrived, counts as no.
    return !!isAllowedByService && !this.globals.currentUserSettingsVm?.IsEuropeanUnionAccount;
  }

  delete(id: number, deleted: () => void): void {
    this.requests.confirmAndSave({ msgKey: 'forms.deletesubmissionConfirmMsg' }, () => this.service.deleteResponse(id), deleted);
  }

  unlink(id: number, name: string, unlinked: () => void): void {
    // The question is HTML with the person's name in it, hence `instantHtml` instead of `instant`.
    const msg = this.translate.instantHtml('forms.unLinkConfirmMsg', { name });
    const question = { msg, actionKey: 'linkMembers.unlink', cancelKey: 'common.No' };
    this.requests.confirmAndSave(question, () => this.service.unLinkMemberFromUserEntry(id), unlinked);
  }

  updateProfile(id: number): void {
    // The dialog gets only the id of the submission as its data.
    this.dialogs.openDialog(UpdateProfileFromSubmissionComponent, id, 'lg', '', true);
  }
}
