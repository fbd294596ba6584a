/*
 * Lists e-mails with their date, status and number of recipients, and lets staff open, export and
 * delete them. One filter object, held by the list, is changed by the filter box and sent with
 * each load. A click on a subject fetches that e-mail and opens it in a dialog, and a click on the
 * recipient count opens the shared recipients dialog with the e-mail calls of the service.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { CommunicationService, type EmailReportItem } from '@app/communication';
import { EmailType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { columnsNamed, REPORT_PAGE, ReportColumn, ReportPageComponent } from '@app/shared/report-page/report-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { EmailContentDialogComponent } from './email-content-dialog.component';
import { allMessages, MessageFilterComponent } from './message-filter.component';
import { openRecipients, STATUS_COLUMN } from './recipients-details.component';

/** The e-mails that were sent or wait for their hour. */
@Component({
  imports: [MessageFilterComponent, REPORT_PAGE],
  template: `<pn-report-page
    titleKey="reports.emailHistoryReport"
    [list]="list"
    [columns]="columns"
    [cardColumns]="cardColumns"
    [hideExport]="!rights.email"
    (export)="service.exportEmails($event)"
  >
    <pn-message-filter [list]="list" />
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailComponent implements OnInit {
  private readonly dialogs = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  /**
   * Can be read only once the view exists, because a required view child throws before that.
   * deleteEmail reads it after the user has confirmed, when the page has long been drawn.
   */
  private readonly page = viewChild.required(ReportPageComponent);

  protected readonly service = inject(CommunicationService);
  /**
   * Decides both whether the export is offered and whether a row gets a delete entry.
   */
  protected readonly rights = inject(PermissionService).holders.members;
  protected readonly list = new ListPage(inject(DestroyRef), allMessages(), (filter) => this.service.listEmails(filter));
  protected readonly columns: ReportColumn<EmailReportItem>[] = [
    {
      field: 'Subject',
      headerKey: 'emailPage.subject',
      isLong: true,
      // An e-mail without a subject shows a translated text instead, so that there is still
      // something to click.
      text: (row) => row.Subject || this.translate.instant('reports.noSubject'),
      open: (row) => this.showEmailDetails(row),
      // Other types of e-mail show their subject but can't be opened.
      canOpen: (row) => row.Type === EmailType.Normal,
    },
    { field: 'RecipientCount', headerKey: 'messagePage.smsGrid.recipientsCount', open: (row) => this.showEmailRecipients(row) },
    {
      field: 'SendDate',
      headerKey: 'messagePage.newMessageModal.sendDateLabel',
      isDate: true,
      // The time is shown next to the day only for scheduled e-mails.
      isDateTime: (row) => row.IsScheduled,
    },
    { field: 'Status', headerKey: 'messagePage.smsGrid.status' },
    {
      field: 'Actions',
      // Deleting needs the e-mail right and an e-mail that is both scheduled and still pending. In
      // any other case the menu is empty.
      menu: (row) =>
        this.rights.email && row.IsScheduled && row.IsPending
          ? [{ textKey: 'common.Delete', isDanger: true, run: () => this.deleteEmail(row) }]
          : [],
    },
  ];
  protected readonly cardColumns = columnsNamed(this.columns, 'Subject', 'SendDate', 'Status', 'RecipientCount');

  ngOnInit(): void {
    this.list.load();
  }

  private showEmailDetails({ Id }: EmailReportItem): void {
    this.requests.ask(this.service.getEmail(Id), (email) => {
      // An empty answer opens nothing, since the dialog reads its fields without a check.
      if (email) this.dialogs.openDialog(EmailContentDialogComponent, email, 'lg');
    });
  }

  private showEmailRecipients({ Id, Subject }: EmailReportItem): void {
    openRecipients(this.dialogs, {
      messageId: Id,
      title: Subject,
      // Arrow functions keep the service as "this" when the dialog calls them later.
      list: (filter) => this.service.getEmailRecipients(filter),
      export: (filter) => this.service.exportEmailRecipients(filter),
      columns: [{ field: 'Email', headerKey: 'common.Email', skipsEmpty: true }, STATUS_COLUMN],
    });
  }

  /**
   * After a successful delete the row is taken out of the table by its Id, without loading the
   * list again, so the user keeps the place in the list.
   */
  private deleteEmail({ Id }: EmailReportItem): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteEmail(Id),
      () => this.page().table().removeRowFromGrid(Id),
    );
  }
}
