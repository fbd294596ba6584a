import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import { DownloadService } from '@app/core/native/download.service';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { canPrint } from '@app/shared/print/can-print';
import { PrintPdfService } from '@app/shared/print/print-pdf.service';
import { RecordDialogComponent } from '../books/record-dialog.component';
import { ContributionsService } from '../contributions.service';
import { StatementSortBy } from '../records/enums';
import { type ContributionsFilterDto } from '../records/filters';
import { StatementPeriodComponent } from './statement-period.component';

@Component({
  imports: [FormsModule, MatRadioModule, RecordDialogComponent, StatementPeriodComponent, TranslatePipe],
  template: `<pn-record-dialog
    titleKey="contributions.printStatement"
    actionKey="exportDialog.downLoad"
    (save)="download()"
    (dismiss)="closeDialog()"
  >
    <pn-statement-period [filter]="data" />
    <span id="statement-order">{{ 'quickAttendancePage.filterSortBy' | translate }}{{ 'common.colon' | translate }}</span>
    <mat-radio-group class="d-flex flex-wrap gap-3" aria-labelledby="statement-order" [(ngModel)]="sortBy">
      <mat-radio-button [value]="orders.FirstName">{{ 'manageMemberFields.fields.FirstName' | translate }}</mat-radio-button>
      <mat-radio-button [value]="orders.LastName">{{ 'member.lastName' | translate }}</mat-radio-button>
      <mat-radio-button [value]="orders.EnvelopeNumber">{{ 'contributions.envelopeNumber' | translate }}</mat-radio-button>
    </mat-radio-group>
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintStatementDialogComponent extends OperationDialog<ContributionsFilterDto> {
  protected readonly orders = StatementSortBy;
  protected sortBy = StatementSortBy.FirstName;
  private readonly service = inject(ContributionsService);
  private readonly printer = inject(PrintPdfService);
  private readonly downloads = inject(DownloadService);

  /** A page is printed at once; another kind of file, and every file in the phone app, is saved. */
  protected download(): void {
    const ExtraInfo = JSON.stringify({ data: { sortBy: this.sortBy } });
    const sheet = canPrint ? this.printer.createWindow() : null;
    const take = async (file: DownloadedFile | null) => {
      if (file && canPrint && file.blob.type.startsWith('text/html')) this.printer.printPage(await file.blob.text(), sheet);
      else {
        sheet?.close();
        if (file) void this.downloads.save(file);
      }
      if (file) this.closeDialog();
    };
    this.requests.ask(this.service.getPrintedStatements({ ...this.data, ExtraInfo }), take, () => sheet?.close());
  }
}
