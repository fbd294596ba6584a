import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { map, switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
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
  private opened = this.batch;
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
    this.batch = withDay(batch);
    this.opened = { ...this.batch };
  }

  protected dateChanged(date: Date | string | null): void {
    this.batch.Date = dayOf(date);
  }

  protected save(): void {
    if (!this.batch.Date) return;
    const typed = { ...this.batch, Name: this.batch.Name?.trim() ?? '' };
    const update = this.service.editBatch(this.batchId).pipe(
      map((answer) => withOwnChanges(this.opened, typed, answer ? withDay(answer.Model) : typed)),
      switchMap((batch) => this.service.saveBatches(batch)),
    );
    this.requests.save(this.batchId ? update : this.service.saveBatches(typed), () => {
      this.hub.announceFundsChanged();
      this.closeDialog();
    });
  }
}

const dayOf = (date: Date | string | null): string => new DateUtility().getDateMomentFormat(date) ?? '';

/** It may come with a time, which a filter that ends on this day would leave out. */
const withDay = (batch: BatchDto): BatchDto => ({ ...batch, Date: dayOf(batch.Date) });
