import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmTemplateComponent } from './confirm-template.component';
import { ConfirmDialogConfig, ConfirmDialogData } from './dialog-configs';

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
  readonly model: ConfirmDialogConfig = this.data.defaultConfig ?? {};

  constructor() {
    const { templateConfig } = this.data;
    if (!templateConfig) return;
    templateConfig.parentComponent.closeConfirmDialog = () => this.dialog.close();
    this.dialog.afterClosed().subscribe(() => templateConfig.onClose?.());
  }

  close(confirmed: boolean): void {
    this.dialog.close(confirmed);
  }
}
