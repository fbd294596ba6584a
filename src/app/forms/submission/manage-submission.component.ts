/*
 * Shows a submission in a dialog, for reading or editing, and steps through the rows of the list
 * behind it. `model` is the state that all of it turns on: walking changes `responseId`, and
 * saving sets `isView`. Saving, deleting and unlinking are announced through `ModalCommunication`,
 * so that lists elsewhere can follow.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { Paths } from '@app/core/constants/fields';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PnDateTimePipe } from '@app/shared/pipes/date.pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FormUserEntryVm, SubmissionDialogData } from '../records/submission-records';
import { SubmissionActions } from './submission-actions';
import { SubmissionDetailsComponent } from './submission-details.component';

/**
 * Other keys find undefined, and neither step is 0, so a plain truth test tells whether a key
 * walks.
 */
const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };

/** One submission, with the way to its neighbours in the list that it was opened from. */
@Component({
  imports: [
    IconComponent,
    MemberInfoComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    PnDateTimePipe,
    SubmissionDetailsComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-submission.component.html',
  host: { '(window:keyup)': 'keyReleased($event)' },
  providers: [SubmissionActions],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageSubmissionComponent implements ModalPage {
  /**
   * A copy, because walking, saving and `setUrl` assign to it and the caller's object must not
   * change. The copy is shallow: `submissionsList` is still the caller's array.
   */
  readonly model: SubmissionDialogData = { ...inject<SubmissionDialogData>(MAT_DIALOG_DATA) };
  protected shown?: FormUserEntryVm;
  protected readonly rights = inject(PermissionService).holders;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly actions = inject(SubmissionActions);
  protected readonly defaultPhoto = Paths.DefaultPhoto;
  private readonly hub = inject(ModalCommunication);
  private readonly dialog = inject(MatDialogRef);

  constructor() {
    this.requests.listen(this.hub.submissionProfileUpdated$, ({ isAllFieldsUpdated }) => {
      // After an update of only some fields there is still something to carry over, so the flag
      // stays.
      if (isAllFieldsUpdated && this.shown) this.shown.HasProfileUpdate = false;
    });
  }

  protected get selectedIndex(): number {
    // An id that isn't in the list gives -1, which is raised to 0 and so counts as the first row.
    return Math.max(
      this.model.submissionsList.findIndex(({ Id }) => Id === this.model.responseId),
      0,
    );
  }

  protected get canWalk(): boolean {
    return this.model.isView && !this.model.hideNextAndPrev;
  }

  setUrl(id: string): void {
    // Opened by address there is no list to walk, so the rows are emptied and the submission is
    // shown for reading. An empty id leaves the dialog data as it came.
    if (id) Object.assign(this.model, { responseId: Number(id), submissionsList: [], isView: true, hideNextAndPrev: true });
  }

  closeDialog(): void {
    this.dialog.close();
  }

  protected neighbour(step: number): number | undefined {
    // With rows 7, 8 and 9 and 8 shown, step -1 gives 7 and step 1 gives 9. Past either end the
    // index finds nothing and the result is undefined.
    return this.model.submissionsList[this.selectedIndex + step]?.Id;
  }

  protected walk(step: number): void {
    // At either end the id stays as it is, so an arrow key does nothing there.
    this.model.responseId = this.neighbour(step) ?? this.model.responseId;
  }

  /** Not under another dialog: its question is about the submission that shows now. */
  protected keyReleased({ key, target }: KeyboardEvent): void {
    // `closest` is called with `?.` because the target can be the document, which has no such
    // method. A key released outside any dialog counts as meant for this one.
    const around = (target as Element).closest?.('mat-dialog-container');
    if (STEPS[key] && this.canWalk && (!around || around.id === this.dialog.id)) this.walk(STEPS[key]);
  }

  protected saved(): void {
    // Going back to reading also makes walking possible again, which `canWalk` refuses during an
    // edit.
    this.model.isView = true;
    this.hub.announceSubmissionChanged();
  }

  protected delete({ Id }: FormUserEntryVm): void {
    this.actions.delete(Id, () => {
      // Announced before closing, while this component still exists.
      this.hub.announceSubmissionChanged();
      this.closeDialog();
    });
  }

  protected unlink(submission: FormUserEntryVm): void {
    this.actions.unlink(submission.Id, submission.LinkedMemberName, () => {
      // Clears the link on the object in hand, so it matches the service without another load.
      submission.LinkedMemberId = 0;
      this.hub.announceSubmissionChanged();
    });
  }
}
