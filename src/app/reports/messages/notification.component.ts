/*
 * Lists the notifications with their text, date, status and number of recipients. Rows come
 * through the shared list and message filter; a click on the subject fetches the full notification
 * for a dialog, and a click on the count opens the shared recipients dialog. After a delete the
 * list is loaded again.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { type NotificationReportItem, NotificationService } from '@app/communication';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { NotificationContentDialogComponent } from '../notification-content-dialog.component';
import { allMessages, MessageFilterComponent } from './message-filter.component';
import { openRecipients } from './recipients-details.component';

/** The notifications that staff sent. */
@Component({
  selector: 'app-notification',
  imports: [MessageFilterComponent, REPORT_PAGE],
  template: `<pn-report-page
    exportsEmpty
    titleKey="reports.notificationHistoryReport"
    [list]="list"
    [columns]="columns"
    (export)="service.exportNotifications($event)"
  >
    <pn-message-filter [list]="list" />
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationComponent implements OnInit {
  private readonly dialogs = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);
  /**
   * Tied to the life of this screen through its DestroyRef, and used for both the fetching of a
   * notification and the confirmed delete.
   */
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly service = inject(NotificationService);
  /**
   * allMessages gives a filter of this screen's own, which starts without days or a person; the
   * filter box then changes it in place.
   */
  protected readonly list = new ListPage(inject(DestroyRef), allMessages(), (filter) => this.service.listNotification(filter));
  protected readonly columns: ReportColumn<NotificationReportItem>[] = [
    {
      field: 'Subject',
      headerKey: 'notifications.subject',
      isLong: true,
      // A notification without a subject gets a translated text, which also keeps the link to its
      // content visible.
      text: (row) => row.Subject || this.translate.instant('reports.noSubject'),
      open: (row) => this.showContent(row),
    },
    { field: 'Body', headerKey: 'common.message', isLong: true, skipsEmpty: true },
    { field: 'Date', headerKey: 'notifications.date', isDate: true, isDateTime: (row) => row.CanBeDeleted, skipsEmpty: true },
    { field: 'RecipientCount', headerKey: 'notifications.recipients', skipsEmpty: true, open: (row) => this.showRecipients(row) },
    { field: 'StatusString', headerKey: 'messagePage.smsGrid.status' },
    {
      field: 'Actions',
      // CanBeDeleted alone decides whether a row offers a delete entry. The same flag makes the
      // date column show a time.
      menu: (row) => (row.CanBeDeleted ? [{ textKey: 'common.Delete', isDanger: true, run: () => this.delete(row) }] : []),
    },
  ];

  ngOnInit(): void {
    this.list.load();
  }

  private showContent({ Id }: NotificationReportItem): void {
    // The row isn't passed on to the dialog: the full notification, with its attachments, is
    // fetched by Id first. If the answer is empty, no dialog opens.
    this.requests.ask(this.service.getNotification(Id), (notification) => {
      if (notification) this.dialogs.openDialog(NotificationContentDialogComponent, notification, 'lg');
    });
  }

  private showRecipients({ Id }: NotificationReportItem): void {
    // Without a title, an export or further columns, the dialog falls back to its general heading
    // and shows names only. As no status column is passed, it has no choice of status either.
    openRecipients(this.dialogs, { messageId: Id, list: (filter) => this.service.getNotificationRecipients(filter) });
  }

  /**
   * The list is loaded with its current filter once the delete has succeeded, so the rows and
   * counts come from the server again.
   */
  private delete({ Id }: NotificationReportItem): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteNotification(Id),
      () => this.list.load(),
    );
  }
}
