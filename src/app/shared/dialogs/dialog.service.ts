/*
 * Gives features one place to open alerts, confirmations, their own templates and dialogs that are
 * loaded on demand, and leaves the opening itself to `DialogUtilityService`. Alerts and
 * confirmations go through `openAnother` and may stack up; templates and feature dialogs end in
 * `openDialog`, which ignores repeated presses. Creating the service also puts two functions on
 * the window for code outside Angular.
 */
import { inject, Injectable, NgZone, TemplateRef, Type } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { isOnlyLookedFor } from '@app/core/layers/layers';
import { WINDOW } from '@app/core/settings/window';
import { AlertDialogComponent } from './alert-dialog.component';
import { ConfirmDialogComponent } from './confirm-dialog.component';
import { AlertDialogConfig, ConfirmDialogConfig, ConfirmDialogData, ConfirmTemplateConfig } from './dialog-configs';
import { DialogSize, DialogUtilityService } from './dialog-utility.service';
import { FEATURE_DIALOGS } from './feature-dialogs';
import { loadedDialogs } from './loaded-dialogs';

export * from './dialog-configs';

/**
 * Undefined when the dialog was closed without an answer, as by Escape.
 */
type ConfirmResult = (confirmed: boolean | undefined) => void;

/** The dialogs that every feature shares. */
@Injectable({ providedIn: 'root' })
export class DialogService {
  private readonly utility = inject(DialogUtilityService);

  constructor() {
    const zone = inject(NgZone);
    // Through these, code outside the framework asks or tells something.
    Object.assign(inject(WINDOW), {
      // The arguments go by position. The default of `msgKey` steps in only for undefined, not for
      // null.
      ConfirmDialog: (
        onResult?: ConfirmResult | null,
        onComplete?: (() => void) | null,
        msg?: string,
        msgKey = 'dialog.confirmDialog.contentMsg',
        actionKey?: string,
        actionClass?: string,
      ) => zone.run(() => this.openDefaultConfirmMsg({ msgKey, msg, actionKey, actionClass }, onResult, onComplete)),
      // `void` keeps the dialog's reference from the calling page code.
      alertDialog: (msg?: string, msgKey = '') => zone.run(() => void this.openAlertDialog({ msgKey, msg })),
    });
  }

  openAlertDialog(config: AlertDialogConfig): MatDialogRef<AlertDialogComponent, boolean> {
    return this.utility.openAnother(AlertDialogComponent, config, config.size);
  }

  /** `onResult` gets true only for the confirming button; any other way out is a refusal. */
  openDefaultConfirmMsg(
    defaultConfig: ConfirmDialogConfig,
    onResult?: ConfirmResult | null,
    onComplete?: (() => void) | null,
  ): void {
    // `afterClosed` emits once and then completes, so `onComplete` runs after `onResult`, whatever
    // the answer was.
    this.openConfirmDialog({ defaultConfig })
      .afterClosed()
      .subscribe({ next: (confirmed) => onResult?.(confirmed), complete: () => onComplete?.() });
  }

  openConfirmMsg(templateConfig: ConfirmTemplateConfig): void {
    // When nothing opens here, `onClose` isn't called either.
    if (!isOnlyLookedFor()) this.openConfirmDialog({ templateConfig });
  }

  openConfirmDialog(data: ConfirmDialogData): MatDialogRef<ConfirmDialogComponent, boolean> {
    const size = (data.defaultConfig ?? data.templateConfig)?.size;
    // A plain question has no `disableClose`; the undefined becomes false, so Escape and the
    // backdrop close it.
    return this.utility.openAnother(ConfirmDialogComponent, data, size, '', data.templateConfig?.disableClose);
  }

  openTemplate<T>(template: TemplateRef<T>, size?: DialogSize, disableClose = false): MatDialogRef<T> {
    // A repeated call for the same press gets the open dialog, but its `afterClosed` yields only
    // undefined.
    return this.utility.openDialog(template, null, size, '', disableClose);
  }

  openSmsDialog(data: unknown): Promise<MatDialogRef<unknown>> {
    return this.openFeatureDialog('sms', data);
  }

  openEventLinkDialog(data: unknown): Promise<MatDialogRef<unknown>> {
    return this.openFeatureDialog('eventLink', data);
  }

  /**
   * Without a size it is 600 pixels wide, not the 400 of a plain alert. The promise rejects if the
   * code can't be loaded, and never settles if the page has changed meanwhile.
   */
  openFeatureDialog(name: keyof typeof FEATURE_DIALOGS, data: unknown, size: DialogSize = 'md'): Promise<MatDialogRef<unknown>> {
    const loading: Promise<Type<unknown>> = FEATURE_DIALOGS[name]();
    return this.utility.openWhenLoaded(loading, data, size);
  }

  /**
   * Reaches every dialog the kit has open, not just those opened here.
   */
  closeAll(): void {
    this.utility.closeAll();
  }
}

// Runs as the module loads, so that `askToConfirm` finds the class without importing it again.
loadedDialogs.service = DialogService;
