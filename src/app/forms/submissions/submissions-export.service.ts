/*
 * Lets the user choose how to export a form's submissions and then requests the file for the given
 * filter and selection. The result tells the caller whether an export was started, not whether it
 * finished.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ExportMemberService } from '@app/people';
import { FormsService } from '../forms.service';
import type { SubmissionsGridFilter } from '../records/submission-records';

@Injectable({ providedIn: 'root' })
export class SubmissionsExportService {
  private readonly dialog = inject(ExportMemberService);
  private readonly service = inject(FormsService);

  /** Asks for the format and starts the download; false when the person thought better of it. */
  async export(request: SubmissionsGridFilter): Promise<boolean> {
    const dialog = await this.dialog.openDialog({ formId: request.FormId });
    const choice = await firstValueFrom(dialog.afterClosed());
    // Both parts are needed, because they replace the operation and the extra details of the
    // incoming request.
    if (!choice?.OperationType || !choice.ExtraInfo) return false;
    this.service.exportFormSubmissions({ ...request, OperationType: choice.OperationType, ExtraInfo: choice.ExtraInfo });
    return true;
  }
}
