import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { Grid } from '@app/core/constants/limits';
import type { BackgroundTaskOptions } from '@app/core/data/background-task-options';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  CommunicationDto,
  CommunicationReportFilterDto,
  EmailContent,
  EmailReportItem,
  InitSmsDto,
  MemberCommunicationItem,
  RecipientItem,
  RecipientsFilterDto,
  SendEmailDto,
  SmsDto,
  SmsReply,
  SmsReportItem,
  SmsSummary,
} from './records/communication-records';

/** Sends e-mails, texts and voice messages, and reads what was sent. */
@Injectable({ providedIn: 'root' })
export class CommunicationService extends BaseApiService {
  constructor() {
    super('CommunicationService', 'Core/Communication');
  }

  sendEmail(email: SendEmailDto, recipientIds: readonly string[]): Observable<JsonActionResult<unknown>> {
    return this.postResult('SendEmail', this.addressed(email, recipientIds));
  }

  listEmails(filter: CommunicationReportFilterDto): Observable<GridDataSource<EmailReportItem>> {
    return this.getResultData('ListEmails', { ...filter });
  }

  exportEmails(filter: CommunicationReportFilterDto): Subscription {
    return this.donwloadFile('ExportEmails', filter);
  }

  getEmail(id: number): Observable<EmailContent> {
    return this.getResultData('GetEmail', { id });
  }

  deleteEmail(id: number): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('DeleteEmail', { id });
  }

  getEmailRecipients(filter: RecipientsFilterDto): Observable<GridDataSource<RecipientItem>> {
    return this.getResultData('GetEmailRecipients', { ...filter });
  }

  exportEmailRecipients(filter: RecipientsFilterDto): Subscription {
    return this.donwloadFile('ExportEmailRecipients', filter);
  }

  initSMS(): Observable<InitSmsDto | null> {
    return this.getResultData('InitSMS');
  }

  getSmsCreditDetails(): Observable<{ HasSmsIntegration: boolean; SmsCredit: number }> {
    return this.getResultData('GetSmsCreditDetails', {}, WITHOUT_OVERLAY);
  }

  /** To many people it goes in the background: the answer then only says so, and `ended` hears the real one. */
  sendSms(
    sms: SmsDto,
    recipientIds: readonly string[],
    ended?: BackgroundTaskOptions['ended'],
  ): Observable<JsonActionResult<unknown>> {
    const backgroundTask = {
      condition: () => recipientIds.length > Grid.minBackgroundTaskCount,
      message: 'messagePage.newMessageModal.sendTextInProgress',
      ended,
    };
    return this.postResult('SendSms', this.addressed(sms, recipientIds), { backgroundTask });
  }

  /** Answers the id under which the recording is kept. */
  saveVoiceFile({ blob, fileName }: { blob: Blob; fileName: string }): Observable<JsonActionResult<number>> {
    const form = new FormData();
    form.append('file', blob, fileName);
    return this.postResult('SaveVoiceFile', form, { headers: [new KeyValue('content-type-bypass', 'true')] });
  }

  /** Of a text that the phone itself sent, the service learns only how many people it went to. */
  logSendSmsFromMobile(numberOfMembers: number): Observable<JsonActionResult<unknown>> {
    return this.postResult(`LogSendSmsFromMobile?numberOfMembers=${numberOfMembers}`, null);
  }

  list(filter: CommunicationReportFilterDto): Observable<GridDataSource<SmsReportItem>> {
    return this.getResultData('List', { ...filter });
  }

  exportSms(filter: CommunicationReportFilterDto): Subscription {
    return this.donwloadFile('ExportSms', filter);
  }

  getSmsSummary(filter: CommunicationReportFilterDto): Observable<SmsSummary> {
    return this.postResultData('GetSmsSummary', filter, WITHOUT_OVERLAY);
  }

  getSmsRepliesList(smsId: number): Observable<GridDataSource<SmsReply>> {
    return this.getResultData(`GetSmsReplies/${smsId}`, {}, WITHOUT_OVERLAY);
  }

  getSmsRecipients(filter: RecipientsFilterDto): Observable<GridDataSource<RecipientItem>> {
    return this.getResultData('GetSmsRecipients', { ...filter });
  }

  exportSmsRecipients(filter: RecipientsFilterDto): Subscription {
    return this.donwloadFile('ExportSmsRecipients', filter);
  }

  /** Only the id goes: addresses end up in logs, where a message's text doesn't belong. */
  deleteSms({ Id }: Pick<SmsReportItem, 'Id'>): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('DeleteSMS', { Id });
  }

  /** The recording of a voice message. */
  getFile(smsId: number): Observable<DownloadedFile | null> {
    return this.dataService.getFile(this.createPostRequest('GetFile', smsId));
  }

  listMemberCommunication(memberId: number): Observable<MemberCommunicationItem[] | null> {
    return this.getResultData('ListMemberCommunication', { memberId });
  }

  mapCustomIdToCommunicationDto(recipientId: string): CommunicationDto {
    const id = Number(recipientId.slice(2));
    if (recipientId.startsWith('m-')) return { MemberId: id };
    return recipientId.startsWith('s-') ? { SubmissionId: id } : {};
  }

  private addressed<Message>(message: Message, recipientIds: readonly string[]): Message {
    return { ...message, SelectedIds: recipientIds.map((id) => this.mapCustomIdToCommunicationDto(id)) };
  }
}
