import { DOCUMENT, inject, Injectable } from '@angular/core';
import { MatDialog, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '../translate/translate.service';
import type { AlertButton, AlertPromptComponent } from './alert-prompt.component';

export interface AlertOptions {
  header: string;
  message?: string;
  /** "Remind Me Later" when it isn't given. */
  cancelBtnText?: string;
  confirmBtnText?: string;
  cancelHandler?: () => unknown;
  confirmHandler?: () => unknown;
  /** In place of the two buttons above. */
  buttons?: AlertButton[];
}

/** A selector that names nothing leaves the focus where it is. */
const NOWHERE = ':not(*)';

/** Asks in the manner of the phone; only its buttons close the question, and an open keyboard stays. */
@Injectable({ providedIn: 'root' })
export class AlertControllerService {
  private readonly dialogs = inject(MatDialog);
  private readonly translate = inject(TranslateService);
  private readonly document = inject(DOCUMENT);

  async create(options: AlertOptions): Promise<MatDialogRef<AlertPromptComponent>> {
    const { AlertPromptComponent } = await import('./alert-prompt.component');
    const { header, message, buttons = this.cancelAndConfirm(options) } = options;
    const isTyping = this.document.activeElement?.matches(':read-write');
    return this.dialogs.open(AlertPromptComponent, {
      data: { header, message, buttons },
      autoFocus: isTyping ? NOWHERE : 'dialog',
      disableClose: true,
      closeOnNavigation: false,
      width: '360px',
    });
  }

  private cancelAndConfirm({ cancelBtnText, cancelHandler, confirmBtnText = '', confirmHandler }: AlertOptions): AlertButton[] {
    return [
      { text: cancelBtnText || this.translate.instant('appRate.remindMeLater'), handler: cancelHandler },
      { text: confirmBtnText, handler: confirmHandler },
    ];
  }
}
