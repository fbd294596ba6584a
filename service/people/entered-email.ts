import { Constants } from '@app/core/constants/constants';
import { User, users } from '../account/records';
import { Call } from '../framework/call';
import { sendMessage } from '../framework/outbox';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { Person } from './records';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  subject: { en: 'Your email address was changed', ar: 'تم تغيير بريدك الإلكتروني' },
  changed: {
    en: '{church} now has another email address for you. If this is wrong, please tell your church.',
    ar: 'أصبح لدى {church} بريد إلكتروني آخر لك. إذا كان هذا غير صحيح، من فضلك أبلغ كنيستك.',
  },
} satisfies Record<string, Text>;

/**
 * What a record keeps of an address that is written into it. People sign up with the address that the church has of them, so
 * whoever may edit a record could become that person: only staff who may open accounts enter an address that opens one.
 */
export function enteredEmail(call: Call, Email: string): Pick<Person, 'Email' | 'UnconfirmedEmail'> {
  return { Email, UnconfirmedEmail: call.may(Constructs.Account, Permissions.Add) ? '' : Email };
}

/** The address of somebody who is added as a form, a booking, a gift or a list names them. */
export function newcomersEmail(call: Call, Email: string) {
  return { ...enteredEmail(call, Email), NewcomersEmail: Email };
}

/** Whoever signs up with the address that a guest gave may have given somebody else's number beside it. */
export function guestsReach(call: Call, { Email, Mobile }: Pick<Person, 'Email' | 'Mobile'>) {
  return { ...newcomersEmail(call, Email), Mobile, ClaimedMobile: Email ? Mobile : null };
}

/** An address that a stranger gave opens nothing of somebody who was there before, until the church invites them. */
export function givenReach(call: Call, before: Readonly<Person>, { Email, Mobile }: Pick<Person, 'Email' | 'Mobile'>) {
  tellOldEmail(call, before.Email, Email);
  return {
    UnconfirmedEmail: isSame(before.Email, Email) ? before.UnconfirmedEmail : Email,
    ClaimedEmail: before.Email === Email ? before.ClaimedEmail : Email,
    ClaimedMobile: before.Mobile === Mobile ? before.ClaimedMobile : Mobile,
  };
}

/** The same where a newcomer is merged with them, and the newcomer's address stays. */
export function mergedUnconfirmedEmail(call: Call, kept: Readonly<Person>, gone: Readonly<Person>): string | undefined {
  const [{ Email, UnconfirmedEmail, NewcomersEmail }, other] = kept.Email ? [kept, gone] : [gone, kept];
  const isOthersToo = mayOpenAccount(other) && isSame(other.Email, Email);
  if (Email !== NewcomersEmail || isOthersToo) return UnconfirmedEmail;
  tellOldEmail(call, other.Email, Email);
  return Email;
}

export function mayOpenAccount({ Email, UnconfirmedEmail = '' }: Readonly<Person>): boolean {
  return Email !== '' && !isSame(Email, UnconfirmedEmail);
}

/** Whether the office has entered the person's address, or their user has confirmed it. */
export function isKnownEmail(store: Store, person: Readonly<Person>): boolean {
  const confirms = ({ Email, IsEmailConfirmed }: Readonly<User>) => IsEmailConfirmed && isSame(Email, person.Email);
  return person.Email !== person.ClaimedEmail || store.naming(users, 'MemberId', person.Id).some(confirms);
}

const isSame = (a: string, b: string): boolean => a.toLowerCase() === b.toLowerCase();

/** Whether the user has shown that they read the mail of this person. */
export function isAddressOf({ Email, IsEmailConfirmed }: Readonly<User>, person: Readonly<Person>): boolean {
  return IsEmailConfirmed && mayOpenAccount(person) && isSame(Email, person.Email);
}

/** Whoever reads the old address learns that it was replaced, but not by which. */
export function tellOldEmail(call: Call, before: string, after: string): void {
  if (!before || isSame(before, after)) return;
  const Text = call.say(texts.changed, { church: call.churchService.Name });
  sendMessage(call.store, 'mail', { To: before, Subject: call.say(texts.subject), Text });
}
