import { inject, Injectable } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import type { ExportDialogData, ExportRequest } from './export-options';

/** Opens the export dialog, whose code is loaded when it is first asked for. */
@Injectable({ providedIn: 'root' })
export class ExportMemberService {
  private readonly dialogs = inject(DialogService);

  openDialog(data: ExportDialogData): Promise<MatDialogRef<unknown, ExportRequest>> {
    return this.dialogs.openFeatureDialog('exportPeople', data);
  }
}
