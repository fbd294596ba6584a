import { inject, Injectable, Injector, NgZone, TemplateRef } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { isOnlyLookedFor } from '@app/core/layers/layers';
import { WINDOW } from '@app/core/settings/window';
import { AlertDialogComponent } from './alert-dialog.component';
import { ConfirmDialogComponent } from './confirm-dialog.component';
import { AlertDialogConfig, ConfirmDialogConfig, ConfirmDialogData, ConfirmTemplateConfig } from './dialog-configs';
import { DialogSize, DialogUtilityService } from './dialog-utility.service';
import { FEATURE_DIALOGS, FeatureDialogs } from './feature-dialogs';
import { loadedDialogs } from './loaded-dialogs';

export * from './dialog-configs';

type ConfirmResult = (confirmed: boolean | undefined) => void;

/** The page globals through which code outside the framework asks or tells something. */
export interface DialogGlobals {
  ConfirmDialog: (
    onResult?: ConfirmResult | null,
    onComplete?: (() => void) | null,
    msg?: string,
    msgKey?: string,
    actionKey?: string,
    actionClass?: string,
  ) => void;
  alertDialog: (msg?: string, msgKey?: string) => void;
}

/** The dialogs that every feature shares. */
@Injectable({ providedIn: 'root' })
export class DialogService {
  private readonly utility = inject(DialogUtilityService);
  private readonly injector = inject(Injector);

  constructor() {
    this.installGlobals(inject(WINDOW), inject(NgZone));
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
    this.openConfirmDialog({ defaultConfig })
      .afterClosed()
      .subscribe({ next: (confirmed) => onResult?.(confirmed), complete: () => onComplete?.() });
  }

  openConfirmMsg(templateConfig: ConfirmTemplateConfig): void {
    if (!isOnlyLookedFor()) this.openConfirmDialog({ templateConfig });
  }

  openConfirmDialog(data: ConfirmDialogData): MatDialogRef<ConfirmDialogComponent, boolean> {
    const size = (data.defaultConfig ?? data.templateConfig)?.size;
    return this.utility.openAnother(ConfirmDialogComponent, data, size, '', data.templateConfig?.disableClose);
  }

  openTemplate<T>(template: TemplateRef<T>, size?: DialogSize, disableClose = false): MatDialogRef<T> {
    return this.utility.openDialog(template, null, size, '', disableClose);
  }

  openSmsDialog(data: unknown): Promise<MatDialogRef<unknown>> {
    return this.openFeatureDialog('sms', data);
  }

  openEventLinkDialog(data: unknown): Promise<MatDialogRef<unknown>> {
    return this.openFeatureDialog('eventLink', data);
  }

  openFeatureDialog(name: keyof FeatureDialogs, data: unknown, size: DialogSize = 'md'): Promise<MatDialogRef<unknown>> {
    return this.utility.openWhenLoaded(this.injector.get(FEATURE_DIALOGS)[name](), data, size);
  }

  closeAll(): void {
    this.utility.closeAll();
  }

  private installGlobals(window: Window, zone: NgZone): void {
    const globals: DialogGlobals = {
      ConfirmDialog: (onResult, onComplete, msg, msgKey = 'dialog.confirmDialog.contentMsg', actionKey, actionClass) =>
        zone.run(() => this.openDefaultConfirmMsg({ msgKey, msg, actionKey, actionClass }, onResult, onComplete)),
      alertDialog: (msg, msgKey = '') => zone.run(() => void this.openAlertDialog({ msgKey, msg })),
    };
    Object.assign(window, globals);
  }
}

loadedDialogs.service = DialogService;
