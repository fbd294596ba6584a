import type { LetterTemplateType } from '@app/communication/records/letter-template-records';
import type { RecipientStatus } from '@app/core/enums/enums';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

export type MessageKind = 'mail' | 'text' | 'voice' | 'notification';

/** What was sent to one or more people, or waits for its hour. */
export interface Message extends Stored {
  ChurchServiceId: number;
  Kind: MessageKind;
  Subject: string;
  /** With its placeholders. HTML for a mail, otherwise plain text. */
  Body: string;
  /** The files that go along; of a voice message, its recording. */
  AttachmentIds: number[];
  /** Of a voice message, in minutes. */
  VoiceLength: number;
  /** The address that a mail comes from; empty for the church's. */
  From: string;
  /** Where it leads: for a notification a path of the program, otherwise a whole address. */
  Link: string;
  /** The users who hear of each reply to a text. */
  UsersToNotify: number[];
  /** It carries a password or a personal link, so nobody reads it afterwards. */
  IsCredential: boolean;
  /** The program sent it by itself. */
  IsSystem: boolean;
  /** The recipient asked for it, as for a receipt: "Do Not Email" and "Do Not Text" don't hold it back. */
  IsRequested: boolean;
  SenderUserId: number | null;
  SenderName: string;
  Language: string;
  /** Local time, "YYYY-MM-DDTHH:mm:ss". */
  SendOn: string;
  IsScheduled: boolean;
  IsPending: boolean;
  RecipientCount: number;
  /** The message parts that it costs, for all recipients. */
  Credits: number;
}

/** One recipient of a message, and how it went for them. */
export interface Delivery extends Stored {
  MessageId: number;
  MemberId: number | null;
  /** For a guest. */
  SubmissionId: number | null;
  Name: string;
  /** The e-mail address, the mobile number or the user's name. */
  Address: string;
  Status: RecipientStatus;
  /** A text as this person got it. */
  Text: string;
}

export interface TextReply extends Stored {
  MessageId: number;
  MemberId: number | null;
  Name: string;
  Text: string;
  ReceivedOn: string;
}

export interface LetterTemplate extends Stored {
  ChurchServiceId: number;
  TemplateType: LetterTemplateType;
  FormId: number | null;
  Name: string;
  Subject: string;
  Template: string;
}

/** A browser or a phone that takes a user's push messages. */
export interface PushDevice extends Stored {
  UserId: number;
  /** The sign-in that the device uses. */
  Family: string;
  Token: string;
  Topics: string[];
}

export const messages = kind<Message>('message');
export const deliveries = kind<Delivery>('messageDelivery');
personFields(
  deliveries,
  { MemberId: 'keep' },
  { erased: (delivery, id) => (delivery.MemberId === id ? { ...delivery, Address: '', Text: '' } : undefined) },
);
export const textReplies = kind<TextReply>('textReply');
personFields(textReplies, { MemberId: 'remove' });
export const letterTemplates = kind<LetterTemplate>('letterTemplate');
export const pushDevices = kind<PushDevice>('pushDevice');
