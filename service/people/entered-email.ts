import { Constants } from '@app/core/constants/constants';
import type { User } from '../account/records';
import { Call } from '../framework/call';
import { sendMessage } from '../framework/outbox';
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

export function mayOpenAccount({ Email, UnconfirmedEmail }: Readonly<Person>): boolean {
  return Email !== '' && Email !== UnconfirmedEmail;
}

/** Whether the user has shown that they read the mail of this person. */
export function isAddressOf({ Email, IsEmailConfirmed }: Readonly<User>, person: Readonly<Person>): boolean {
  return IsEmailConfirmed && mayOpenAccount(person) && Email.toLowerCase() === person.Email.toLowerCase();
}

/** Whoever reads the old address learns that it was replaced, but not by which. */
export function tellOldEmail(call: Call, before: string, after: string): void {
  if (!before || before.toLowerCase() === after.toLowerCase()) return;
  const Text = call.say(texts.changed, { church: call.churchService.Name });
  sendMessage(call.store, 'mail', { To: before, Subject: call.say(texts.subject), Text });
}
