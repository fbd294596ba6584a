/*
 * Gives callers one way to open a submission's dialog: they supply only the data, while the
 * component, the 'md' size and the width on phones are fixed here.
 */
import { inject, Injectable } from '@angular/core';
import { DialogUtilityService, FULL_WIDTH_ON_PHONES } from '@app/shared/dialogs/dialog-utility.service';
import { SubmissionDialogData } from '../records/submission-records';
import { ManageSubmissionComponent } from './manage-submission.component';

@Injectable({ providedIn: 'root' })
export class SubmissionDetailsModalService {
  private readonly dialogs = inject(DialogUtilityService);

  openDialog(data: SubmissionDialogData): void {
    this.dialogs.openDialogInsideZone(ManageSubmissionComponent, data, 'md', FULL_WIDTH_ON_PHONES, true);
  }
}
