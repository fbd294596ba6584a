import type { KeyValue } from '@app/core/data/key-value';
import type { EmailType, FieldType, RecipientStatus } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';

/** Somebody whom a message can reach. */
export interface MessageRecipient {
  /** "m-12" is person 12; "s-7" a guest who is known only from form submission 7. */
  Id: string;
  FullName: string;
  /** For a text: the mobile number. */
  Value?: string | null;
}

/** A recipient as the send requests name it: by at most one of the two ids. */
export interface CommunicationDto {
  MemberId?: number;
  SubmissionId?: number;
}

/** A value that the service fills in for each recipient: `Value` is its name, `Description` its place in a text. */
export interface PlaceholderField {
  Key: string | number;
  Value: string;
  Description: string;
  FieldType?: FieldType;
  SectionNo?: number;
  groupingName?: string;
}

export enum SenderEmailType {
  ChurchEmail = 1,
  UserEmail = 2,
}

export interface EmailDialogDataDto {
  MembersList: MessageRecipient[];
  EmailReplyTo: string | null;
}

export interface SendEmailDto {
  Id: number;
  SelectedIds: CommunicationDto[];
  Subject: string;
  /** HTML. */
  Body: string;
  /** When scheduled "YYYY-MM-DDTHH:mm" in local time; otherwise it doesn't count. */
  SendDate: string | Date;
  IsScheduledEmail: boolean;
  AttachedFilesPaths: Attachment[];
  sendTime: Date | null;
  ChoosenEmail: SenderEmailType;
}

export enum SmsType {
  Sms = 1,
  Voice = 2,
}

export interface SmsDialogDataDto {
  MemberList: MessageRecipient[];
  /** The message parts that the church can still send, unless it has a provider of its own. Not told for a single person. */
  SmsCredit?: number | null;
  HasSmsIntegration?: boolean;
}

export interface InitSmsDto {
  AllowSmsReplies: boolean;
  UsersForNotifications: KeyValue<number, string>[];
  MemberFields: PlaceholderField[];
}

/** A text or voice message to be sent. The fields of a sent one go along empty. */
export interface SmsDto {
  CreationDate: Date;
  IsScheduled: boolean;
  Message: string | null;
  SelectedIds: CommunicationDto[];
  /** When scheduled "YYYY-MM-DDTHH:mm" in local time; otherwise a day that doesn't count. */
  SendDate: string;
  SendFromMobile: boolean;
  Type: SmsType;
  /** In minutes. */
  VoiceLength: number;
  RecipientNumbers: null;
  RecipientNumbersString: string;
  ChurchServiceName: string;
  MemberName: string;
  MembersPasswords: null;
  Id: number;
  RecipientCount: number;
  SMSTotalCount: number;
  SMSTotalCountString: string;
  Status: number;
  sendTime: Date | null;
  Replies: number;
  VoiceAttachment: Omit<Attachment, 'FileName' | 'Path'> & { FileName: null; Path: null };
  UsersToNotify: number[];
}

export interface CommunicationReportFilterDto {
  Page: number;
  PageSize: number;
  /** "YYYY-MM-DD". */
  StartDate: string | null;
  EndDate: string | null;
  /** Only what was sent to this person. */
  MemberId: number | null;
}

export interface RecipientsFilterDto {
  Page: number;
  PageSize: number;
  /** The message whose recipients are listed. */
  CommunicationId: number;
  Status: RecipientStatus;
  SearchText: string;
}

export interface SmsReportItem {
  Id: number;
  Type: SmsType;
  Message: string;
  RecipientCount: number;
  SendDate: string;
  SMSTotalCountString: string;
  Replies: number;
  StatusString: string;
  IsScheduled: boolean;
  IsPending: boolean;
  VoiceAttachment: Attachment | null;
}

export interface SmsSummary {
  CountOfSentSms: number;
  SmsCredit: number;
  /** Texts go through the service's own provider, which counts `SmsCredit`. */
  IsDefault: boolean;
  AllowSMSReplies: boolean;
}

export interface EmailReportItem {
  Id: number;
  Type: EmailType;
  Subject: string;
  SendDate: string;
  Status: string;
  RecipientCount: number;
  IsScheduled: boolean;
  IsPending: boolean;
}

export interface EmailContent {
  Subject: string;
  /** HTML. */
  Body: string;
  Attachments: Attachment[];
}

/** One recipient of a sent text, e-mail or notification. */
export interface RecipientItem {
  MemberId: number | null;
  MemberIsDeleted: boolean;
  SubmissionId: number | null;
  RecipientName: string;
  Mobile: string;
  Email: string;
  Status: string;
}

export interface SmsReply {
  /** 0 for somebody without a person record. */
  MemberId: number;
  Name: string;
  PhotoPath: string;
  Reply: string;
  Date: string;
}

/** One text between the church and a person. */
export interface MemberCommunicationItem {
  SenderName: string;
  SenderDate: string;
  Content: string;
  /** The person wrote it. */
  IsReply: boolean;
}
