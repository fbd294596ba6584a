import { inject, Injectable } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { BulkUpdateDialogData } from './bulk-update-dialog-data';

@Injectable({ providedIn: 'root' })
export class BulkUpdateDialogService {
  private readonly dialogs = inject(DialogUtilityService);

  /** The dialog closes with the service's answer; whoever gives up closes it without one. */
  async openDialog(data: BulkUpdateDialogData): Promise<MatDialogRef<unknown, Partial<JsonActionResult>>> {
    const { BulkUpdateComponent } = await import('./bulk-update.component');
    return this.dialogs.openDialogInsideZone(BulkUpdateComponent, data, 'md', '', true);
  }
}
