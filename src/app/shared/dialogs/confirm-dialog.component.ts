import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmTemplateComponent } from './confirm-template.component';
import { ConfirmDialogConfig, ConfirmDialogData, ConfirmTemplateConfig } from './dialog-configs';

/** Asks before something is done, with its own texts or in the caller's own template. */
@Component({
  selector: 'pn-confirm-dialog',
  imports: [ConfirmTemplateComponent, NgTemplateOutlet, TranslatePipe],
  templateUrl: './confirm-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfirmDialogComponent {
  private readonly dialog = inject<MatDialogRef<ConfirmDialogComponent, boolean>>(MatDialogRef);
  readonly data = inject<ConfirmDialogData>(MAT_DIALOG_DATA);
  readonly model = this.initModel(this.data.defaultConfig ?? {});

  constructor() {
    if (this.data.templateConfig) this.serveTemplate(this.data.templateConfig);
  }

  initModel(config: ConfirmDialogConfig) {
    return {
      titleKey: config.titleKey || 'dialog.confirmDialog.title',
      msg: config.msg,
      msgKey: config.msgKey,
      actionKey: config.actionKey || 'common.Delete',
      actionText: config.actionText,
      actionClass: config.actionClass || 'btn-danger',
      cancelKey: config.cancelKey || 'dialog.cancel',
    };
  }

  close(confirmed: boolean): void {
    this.dialog.close(confirmed);
  }

  private serveTemplate({ parentComponent, onClose }: ConfirmTemplateConfig): void {
    parentComponent.closeConfirmDialog = () => this.dialog.close();
    if (onClose) this.dialog.afterClosed().subscribe(() => onClose());
  }
}
