import { Directive, inject } from '@angular/core';
import { BulkOperationType } from '@app/core/enums/enums';
import { environment } from '@app/core/settings/environment';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import type { MessageDialogData } from '../records/message-dialog-data';
import { SendDirective } from './send-directive';

@Directive({ selector: 'ng-template[sendSms]', exportAs: 'sendSms' })
export class SendSmsDirective extends SendDirective {
  private readonly dialogs = inject(DialogService);

  /** A phone can always send a text itself. */
  get allowSendSms(): boolean {
    return this.rights.sms || environment.isNative;
  }

  protected get isAllowed(): boolean {
    return this.allowSendSms;
  }

  protected openDialog(data: MessageDialogData): void {
    void this.dialogs.openSmsDialog({
      ...data,
      filter: { ...data.filter, OperationType: BulkOperationType.CommunicateBySms },
      callBackAfterSend: () => this.afterSend.emit(),
    });
  }
}
