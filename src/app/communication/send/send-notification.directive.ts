import { Directive, inject } from '@angular/core';
import { BulkOperationType } from '@app/core/enums/enums';
import { NotificationModalService } from '../notification/notification-modal.service';
import type { MessageDialogData } from '../records/message-dialog-data';
import { SendDirective } from './send-directive';

@Directive({ selector: 'ng-template[sendNotification]' })
export class SendNotificationDirective extends SendDirective {
  private readonly dialogs = inject(NotificationModalService);

  protected get isAllowed(): boolean {
    return this.rights.notification;
  }

  protected openDialog(data: MessageDialogData): void {
    this.dialogs.openDialog({
      ...data,
      filter: { ...data.filter, OperationType: BulkOperationType.CommunicateByNotification },
      callBack: (isSent) => isSent && this.afterSend.emit(),
    });
  }
}
