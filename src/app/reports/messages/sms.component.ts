/*
 * Lists text and voice messages with their credits, replies and status, and plays the voice
 * messages in place. A summary is fetched first, and the rows follow once it has arrived, because
 * it decides whether replies can be opened. The list loads again when a change of the texts is
 * announced and after a delete, and new rows make the player drop its recordings. Recipients open
 * in the shared dialog, from which staff with the right can write to one person.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, TemplateRef, viewChild } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { CommunicationService, type RecipientItem, type SmsReportItem, type SmsSummary, SmsType } from '@app/communication';
import { pressCount } from '@app/core/layers/press-count';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { textToPerson } from '@app/shared/dialogs/message-channels';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { columnsNamed, REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { allMessages, MessageFilterComponent } from './message-filter.component';
import { openRecipients, STATUS_COLUMN } from './recipients-details.component';
import { VoicePlayer } from './voice-player';

/** The texts and voice messages that were sent or wait for their hour. */
@Component({
  imports: [IconComponent, MessageFilterComponent, ModalTemplateComponent, REPORT_PAGE, RouterOutlet, TranslatePipe],
  templateUrl: './sms.component.html',
  styleUrl: './sms.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SmsComponent implements OnInit {
  private readonly hub = inject(ModalCommunication);
  private readonly dialogs = inject(DialogService);
  private readonly dialogUtility = inject(DialogUtilityService);
  private readonly modals = inject(PnModalService);
  private readonly rights = inject(PermissionService).holders.members;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  /**
   * The template of the full-text dialog, which sits in this component's own HTML and is opened by
   * openSmsMsg.
   */
  private readonly textDialog = viewChild.required<TemplateRef<unknown>>('textDialog');

  protected readonly service = inject(CommunicationService);
  /**
   * summary is null until its request has been answered, and shownText holds the message last
   * opened in full.
   */
  protected readonly model = { summary: null as SmsSummary | null, shownText: '' };
  protected readonly voiceType = SmsType.Voice;
  protected readonly pressCount = pressCount;
  /**
   * Asks for a recording by the id of its message, and only if the row brings no path of its own.
   */
  protected readonly player = new VoicePlayer(inject(DestroyRef), (id) => this.service.getFile(id));
  /**
   * When new rows arrive, the player stops and releases the recordings it holds before the list
   * receives them. Otherwise a message whose row is gone would play on with no button to stop it.
   */
  protected readonly list = new ListPage(inject(DestroyRef), allMessages(), (filter) =>
    this.service.list(filter).pipe(tap(() => this.player.forgetAll())),
  );
  protected readonly columns: ReportColumn<SmsReportItem>[] = [
    { field: 'Message', headerKey: 'messagePage.smsGrid.message' },
    { field: 'RecipientCount', headerKey: 'messagePage.smsGrid.recipientsCount', open: (row) => this.showRecipients(row) },
    {
      field: 'SendDate',
      headerKey: 'messagePage.newMessageModal.sendDateLabel',
      isDate: true,
      // Only scheduled messages show a time next to the day.
      isDateTime: (row) => row.IsScheduled,
    },
    { field: 'SMSTotalCountString', headerKey: 'messagePage.smsGrid.credits' },
    {
      field: 'Replies',
      headerKey: 'messagePage.smsReply.replies',
      // The replies open as a modal by address, the same one that SmsRepliesComponent opens for a
      // link to a text.
      open: ({ Id }) => this.modals.openModal(`ReplyDetails/${Id}`),
      // Read anew at each call, so it is false while there is no summary and follows
      // AllowSMSReplies afterwards.
      canOpen: () => !!this.model.summary?.AllowSMSReplies,
    },
    { field: 'StatusString', headerKey: 'messagePage.smsGrid.status' },
    {
      field: 'Actions',
      // An entry needs the right to send texts and a message that is scheduled and still pending;
      // a sent one gets an empty menu.
      menu: (row) =>
        this.rights.sms && row.IsScheduled && row.IsPending
          ? [{ textKey: 'common.Delete', isDanger: true, run: () => this.deleteSms(row) }]
          : [],
    },
  ];
  protected readonly cardColumns = columnsNamed(this.columns, 'Message', 'RecipientCount', 'SendDate', 'StatusString', 'Replies');

  ngOnInit(): void {
    // Registered before the first load, so a change announced while the summary is on its way
    // isn't missed.
    this.list.reloadOn(this.hub.smsChangeAnnounced$);
    // The summary is asked for with a fresh, empty filter, so it doesn't depend on what the user
    // later chooses in the filter box.
    this.requests.load(this.service.getSmsSummary(allMessages()), (summary) => {
      this.model.summary = summary;
      // Without a summary the rows aren't requested here.
      if (summary) this.list.load();
    });
  }

  /**
   * The text is set before the dialog opens, since the template has no other way to learn which
   * row was clicked.
   */
  protected openSmsMsg({ Message }: SmsReportItem): void {
    this.model.shownText = Message;
    this.dialogs.openTemplate(this.textDialog(), 'md', true);
  }

  /**
   * Passes the whole row to the service, not just its Id. The reload that follows also stops a
   * voice message that is playing.
   */
  private deleteSms(row: SmsReportItem): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteSms(row),
      () => this.list.load(),
    );
  }

  /**
   * Recipients of a text are shown by mobile number, and STATUS_COLUMN brings the choice of status
   * with it. The reply entry closes over the row, so it writes to that recipient alone.
   */
  private showRecipients({ Id }: SmsReportItem): void {
    const reply = (row: RecipientItem) => ({ textKey: 'messagePage.smsReply.reply', run: () => this.openSms(row) });
    openRecipients(this.dialogUtility, {
      messageId: Id,
      list: (filter) => this.service.getSmsRecipients(filter),
      export: (filter) => this.service.exportSmsRecipients(filter),
      columns: [
        { field: 'Mobile', headerKey: 'membersPage.mobile' },
        STATUS_COLUMN,
        { field: 'Actions', menu: (row) => (this.rights.sms ? [reply(row)] : []) },
      ],
    });
  }

  /**
   * A recipient who isn't a member is addressed by the submission instead. MemberId 12 gives
   * "12?isGuest=false"; without a member, SubmissionId 7 gives "7?isGuest=true". A MemberId of 0
   * counts as no member.
   */
  private openSms({ MemberId, SubmissionId }: RecipientItem): void {
    void this.dialogs.openSmsDialog(textToPerson(`${MemberId || SubmissionId}?isGuest=${!MemberId}`));
  }
}
