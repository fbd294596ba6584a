import { InitSmsDto, SendEmailDto, SenderEmailType, SmsDto, SmsType } from '@app/communication/records/communication-records';
import { NOTIFICATION_SUBJECT_LENGTH, NotificationFormDto } from '@app/communication/records/notification-records';
import { Constants } from '@app/core/constants/constants';
import { accessTo, mayDo } from '../account/access';
import { users } from '../account/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post, postWithPictures } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { sentAttachment, uploadFile } from '../shared/attachments';
import { Addressee, guestSource, nameOf } from './addressees';
import { placeholderFields } from './placeholders';
import { reachOf } from './reach';
import { addressBook, Draft, send } from './send';
import { creditOf } from './text-credit';

const { Constructs, Permissions } = Constants.Security;

export const mayEmail = may(Constructs.Members, Permissions.Email);
export const mayText = may(Constructs.Members, Permissions.SMS);
export const mayNotify = may(Constructs.Members, Permissions.Notification);
/** The phone app sends texts itself, for everybody who sees people. */
const mayTextFromPhone = may(Constructs.Members, Permissions.Read);

/** That somebody sent a text from their own phone; its words and numbers stay there. */
interface PhoneSend extends Stored {
  ChurchServiceId: number;
  UserId: number;
  RecipientCount: number;
  Day: string;
}

const phoneSends = kind<PhoneSend>('phoneSend');

const texts = {
  sent: { en: 'Sent. Recipients: {count}.', ar: 'تم الإرسال. عدد المستلمين: {count}.' },
  partlySent: {
    en: 'Sent. Recipients: {count}. No longer reachable: {missed}.',
    ar: 'تم الإرسال. عدد المستلمين: {count}. تعذر الوصول إلى: {missed}.',
  },
  scheduled: { en: 'Scheduled. Recipients: {count}.', ar: 'تمت الجدولة. عدد المستلمين: {count}.' },
  nobody: { en: 'There is nobody whom this message can reach.', ar: 'لا يوجد من يمكن أن تصل إليه هذه الرسالة.' },
  unknownRecipient: {
    en: 'One of the recipients was not found. Nothing was sent.',
    ar: 'لم يتم العثور على أحد المستلمين. لم يتم إرسال أي شيء.',
  },
  notConfirmed: { en: 'Please confirm your email address first.', ar: 'من فضلك أكّد بريدك الإلكتروني أولًا.' },
  noText: { en: 'The message has no text.', ar: 'الرسالة بلا نص.' },
  noSubject: { en: 'The message has no subject.', ar: 'الرسالة بلا موضوع.' },
  noTime: { en: 'Please choose when the message is sent.', ar: 'من فضلك اختر موعد إرسال الرسالة.' },
  noFile: {
    en: 'An attached file was not found. Please attach it again.',
    ar: 'لم يتم العثور على ملف مرفق. من فضلك أرفقه مرة أخرى.',
  },
} satisfies Record<string, Text>;

/** Ten parts, the most that networks join into one text. */
const LONGEST_TEXT = 1530;

const sentRecipients = is.list(is.record({ MemberId: is.id, SubmissionId: is.id }), 100_000);
const sentFile = is.record({ AttachmentId: is.id });

const sentEmail = is.record({
  SelectedIds: sentRecipients,
  Subject: is.text(),
  Body: is.text(10_000_000),
  IsScheduledEmail: is.flag,
  SendDate: is.dateTime,
  AttachedFilesPaths: is.list(sentFile, 50),
  ChoosenEmail: is.oneOf(SenderEmailType, SenderEmailType.ChurchEmail),
} satisfies is.FieldsOf<SendEmailDto, 'Id' | 'sendTime'>);

/** What only a sent message has. */
type ToldOnly =
  | 'Id'
  | 'CreationDate'
  | 'SendFromMobile'
  | 'RecipientNumbers'
  | 'RecipientNumbersString'
  | 'ChurchServiceName'
  | 'MemberName'
  | 'MembersPasswords'
  | 'RecipientCount'
  | 'SMSTotalCount'
  | 'SMSTotalCountString'
  | 'Status'
  | 'Replies';

const sentSms = is.record({
  SelectedIds: sentRecipients,
  Type: is.oneOf(SmsType, SmsType.Sms),
  Message: is.text(LONGEST_TEXT),
  IsScheduled: is.flag,
  SendDate: is.dateTime,
  VoiceLength: is.number,
  VoiceAttachment: sentFile,
  UsersToNotify: is.list(is.id),
} satisfies is.FieldsOf<SmsDto, ToldOnly | 'sendTime'>);

const sentNotification = is.record({
  UsersIds: is.ids,
  Subject: is.text(NOTIFICATION_SUBJECT_LENGTH),
  Body: is.text(4000),
  IsScheduled: is.flag,
  SendDate: is.dateTime,
  AttachedFilesPaths: is.list(sentFile, 50),
} satisfies is.FieldsOf<NotificationFormDto, 'sendTime'>);

