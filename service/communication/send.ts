import { sentText, SmsCounter } from '@app/communication/sms/sms-counter';
import { RecipientStatus } from '@app/core/enums/enums';
import { User, users } from '../account/records';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { job } from '../framework/jobs';
import { sendMessage } from '../framework/outbox';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { attachments } from '../shared/attachments';
import { Addressee, eachOnce, guestSource, isGuest, nameOf } from './addressees';
import { placeholderFields, placeholderFiller } from './placeholders';
import { pushTo } from './push';
import { deliveries, Delivery, Message, MessageKind, messages } from './records';
import { charge } from './text-credit';
import { withDirection } from './with-direction';

type Optional =
  'Subject' | 'AttachmentIds' | 'VoiceLength' | 'From' | 'Link' | 'UsersToNotify' | 'IsCredential' | 'IsSystem' | 'IsRequested';
type MoreValues = (addressee: Addressee) => Record<string, string>;

/** How a message's placeholders are filled in, beyond what the caller may read now. */
interface Filling {
  values?: MoreValues;
  places?: string[];
}

export type Draft = Pick<Message, 'Kind' | 'Body'> &
  Partial<Pick<Message, Optional>> &
  (
    | { /** The local moment at which it goes. */ SendOn: string; values?: never }
    | { SendOn?: undefined; /** Further placeholders, such as "[PASSWORD]". They aren't stored. */ values?: MoreValues }
  );

/** Under this name, a mail's further values hold finished markup that follows its text. */
export const APPENDED_HTML = 'appendedHtml';

const HAS_PASSED: Text = { en: 'This time has passed. Choose a later one.', ar: 'لقد مضى هذا الوقت. اختر وقتًا لاحقًا.' };

const EMPTY = {
  Subject: '',
  AttachmentIds: [],
  VoiceLength: 0,
  From: '',
  Link: '',
  UsersToNotify: [],
  IsCredential: false,
  IsSystem: false,
  IsRequested: false,
};

/**
 * The one way to write to people: `send(call, { Kind: 'mail', Subject, Body }, [person])`. It fills in each one's
 * placeholders, honours "Do Not Email" and "Do Not Text", charges texts and keeps the message for the reports. Who
 * can't be reached is kept as failed. Whether the caller may write to these people is for the method to check.
 */
export function send(call: Call, { values, SendOn, ...draft }: Draft, to: readonly Addressee[]): Readonly<Message> {
  const { store } = call;
  if (SendOn && new Date(SendOn) <= call.now) throw new Refusal(HAS_PASSED);
  const addressees = eachOnce(to);
  const sender = draft.IsSystem ? undefined : store.get(people, call.identity.user?.MemberId);
  const message = store.add(messages, {
    ...EMPTY,
    ...draft,
    ChurchServiceId: call.churchService.Id,
    SenderUserId: sender ? call.user.Id : null,
    SenderName: sender ? nameOf(call, sender) : call.churchService.Name,
    Language: call.language,
    SendOn: SendOn ?? momentText(call.now),
    IsScheduled: !!SendOn,
    IsPending: true,
    RecipientCount: addressees.length,
    Credits: 0,
  });
  const waiting = addressees.map((addressee) => ({
    addressee,
    delivery: store.add(deliveries, {
      MessageId: message.Id,
      MemberId: isGuest(addressee) ? null : addressee.Id,
      SubmissionId: isGuest(addressee) ? addressee.SubmissionId : null,
      Name: nameOf(call, addressee),
      Address: (message.Kind === 'mail' ? addressee.Email : addressee.Mobile) ?? '',
      Status: RecipientStatus.Pending,
      Text: '',
    }),
  }));
  if (SendOn) return reserve(call, message, addressees);
  const sent = deliver(call, message, waiting, { values });
  charge(call, sent.Credits);
  return sent;
}

/** Takes back a message that still waits for its hour. */
export function cancel(call: Call, { Id, Credits }: Readonly<Message>): void {
  sendLater.cancel(call.store, ({ MessageId }) => MessageId === Id);
  call.store.removeWhere(deliveries, ({ MessageId }) => MessageId === Id);
  call.store.remove(messages, Id);
  charge(call, -Credits);
}

