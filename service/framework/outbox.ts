import { momentText } from './days';
import { kind, Store, Stored } from './store';

export const CHANNELS = ['mail', 'text', 'voice', 'push'] as const;
export type Channel = (typeof CHANNELS)[number];

export interface OutgoingMessage {
  /** An e-mail address, a telephone number or, for a push message, the user's name. */
  To: string;
  From?: string;
  Subject?: string;
  /** The plain words. */
  Text: string;
  /** The formatted body of a mail. */
  Html?: string;
  /** Where the message leads, such as the page for a new password. */
  Link?: string;
  /** Stored files, by the paths that `call.keepFile` gave. The recording of a voice message is one. */
  Attachments?: { Name: string; Path: string }[];
  /** What travels with the message and isn't shown: the payload of a push message, the id that a reply refers to. */
  Data?: Record<string, string | number>;
}

/** A message that a hosted service would hand to a provider; here it is kept, to be read at `/service/outbox`. */
export interface OutboxMessage extends OutgoingMessage, Stored {
  Channel: Channel;
  SentOn: string;
}

export const outbox = kind<OutboxMessage>('outboxMessage');

/** Sends one message to one recipient. A method that is refused afterwards has sent nothing. */
export function sendMessage(store: Store, channel: Channel, message: OutgoingMessage): OutboxMessage {
  return store.add(outbox, { ...message, Channel: channel, SentOn: momentText(store.clock.now) });
}

export interface OutboxQuery {
  channel?: string;
  /** The recipient, or a part of it. */
  to?: string;
  /** Words of the subject or the body. */
  text?: string;
}

/** The newest first. */
export function sentMessages(store: Store, { channel, to = '', text = '' }: OutboxQuery = {}): Readonly<OutboxMessage>[] {
  const holds = (words: string, wanted: string) => words.toLowerCase().includes(wanted.toLowerCase());
  return store
    .all(outbox)
    .filter((message) => !channel || message.Channel === channel)
    .filter(({ To, Subject, Text, Html }) => holds(To, to) && holds([Subject, Text, Html].join('\n'), text))
    .toReversed();
}
