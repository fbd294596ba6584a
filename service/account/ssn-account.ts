import { Constants } from '@app/core/constants/constants';
import { InvitationType } from '@app/core/enums/enums';
import { joinAddress } from '@app/core/utilities/join-address';
import { churchAddress } from '../admin/site';
import { charge } from '../communication/text-credit';
import { sealPapers } from '../elections/records';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { sendMessage } from '../framework/outbox';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { mayOpenRecords, OPENS_RECORD } from '../people/member-fields';
import { existingPerson } from '../people/person-methods';
import { isStaff, memberRole } from './access';
import { mayChangeSignIn, placeOfMember, withdrawOffers } from './granting';
import { addUser } from './new-user';
import { tellOfNewPassword } from './password-reset';
import { checkPassword } from './password-rules';
import { hashPassword } from './passwords';
import { users } from './records';
import { signOutEverywhere } from './sessions';

const ssnAccount = is.record({
  MemberId: is.id,
  Password: is.password,
  SendCredentials: is.flag,
  InvitationType: is.oneOf(InvitationType, InvitationType.All),
});

const texts = {
  saved: { en: 'The account is ready.', ar: 'الحساب جاهز.' },
  noSsn: { en: 'This person has no National ID Number.', ar: 'لا يوجد رقم قومي لهذا الشخص.' },
  taken: { en: 'Somebody else signs in with this National ID Number.', ar: 'يستخدم شخص آخر هذا الرقم القومي لتسجيل الدخول.' },
  subject: { en: 'Your account at {church}', ar: 'حسابك في {church}' },
  text: {
    en: 'Your username is your National ID Number. Your church tells you the password.',
    ar: 'اسم المستخدم هو رقمك القومي. ستخبرك كنيستك بكلمة المرور.',
  },
} satisfies Record<string, Text>;

/** Lets a person into the member area with the national id as the user name. A message never carries the password. */
export function accountWithSsn(call: Call): Success {
  const { MemberId, Password, SendCredentials, InvitationType: channel } = call.read(ssnAccount);
  const { store, churchService: service } = call;
  const person = existingPerson(call, MemberId);
  if (!mayOpenRecords(call)) throw new Refusal(OPENS_RECORD);
  if (!person.SSN) throw new Refusal(texts.noSsn);
  checkPassword(Password, service.EnablePasswordComplexity);
  const stored = store.find(users, (user) => user.MemberId === person.Id);
  if (stored && (isStaff(store, stored.Id) || !mayChangeSignIn(call, stored))) throw new NotAllowed();
  const isTaken = store.find(users, (user) => user.Id !== stored?.Id && user.UserName.toLowerCase() === person.SSN.toLowerCase());
  if (isTaken) throw new Refusal(texts.taken);
  if (stored) {
    signOutEverywhere(store, stored.Id);
    withdrawOffers(call, stored.Id);
    sealPapers(store, stored.Id);
    tellOfNewPassword(call, stored);
  }
  const place = placeOfMember(call, person, service);
  const account = {
    UserName: person.SSN,
    IsEmailConfirmed: false,
    PasswordHash: hashPassword(call, Password),
    IsChangingPasswordRequired: service.IsFirstLoginRequiredToChangePassword,
  };
  if (stored) store.save(users, { ...stored, ...account });
  else addUser(store, { ...account, Email: person.Email, MemberId: person.Id }, place, memberRole(store, place));
  if (SendCredentials) {
    const To = (channel === InvitationType.Sms ? person.Mobile : person.Email) ?? '';
    const Subject = call.say(texts.subject, { church: place.Name });
    if (channel === InvitationType.Sms) charge(call, 1);
    sendMessage(store, channel === InvitationType.Sms ? 'text' : 'mail', {
      To,
      Subject,
      Text: call.say(texts.text),
      Link: joinAddress(churchAddress(call, place), Constants.Actions.Account.loginUrl),
    });
  }
  return new Success(true, { message: texts.saved });
}