export const sendMethods: Controller = {
  UploadEmailAttachment: uploadFile(mayEmail, 'mailFile'),

  SendEmail: postWithPictures(mayEmail, (call) => {
    const sent = call.read(sentEmail);
    const isFromUser = sent.ChoosenEmail === SenderEmailType.UserEmail;
    // Anybody can sign up with somebody else's address.
    if (isFromUser && !call.user.IsEmailConfirmed) throw new Refusal(texts.notConfirmed);
    const mail = {
      Kind: 'mail',
      Subject: needed(sent.Subject, texts.noSubject),
      Body: needed(sent.Body, texts.noText),
      From: isFromUser ? call.user.Email : '',
      AttachmentIds: fileIds(call, sent.AttachedFilesPaths),
    } as const;
    return sendTo(call, { ...mail, ...timeOf(sent.IsScheduledEmail, sent.SendDate) }, sent.SelectedIds);
  }),

  InitSMS: get(mayTextFromPhone, (call): InitSmsDto => ({
    AllowSmsReplies: mayText(call),
    UsersForNotifications: mayText(call) ? replyReaders(call) : [],
    MemberFields: placeholderFields(call),
  })),

  GetSmsCreditDetails: get(mayTextFromPhone, creditOf),

  SaveVoiceFile: uploadFile(mayText, 'recording'),

  SendSms: post(mayText, (call) => {
    const sent = call.read(sentSms);
    const readers = replyReaders(call).map(({ Key }) => Key);
    const content: Draft =
      sent.Type === SmsType.Voice
        ? { Kind: 'voice', Body: '', AttachmentIds: fileIds(call, [sent.VoiceAttachment]), VoiceLength: sent.VoiceLength }
        : { Kind: 'text', Body: needed(sent.Message, texts.noText) };
    const UsersToNotify = readers.filter((id) => sent.UsersToNotify.includes(id));
    return sendTo(call, { ...content, UsersToNotify, ...timeOf(sent.IsScheduled, sent.SendDate) } as Draft, sent.SelectedIds);
  }),

  LogSendSmsFromMobile: post(mayTextFromPhone, (call) => {
    const { numberOfMembers: RecipientCount } = call.readQuery(is.record({ numberOfMembers: is.integer() }));
    call.store.add(phoneSends, { ChurchServiceId: call.churchService.Id, UserId: call.user.Id, RecipientCount, Day: call.today });
  }),
};

export const sendNotificationMethods: Controller = {
  ListProfileFieldsForNotifications: get(mayNotify, placeholderFields),

  UploadNotificationAttachment: uploadFile(mayNotify, 'notificationFile'),

  SendUsersNotification: post(mayNotify, (call) => {
    const sent = call.read(sentNotification);
    const notification = {
      Kind: 'notification',
      Subject: needed(sent.Subject, texts.noSubject),
      Body: needed(sent.Body, texts.noText),
      AttachmentIds: fileIds(call, sent.AttachedFilesPaths),
    } as const;
    const to = sent.UsersIds.map((id) => ({ MemberId: call.store.get(users, id)?.MemberId ?? 0, SubmissionId: 0 }));
    return sendTo(call, { ...notification, ...timeOf(sent.IsScheduled, sent.SendDate) }, to);
  }),
};

/**
 * One recipient beyond the caller's reach refuses the whole message: it goes to the people shown, or to nobody. Whoever was
 * deleted or merged meanwhile is left out.
 */
function sendTo(call: Call, draft: Draft, ids: is.Output<typeof sentRecipients>): Success {
  const mayReach = reachOf(call);
  const to = ids.flatMap(({ MemberId, SubmissionId }): Addressee | [] => {
    const person = call.store.get(people, MemberId);
    const guest = SubmissionId ? guestSource.find(call, SubmissionId) : undefined;
    if (!guest && (!person || person.IsDeleted)) return [];
    return needed(person && mayReach(person) ? person : guest, texts.unknownRecipient);
  });
  const addressOf = addressBook(call.store, draft.Kind);
  if (!to.some(addressOf)) throw new Refusal(texts.nobody);
  const { Id, IsPending, RecipientCount } = send(call, draft, to);
  if (IsPending) return new Success(Id, { message: texts.scheduled, values: { count: RecipientCount } });
  const silent = new Set(to.filter((one) => !addressOf(one))).size;
  const missed = silent + ids.length - to.length;
  return new Success(Id, { message: missed ? texts.partlySent : texts.sent, values: { count: RecipientCount - silent, missed } });
}

function needed<Value>(value: Value | null | undefined, missing: Text): Value {
  if (!value) throw new Refusal(missing);
  return value;
}

function timeOf(isScheduled: boolean, moment: string | null): { SendOn: string } | { SendOn?: undefined } {
  return isScheduled ? { SendOn: needed(moment, texts.noTime) } : {};
}

function fileIds(call: Call, files: { AttachmentId: number }[]): number[] {
  return files.map(({ AttachmentId }) => needed(sentAttachment(call, AttachmentId), texts.noFile).Id);
}

/** Those who may send texts here may be told of the replies. */
function replyReaders(call: Call): { Key: number; Value: string }[] {
  return call.store.all(users).flatMap((user) => {
    const person = call.store.get(people, user.MemberId);
    const role = person?.AccountId === call.accountId && accessTo(call.store, user, call.churchService, false)?.role;
    return role && mayDo(role, Constructs.Members, Permissions.SMS) ? { Key: user.Id, Value: nameOf(call, person) } : [];
  });
}