/** Gives the function that finds where somebody takes messages of this kind; empty when they have no such place, or want none. */
export function addressBook(store: Store, kind: MessageKind, isRequested = false): (addressee: Addressee) => string {
  if (kind === 'notification') {
    const accounts = accountsByPerson(store);
    return (one) => (isGuest(one) ? '' : (accounts.get(one.Id)?.UserName ?? ''));
  }
  const [address, refusal] =
    kind === 'mail' ? (['Email', 'UnsubscribeEmails'] as const) : (['Mobile', 'UnsubscribeSms'] as const);
  return (one) => (!isGuest(one) && one[refusal] && !isRequested ? '' : (one[address] ?? ''));
}

export function accountsByPerson(store: Store): Map<number, Readonly<User>> {
  return new Map(store.all(users).map((user) => [user.MemberId, user]));
}

interface Waiting {
  MessageId: number;
  Places?: string[];
  /** Those of its people who were archived when it was written. */
  ArchivedIds?: number[];
}

/**
 * The people are looked up anew when the hour has come: somebody may have asked for no messages since, or be gone. A death is
 * entered as "Archive".
 */
const sendLater = job<Waiting>('message', (call, { MessageId, Places, ArchivedIds }) => {
  const { store } = call;
  const message = store.get(messages, MessageId)!;
  const waiting = store
    .all(deliveries)
    .filter((delivery) => delivery.MessageId === MessageId)
    .map((delivery) => {
      const person = store.get(people, delivery.MemberId);
      // The writer may have left the office since.
      const guest = delivery.SubmissionId ? guestSource.find(call, delivery.SubmissionId, true) : undefined;
      const isHere = person && !person.IsDeleted && (!person.IsArchived || ArchivedIds?.includes(person.Id));
      return { delivery, addressee: isHere ? person : guest };
    });
  const { Credits } = deliver(call, message, waiting, { places: Places });
  if (Credits < message.Credits) charge(call, Credits - message.Credits);
});

/** A message for later is paid now, so that it can't fail for want of credit while nobody looks. */
function reserve(call: Call, message: Message, addressees: Addressee[]): Message {
  const fill = placeholderFiller(call, 'text');
  const addressOf = addressBook(call.store, message.Kind, message.IsRequested);
  const copies = new Map<string, number>();
  for (const one of addressees) {
    const written = fill(message.Body, one);
    const text = message.Kind === 'text' ? sentText(written) : written;
    copies.set(`${addressKey(message.Kind, addressOf(one))}\n${text}`, creditsFor(message, text));
  }
  const reserved = { ...message, Credits: [...copies.values()].reduce((sum, credits) => sum + credits, 0) };
  charge(call, reserved.Credits);
  call.store.save(messages, reserved);
  const Places = placeholderFields(call).map(({ Description }) => Description);
  const ArchivedIds = addressees.flatMap((one) => (!isGuest(one) && one.IsArchived ? one.Id : []));
  sendLater.schedule(call, new Date(message.SendOn), { MessageId: message.Id, Places, ArchivedIds });
  return reserved;
}

function deliver(
  call: Call,
  message: Readonly<Message>,
  waiting: { delivery: Readonly<Delivery>; addressee?: Addressee }[],
  filling: Filling,
): Message {
  const addressOf = addressBook(call.store, message.Kind, message.IsRequested);
  const handOver = carrierOf(call, message, filling);
  let Credits = 0;
  for (const { delivery, addressee } of waiting) {
    const Address = addressee && addressOf(addressee);
    if (!addressee || !Address) {
      call.store.save(deliveries, { ...delivery, Status: RecipientStatus.Failed });
      continue;
    }
    const { text, isRepeat } = handOver(addressee, Address, delivery.Id);
    if (!isRepeat) Credits += creditsFor(message, text);
    // Further values may be secret, so a text that has some is kept as it was written.
    const kept = message.Kind !== 'text' ? '' : filling.values ? message.Body : text;
    call.store.save(deliveries, { ...delivery, Address, Status: RecipientStatus.Sent, Text: kept });
  }
  const sent = { ...message, IsPending: false, Credits };
  call.store.save(messages, sent);
  return sent;
}

