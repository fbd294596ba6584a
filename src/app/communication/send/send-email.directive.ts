import { Directive, inject, Input } from '@angular/core';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import type { MessageDialogData } from '../records/message-dialog-data';
import { SendDirective } from './send-directive';

/** The page's filter names the operation itself, where its method needs one. */
@Directive({ selector: 'ng-template[sendEmail]' })
export class SendEmailDirective extends SendDirective {
  private readonly dialogs = inject(DialogService);
  private opensDialog = true;

  /** With any value: the control is shown to who may send e-mails, and the page handles its click. */
  @Input() set permissionOnly(_: unknown) {
    this.opensDialog = false;
  }

  protected get isAllowed(): boolean {
    return this.rights.email;
  }

  protected override clicked(): void {
    if (this.opensDialog) super.clicked();
  }

  protected openDialog(data: MessageDialogData): void {
    void this.dialogs.openFeatureDialog('email', { ...data, callBackAfterSend: () => this.afterSend.emit() }, 'lg');
  }
}
