/*
 * Shows who got one message, for texts, e-mails and notifications alike. The report that opens the
 * dialog supplies the id of the message, the functions that load and export, and the columns that
 * follow the name. The dialog keeps its own list and filter, and loads as soon as it opens.
 * Whether a status can be chosen follows from the columns it was given.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { RecipientItem, RecipientsFilterDto } from '@app/communication';
import { KeyValue } from '@app/core/data/key-value';
import { RecipientStatus } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { SearchComponent } from '@app/shared/search/search.component';
import type { GridDataSource } from '@app/shared/table/table-records';
import { FIRST_PAGE } from '../shared/report-defaults';

/** How the recipients of a text, an e-mail and a notification differ. */
export interface RecipientsDialogData {
  /**
   * Sent as CommunicationId with each request for recipients.
   */
  messageId: number;
  /** "Recipients" without one. */
  title?: string;
  /**
   * Called for each load with the dialog's current filter, so it must not rely on "this" unless it
   * is an arrow function or bound.
   */
  list: (filter: RecipientsFilterDto) => Observable<GridDataSource<RecipientItem>>;
  /**
   * Left out by a report that has no export of its recipients, as with notifications.
   */
  export?: (filter: RecipientsFilterDto) => void;
  /** Behind the name. With a column of the status comes the choice of one. */
  columns?: ReportColumn<RecipientItem>[];
}

/**
 * Callers must pass this very object. The dialog looks for it by identity, so a copy with the same
 * field would show the column but not the choice of status.
 */
export const STATUS_COLUMN: ReportColumn<RecipientItem> = { field: 'Status', headerKey: 'messagePage.smsGrid.status' };

const NAME_COLUMN: ReportColumn<RecipientItem> = {
  field: 'RecipientName',
  headerKey: 'common.name',
  // A deleted member has no page to go to, so the name stays plain text.
  personId: (row) => (row.MemberIsDeleted ? null : row.MemberId),
};

/**
 * Each name serves twice: as a key of RecipientStatus and as the end of a translation key, so
 * "Sent" gives RecipientStatus.Sent and communication.statusFilter.Sent. A name added here needs
 * both.
 */
const STATUSES = ['All', 'Sent', 'Failed', 'Pending'] as const;

export function openRecipients(dialogs: DialogUtilityService, data: RecipientsDialogData): void {
  dialogs.openDialog(RecipientsDetailsComponent, data, 'lg', '', true);
}

/** Who got one message, and how it went for each. */
@Component({
  selector: 'pn-recipients-details',
  imports: [
    FieldLabelComponent,
    FormsModule,
    ModalTemplateComponent,
    REPORT_PAGE,
    SearchComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './recipients-details.component.html',
  styles: `
    .filters {
      display: flex;
      flex-wrap: wrap;
      align-items: end;
      gap: var(--space-3);
      margin-block-end: var(--space-3);

      > * {
        flex: 1 1 10rem;
        max-width: 24rem;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RecipientsDetailsComponent implements OnInit {
  private readonly translate = inject(TranslateService);
  protected readonly data = inject<RecipientsDialogData>(MAT_DIALOG_DATA);
  protected readonly dialog = inject(MatDialogRef);
  /**
   * Must stay below data, because fields are set in order and this one reads the message id and
   * the loader from it.
   */
  protected readonly list = new ListPage<RecipientsFilterDto, RecipientItem>(
    inject(DestroyRef),
    { ...FIRST_PAGE, CommunicationId: this.data.messageId, Status: RecipientStatus.All, SearchText: '' },
    this.data.list,
  );
  /**
   * The name comes first in every case, and is the sole column when the caller passes none.
   */
  protected readonly columns = [NAME_COLUMN, ...(this.data.columns ?? [])];
  protected readonly hasStatus = this.columns.includes(STATUS_COLUMN);
  /**
   * Translated once, when the dialog is created.
   */
  protected readonly statuses = STATUSES.map(
    (name) => new KeyValue(RecipientStatus[name], this.translate.instant(`communication.statusFilter.${name}`)),
  );

  ngOnInit(): void {
    this.list.load();
  }
}
