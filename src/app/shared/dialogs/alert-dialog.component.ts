import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmTemplateComponent } from './confirm-template.component';
import { AlertDialogConfig } from './dialog-configs';

/** Tells one thing and waits until it is read. */
@Component({
  selector: 'pn-alert-dialog',
  imports: [ConfirmTemplateComponent, TranslatePipe],
  templateUrl: './alert-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AlertDialogComponent {
  private readonly dialog = inject<MatDialogRef<AlertDialogComponent, boolean>>(MatDialogRef);
  readonly model = inject<AlertDialogConfig>(MAT_DIALOG_DATA);

  close(): void {
    this.dialog.close(false);
  }
}