/**
 * Gives the function that hands one person's copy to the outside and answers its words. A phone or mailbox that a
 * couple shares, or that a guest gave twice, gets the same words only once.
 */
function carrierOf(call: Call, message: Readonly<Message>, { values, places }: Filling) {
  const { store, churchService: church } = call;
  const { Kind, Body, Link, IsSystem } = message;
  const [fill, fillHtml] = [placeholderFiller(call, 'text', places), placeholderFiller(call, 'html', places)];
  const files = message.AttachmentIds.flatMap((id) => store.get(attachments, id) ?? []);
  const Attachments = files.map(({ FileName, Path }) => ({ Name: FileName, Path }));
  const accounts = accountsByPerson(store);
  const senderAddress = message.From || church.EmailReplyTo;
  const From = `${church.EmailSenderName || church.Name}${senderAddress && ` <${senderAddress}>`}`;
  const [plainBody, htmlBody] = Kind === 'mail' ? [withoutMarkup(Body), withDirection(Body)] : [Body, ''];
  const copiesAt = new Map<string, string[]>();

  return (addressee: Addressee, To: string, DeliveryId: number) => {
    const more = values?.(addressee);
    // A line break in a subject would start another header of the mail.
    const Subject = fill(message.Subject, addressee, more).replace(/\s+/g, ' ');
    const appended = more?.[APPENDED_HTML] ?? '';
    const written = fill(plainBody, addressee, more) + (appended && `\n\n${withoutMarkup(appended)}`);
    const Text = Kind === 'text' ? sentText(written) : written;
    const Html = Kind === 'mail' ? fillHtml(htmlBody, addressee, more) + appended : '';
    const address = addressKey(Kind, To);
    const [copy, earlier] = [`${Subject}\n${Html || Text}`, copiesAt.get(address) ?? []];
    if (earlier.includes(copy)) return { text: Text, isRepeat: true };
    copiesAt.set(address, [...earlier, copy]);
    if (Kind === 'mail') sendMessage(store, Kind, { To, From, Subject, Text, Html, Link, Attachments });
    else if (Kind !== 'notification')
      sendMessage(store, Kind, { To, From: church.Name, Text, Link, Attachments, Data: { DeliveryId } });
    else if (!isGuest(addressee))
      pushTo(store, accounts.get(addressee.Id)!, { Title: Subject, Text, Url: Link, IsSystem, files });
    return { text: Text, isRepeat: false };
  };
}

/** The same for one phone or mailbox, however it is written. */
function addressKey(kind: MessageKind, address: string): string {
  return kind === 'text' || kind === 'voice' ? address.replace(/\D/g, '') : address.toLowerCase();
}

/** A text costs its parts, a voice message its begun minutes. */
function creditsFor({ Kind, VoiceLength }: Readonly<Message>, text: string): number {
  if (Kind === 'voice') return Math.max(Math.ceil(VoiceLength), 1);
  return Kind === 'text' ? SmsCounter.count(text).messages : 0;
}

const ENTITIES: Record<string, string> = { '&nbsp;': ' ', '&lt;': '<', '&gt;': '>', '&quot;': '"', '&amp;': '&' };

/** The plain words of a mail, for readers that show no HTML. */
export function withoutMarkup(html: string): string {
  return html
    .replace(/<br\s*\/?>|<\/(p|div|li|tr|h\d)>/gi, '\n')
    .replace(/<\/t[dh]>/gi, '\t')
    .replace(/<[^<>]*>/g, '')
    .replace(/&\w+;/g, (entity) => ENTITIES[entity] ?? entity)
    .replace(/&#(34|38|60|62);/g, (_, code) => String.fromCharCode(code))
    .trim();
}
