import { inject, Injectable } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { MessageDialogData } from '../records/message-dialog-data';

/** Opens the two dialogs of push notifications. */
@Injectable({ providedIn: 'root' })
export class NotificationModalService {
  private readonly dialogs = inject(DialogService);
  private readonly utility = inject(DialogUtilityService);

  /** The dialog in which a notification is written. */
  openDialog(data: MessageDialogData): void {
    void this.dialogs.openFeatureDialog('notification', data);
  }

  /** Asks whether this device may show notifications; only its two buttons close it. */
  async activePushNotificationDialog(): Promise<MatDialogRef<unknown, boolean>> {
    const { PushPermissionDialogComponent } = await import('../push/push-permission-dialog.component');
    return this.utility.openDialogInsideZone(PushPermissionDialogComponent, {}, 'md', 'active-push', true);
  }
}
