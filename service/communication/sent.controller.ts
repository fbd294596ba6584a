import {
  CommunicationReportFilterDto,
  EmailContent,
  EmailReportItem,
  MemberCommunicationItem,
  RecipientItem,
  RecipientsFilterDto,
  SmsReply,
  SmsReportItem,
  SmsSummary,
  SmsType,
} from '@app/communication/records/communication-records';
import type { NotificationContent, NotificationReportItem } from '@app/communication/records/notification-records';
import { AttachmentType, EmailType, RecipientStatus, RoleType } from '@app/core/enums/enums';
import { Download, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page, unpaged } from '../framework/lists';
import { Controller, download, either, get, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Cell, momentCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { people } from '../people/records';
import { searchTest, textTest } from '../people/search';
import { mayReport } from '../reports/report-links';
import { attachments, holdsAttachments } from '../shared/attachments';
import { shownPhoto } from '../shared/photo';
import { notifications, notificationsOf } from '../shell/notifications';
import { asParagraph } from './push';
import { deliveries, Message, MessageKind, messages, textReplies } from './records';
import { cancel } from './send';
import { mayEmail, mayNotify, mayText } from './send.controller';
import { creditOf } from './text-credit';

/** What is read together in one report. */
interface Report {
  kinds: MessageKind[];
  /** To read it: the right to reports is enough. */
  right: Right;
  /** Only who may send such a message may take one back. */
  maySend: Right;
}

const reportOn = (kinds: MessageKind[], maySend: Right): Report => ({ kinds, right: either(maySend, mayReport), maySend });

const MAILS = reportOn(['mail'], mayEmail);
const TEXTS = reportOn(['text', 'voice'], mayText);
const NOTIFICATIONS = reportOn(['notification'], mayNotify);

const texts = {
  notFound: { en: 'This message was not found.', ar: 'لم يتم العثور على هذه الرسالة.' },
  personal: { en: 'This message is for its recipient alone.', ar: 'هذه الرسالة خاصة بمستلمها فقط.' },
  goneOut: { en: 'This message has gone out already.', ar: 'تم إرسال هذه الرسالة بالفعل.' },
  cancelled: { en: 'The message was deleted and will not be sent.', ar: 'تم حذف الرسالة ولن يتم إرسالها.' },
  sent: { en: 'Sent', ar: 'تم الإرسال' },
  failed: { en: 'Failed', ar: 'فشل' },
  pending: { en: 'Pending', ar: 'قيد الانتظار' },
  voice: { en: 'Voice Message', ar: 'رسالة صوتية' },
  messages: { en: 'Messages', ar: 'الرسائل' },
  recipients: { en: 'Recipients', ar: 'المستلمون' },
  date: { en: 'Date', ar: 'التاريخ' },
  sender: { en: 'Sender', ar: 'المرسل' },
  message: { en: 'Message', ar: 'الرسالة' },
  name: { en: 'Name', ar: 'الاسم' },
  sentTo: { en: 'Sent To', ar: 'أُرسلت إلى' },
  status: { en: 'Status', ar: 'الحالة' },
} satisfies Record<string, Text>;

const reportFilter = is.record({
  ...is.listFields,
  StartDate: is.day,
  EndDate: is.day,
  MemberId: is.id,
} satisfies is.FieldsOf<CommunicationReportFilterDto>);
const recipientsFilter = is.record({
  ...is.listFields,
  CommunicationId: is.id,
  Status: is.oneOf(RecipientStatus, RecipientStatus.All),
} satisfies is.FieldsOf<RecipientsFilterDto>);

export const sentMethods: Controller = {
  ListEmails: listOf(MAILS, (call, message): EmailReportItem => {
    const { Id, Subject, SendOn: SendDate, RecipientCount, IsScheduled, IsPending, IsCredential } = message;
    const Type = IsCredential ? EmailType.Credential : EmailType.Normal;
    return { Id, Type, Subject, SendDate, Status: statusOf(call, message), RecipientCount, IsScheduled, IsPending };
  }),
  GetEmail: get(MAILS.right, (call): EmailContent => {
    const message = oneOf(call, MAILS);
    if (message.IsCredential) throw new Refusal(texts.personal);
    return {
      Subject: message.Subject,
      Body: message.Body,
      Attachments: filesOf(call, message, AttachmentType.Email),
    };
  }),
  DeleteEmail: deletionOf(MAILS),
  ExportEmails: exportOf(MAILS, mayEmail),
  GetEmailRecipients: recipientListOf(MAILS),
  ExportEmailRecipients: recipientExportOf(MAILS),

  List: listOf(TEXTS, (call, message): SmsReportItem => {
    const { Id, Kind, Body, SendOn: SendDate, RecipientCount, Credits, IsScheduled, IsPending } = message;
    const [recording] = filesOf(call, message, AttachmentType.SmsVoice);
    return {
      Id,
      Type: Kind === 'voice' ? SmsType.Voice : SmsType.Sms,
      Message: Body,
      RecipientCount,
      SendDate,
      SMSTotalCountString: String(Credits),
      Replies: repliesTo(call, Id).length,
      StatusString: statusOf(call, message),
      IsScheduled,
      IsPending,
      // The report fetches the recording when it is first played.
      VoiceAttachment: recording ? { ...recording, Path: '' } : null,
    };
  }),
  GetSmsSummary: post(TEXTS.right, (call): SmsSummary => {
    const { SmsCredit, HasSmsIntegration } = creditOf(call);
    const CountOfSentSms = filtered(call, TEXTS).reduce((sum, { IsPending, Credits }) => sum + (IsPending ? 0 : Credits), 0);
    return { CountOfSentSms, SmsCredit, IsDefault: !HasSmsIntegration, AllowSMSReplies: true };
  }),
  GetSmsReplies: get(TEXTS.right, (call) => {
    const showsPhotos = readableFields(call)('Photo');
    return unpaged(
      repliesTo(call, oneOf(call, TEXTS).Id)
        .toReversed()
        .map(({ MemberId, Name, Text, ReceivedOn }): SmsReply => {
          const person = call.findPerson(MemberId);
          return {
            MemberId: person?.Id ?? 0,
            Name,
            PhotoPath: shownPhoto((showsPhotos && person) || {}),
            Reply: Text,
            Date: ReceivedOn,
          };
        }),
    );
  }),
  GetFile: download(TEXTS.right, (call) => {
    const [recording] = filesOf(call, oneOf(call, TEXTS), AttachmentType.SmsVoice);
    const file = recording && call.store.file(recording.Path);
    if (!file) throw new Refusal(texts.notFound);
    return new Download(file.name, file.type, file.bytes);
  }),
  DeleteSMS: deletionOf(TEXTS),
  ExportSms: exportOf(TEXTS),
  GetSmsRecipients: recipientListOf(TEXTS),
  ExportSmsRecipients: recipientExportOf(TEXTS),

  ListMemberCommunication: get(mayText, (call): MemberCommunicationItem[] => {
    const { Id } = call.person(call.number('memberId'));
    const readable = new Map(
      visible(call, TEXTS)
        .filter((one) => !one.IsCredential)
        .map((one) => [one.Id, one]),
    );
    const isInThread = (one: { MemberId: number | null; MessageId: number }) =>
      one.MemberId === Id && readable.has(one.MessageId);
    const sent = call.store
      .all(deliveries)
      .filter((one) => isInThread(one) && one.Status === RecipientStatus.Sent)
      .map(({ MessageId, Text }) => {
        const { SenderName, SendOn } = readable.get(MessageId)!;
        return { SenderName, SenderDate: SendOn, Content: Text || call.say(texts.voice), IsReply: false };
      });
    const replies = call.store
      .all(textReplies)
      .filter(isInThread)
      .map(({ Name, ReceivedOn, Text }) => ({ SenderName: Name, SenderDate: ReceivedOn, Content: Text, IsReply: true }));
    return [...sent, ...replies].sort((a, b) => a.SenderDate.localeCompare(b.SenderDate));
  }),
};

export const sentNotificationMethods: Controller = {
  ListNotifications: listOf(NOTIFICATIONS, (call, message): NotificationReportItem => {
    const { Id, Subject, Body, SendOn, RecipientCount, IsPending } = message;
    const CanBeDeleted = IsPending && mayNotify(call);
    return { Id, Subject, Body, Date: SendOn, RecipientCount, StatusString: statusOf(call, message), CanBeDeleted };
  }),
  GetNotification: get(NOTIFICATIONS.right, (call): NotificationContent => {
    const message = oneOf(call, NOTIFICATIONS);
    return {
      Subject: message.Subject,
      Body: asParagraph(message.Body),
      Attachments: filesOf(call, message, AttachmentType.Notification),
    };
  }),
  DeleteNotification: deletionOf(NOTIFICATIONS),
  ExportNotifications: exportOf(NOTIFICATIONS),
  GetNotificationRecipients: recipientListOf(NOTIFICATIONS),
};

holdsAttachments((call, { Id }) =>
  [MAILS, TEXTS, NOTIFICATIONS].some(
    (report) => report.right(call) && visible(call, report).some((one) => one.AttachmentIds.includes(Id)),
  ),
);
holdsAttachments(({ store, identity }, { Path }) =>
  notificationsOf(store, identity.user?.Id ?? 0).some(({ NotificationId }) =>
    store.get(notifications, NotificationId)?.Attachments.some((file) => file.Path === Path),
  ),
);

/** A group leader reads only what they sent themselves: other messages name people beyond their groups. */
function visible(call: Call, { kinds }: Report): Readonly<Message>[] {
  const isLeader = call.access?.role.RoleType === RoleType.GroupLeader;
  return call
    .records(messages)
    .filter(({ Kind, IsSystem }) => kinds.includes(Kind) && !(IsSystem && Kind === 'notification'))
    .filter(({ SenderUserId }) => !isLeader || SenderUserId === call.user.Id);
}

function oneOf(call: Call, report: Report, id = call.id): Readonly<Message> {
  const message = visible(call, report).find(({ Id }) => Id === id);
  if (!message) throw new Refusal(texts.notFound);
  return message;
}

/** The newest first. */
function filtered(call: Call, report: Report): Readonly<Message>[] {
  const { StartDate, EndDate, MemberId } = call.read(reportFilter);
  const toPerson = MemberId
    ? new Set(
        call.store
          .all(deliveries)
          .filter((one) => one.MemberId === MemberId)
          .map((one) => one.MessageId),
      )
    : null;
  return visible(call, report)
    .filter(({ SendOn }) => (!StartDate || SendOn >= StartDate) && (!EndDate || SendOn.slice(0, 10) <= EndDate))
    .filter(({ Id }) => !toPerson || toPerson.has(Id))
    .sort((a, b) => b.SendOn.localeCompare(a.SendOn) || b.Id - a.Id);
}

function listOf<Row>(report: Report, rowOf: (call: Call, message: Readonly<Message>) => Row) {
  return get(report.right, (call) => {
    const found = page(filtered(call, report), call.read(reportFilter));
    return { ...found, Data: found.Data.map((message) => rowOf(call, message)) };
  });
}

function exportOf(report: Report, right = report.right) {
  return download(right, (call) => {
    const rows = filtered(call, report).map((one): Cell[] => {
      return [momentCell(one.SendOn), one.SenderName, wordsOf(call, one), one.RecipientCount, statusOf(call, one)];
    });
    const headings = [texts.date, texts.sender, texts.message, texts.recipients, texts.status].map((text) => call.say(text));
    return spreadsheet(call, texts.messages, [headings, ...rows]);
  });
}

/** The body of an e-mail is markup, and may be for its recipient alone. */
function wordsOf(call: Call, { Kind, Subject, Body }: Readonly<Message>): string {
  if (Kind === 'voice') return call.say(texts.voice);
  return Kind === 'mail' ? Subject : [Subject, Body].filter(Boolean).join(': ');
}

function deletionOf(report: Report) {
  return get(report.maySend, (call) => {
    const message = oneOf(call, report);
    if (!message.IsPending) throw new Refusal(texts.goneOut);
    cancel(call, message);
    return new Success(true, { message: texts.cancelled });
  });
}

function recipientsOf(call: Call, report: Report): RecipientItem[] {
  const { CommunicationId, Status, SearchText } = call.read(recipientsFilter);
  const { Id } = oneOf(call, report, CommunicationId);
  const isReadable = readableFields(call);
  const [isTextFound, isPersonFound] = [textTest(SearchText), searchTest(SearchText, call.churchService, isReadable)];
  // The list shows only what the message went to; people are found by all that finds them elsewhere.
  const isFound = ({ MemberId, RecipientName, Mobile, Email }: RecipientItem) => {
    if (isTextFound(RecipientName, Mobile, Email)) return true;
    const person = call.findPerson(MemberId);
    return person !== undefined && isPersonFound(person);
  };
  const [showsMobile, showsEmail] = [report === TEXTS && isReadable('Mobile'), report === MAILS && isReadable('Email')];
  const words = new Map([
    [RecipientStatus.Sent, texts.sent],
    [RecipientStatus.Failed, texts.failed],
  ]);
  return call.store
    .all(deliveries)
    .filter((one) => one.MessageId === Id && (!Status || one.Status === Status))
    .map(({ MemberId, SubmissionId, Name, Address, Status }) => ({
      MemberId,
      MemberIsDeleted: MemberId !== null && (call.store.get(people, MemberId)?.IsDeleted ?? true),
      SubmissionId,
      RecipientName: Name,
      Mobile: showsMobile ? Address : '',
      Email: showsEmail ? Address : '',
      Status: call.say(words.get(Status) ?? texts.pending),
    }))
    .filter(isFound);
}

function recipientListOf(report: Report) {
  return get(report.right, (call) => page(recipientsOf(call, report), call.read(recipientsFilter)));
}

function recipientExportOf(report: Report) {
  return download(report.right, (call) => {
    const rows = recipientsOf(call, report).map(({ RecipientName, Mobile, Email, Status }) => [
      RecipientName,
      Mobile || Email,
      Status,
    ]);
    return spreadsheet(call, texts.recipients, [[texts.name, texts.sentTo, texts.status].map((text) => call.say(text)), ...rows]);
  });
}

function statusOf(call: Call, { Id, IsPending }: Readonly<Message>): string {
  if (IsPending) return call.say(texts.pending);
  const reached = call.store.find(deliveries, (one) => one.MessageId === Id && one.Status === RecipientStatus.Sent);
  return call.say(reached ? texts.sent : texts.failed);
}

function repliesTo({ store }: Call, messageId: number) {
  return store.all(textReplies).filter(({ MessageId }) => MessageId === messageId);
}

function filesOf({ store }: Call, { AttachmentIds }: Readonly<Message>, type: AttachmentType) {
  return AttachmentIds.flatMap((id) => store.get(attachments, id) ?? []).map(({ Id, FileName, Path, Size }) => ({
    AttachmentId: Id,
    AttachmentType: type,
    FileName,
    Path,
    Size,
  }));
}
