import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { DateUtility } from '@app/core/utilities/date.utility';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ContributionsService } from '../contributions.service';
import { type BatchDto } from '../records/bookkeeping';
import { RecordDialogComponent } from './record-dialog.component';

@Component({
  imports: [DatePickerComponent, FieldLabelComponent, FormsModule, RecordDialogComponent, TranslatePipe],
  template: `<pn-record-dialog
    [titleKey]="batchId ? 'contributions.editBatch' : 'contributions.addBatch'"
    (save)="save()"
    (dismiss)="closeDialog()"
  >
    <div>
      <lbl for="batch-name" [label]="'contributions.batchName' | translate" />
      <input id="batch-name" class="pn-input" dir="auto" maxlength="100" [(ngModel)]="batch.Name" />
    </div>
    <div>
      <lbl for="batch-date" [required]="true" [label]="'common.Date' | translate" />
      <pn-datePicker
        id="batch-date"
        yearMeant="given"
        [errorKey]="batch.Date ? '' : 'validationsMsg.required'"
        [pnModel]="batch.Date"
        (pnModelChange)="dateChanged($event)"
      />
    </div>
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageBatchComponent implements OnInit {
  protected batchId = 0;
  protected batch: BatchDto = { Id: 0, Name: '', Date: '' };
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(ContributionsService);
  private readonly hub = inject(ModalCommunication);

  setUrl(url: string): void {
    this.batchId = Number(url) || 0;
  }

  closeDialog(): void {}

  ngOnInit(): void {
    const show = (answer?: { Model: BatchDto } | null) => (answer ? this.show(answer.Model) : this.closeDialog());
    if (this.batchId) this.requests.loadRecord(this.service.editBatch(this.batchId), show);
  }

  private show(batch: BatchDto): void {
    this.batch = batch;
    // It may come with a time, which a filter that ends on this day would leave out.
    this.dateChanged(batch.Date);
  }

  protected dateChanged(date: Date | string | null): void {
    this.batch.Date = new DateUtility().getDateMomentFormat(date) ?? '';
  }

  protected save(): void {
    if (!this.batch.Date) return;
    this.requests.save(this.service.saveBatches({ ...this.batch, Name: this.batch.Name?.trim() ?? '' }), () => {
      this.hub.announceFundsChanged();
      this.closeDialog();
    });
  }
}
