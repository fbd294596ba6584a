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
  readonly model = this.initModel(inject<AlertDialogConfig>(MAT_DIALOG_DATA));

  initModel(config: AlertDialogConfig) {
    return {
      titleKey: config.titleKey || 'dialog.alertDialog.title',
      msg: config.msg,
      msgKey: config.msgKey,
      msgHintKey: config.msgHintKey,
      actionKey: config.actionKey || 'dialog.ok',
      actionClass: config.actionClass || 'btn-primary',
    };
  }

  close(): void {
    this.dialog.close(false);
  }
}
