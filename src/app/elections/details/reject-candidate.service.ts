/*
 * Opens the dialog that rejects a candidate and returns its reference. A caller learns the outcome
 * from the reference's close result: the change that was sent, or undefined when the dialog was
 * dismissed.
 */
import { inject, Injectable } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { CandidateStatusChange } from '../records/election';
import { RejectCandidateComponent, type RejectCandidateData } from './reject-candidate.component';

@Injectable({ providedIn: 'root' })
export class RejectCandidateService {
  private readonly dialogs = inject(DialogUtilityService);

  /** The dialog closes with what was sent, if anything was. */
  openModal(data: RejectCandidateData): MatDialogRef<RejectCandidateComponent, CandidateStatusChange> {
    return this.dialogs.openDialog(RejectCandidateComponent, data, 'md', '', true);
  }
}
