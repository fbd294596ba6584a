import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogActions, MatDialogClose, MatDialogContent } from '@angular/material/dialog';

/** Closes with the password that the tester typed. */
@Component({
  selector: 'pn-channel-password',
  imports: [MatDialogActions, MatDialogClose, MatDialogContent],
  template: `
    <mat-dialog-content>
      <label class="d-flex flex-column gap-2">
        You are about to switch to {{ channel }} channel , please enter your password to confirm
        <input #password type="password" autocomplete="off" />
      </label>
    </mat-dialog-content>
    <mat-dialog-actions align="end" class="gap-2">
      <button type="button" class="btn btn-outline-primary" mat-dialog-close>Cancel</button>
      <button type="button" class="btn btn-primary" [mat-dialog-close]="password.value">OK</button>
    </mat-dialog-actions>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChannelPasswordComponent {
  readonly channel = inject<string>(MAT_DIALOG_DATA);
}
