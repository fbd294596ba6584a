import { Constants } from '@app/core/constants/constants';
import { FamilyRole } from '@app/core/enums/enums';
import type { ResetPasswordDto, ValidateUserTokenDto } from '@app/public/password/reset-password.service';
import { churchServices } from '../admin/records';
import { InvalidForm, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, get, post, signedIn } from '../framework/method';
import { sendMessage } from '../framework/outbox';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { mayOpenAccount } from '../people/entered-email';
import { relativesOf } from '../people/family';
import { people, Person } from '../people/records';
import { dashboardUrl } from '../shell/menu';
import { isSelfRegistered } from './access-log';
import { NEW_PASSWORD_NEEDED } from './demanded-password';
import { isOwnPassword } from './own-password';
import { checkPassword } from './password-rules';
import { hashPassword } from './passwords';
import { LinkToken, linkTokens, User, users } from './records';
import { findLinkToken, linkToken, signOutEverywhere, spendLinkToken } from './sessions';
import { isMemberArea } from './user-settings';

const { loginUrl } = Constants.Actions.Account;

const outcome = (notificationType: string): string => `/Account/ShowNotification?notificationType=${notificationType}`;

const NOT_SAME: Text = { en: "The passwords aren't the same.", ar: 'كلمتا المرور غير متطابقتين.' };
export const WRONG_OLD: Text = { en: 'The old password is incorrect.', ar: 'كلمة المرور القديمة غير صحيحة.' };
const CHANGED: Text = { en: 'Your password was changed.', ar: 'تم تغيير كلمة المرور.' };
const BAD_LINK: Text = {
  en: 'This link is no longer good. Please ask for a new one.',
  ar: 'لم يعد هذا الرابط صالحًا. من فضلك اطلب رابطًا جديدًا.',
};
const CONFIRMED: Text = { en: 'Your email address is confirmed.', ar: 'تم تأكيد بريدك الإلكتروني.' };
const MAIL_SENT: Text = { en: 'We sent you an email with a link.', ar: 'أرسلنا إليك رسالة بها رابط.' };

const mails = {
  reset: {
    subject: { en: 'Choose a new password', ar: 'اختر كلمة مرور جديدة' },
    text: { en: 'Open this link to choose a new password.', ar: 'افتح هذا الرابط لاختيار كلمة مرور جديدة.' },
  },
  resetByAddress: {
    subject: { en: 'Choose a new password', ar: 'اختر كلمة مرور جديدة' },
    text: {
      en: 'Your username is {name}. Open this link to choose your password.',
      ar: 'اسم المستخدم الخاص بك هو {name}. افتح هذا الرابط لاختيار كلمة المرور.',
    },
  },
  changed: {
    subject: { en: 'Your password was changed', ar: 'تم تغيير كلمة المرور' },
    text: {
      en: "If it wasn't you, open this link. It signs everybody out of your account.",
      ar: 'إذا لم تكن أنت من غيّرها، افتح هذا الرابط. سيؤدي ذلك إلى تسجيل خروج الجميع من حسابك.',
    },
  },
  confirm: {
    subject: { en: 'Confirm your email address', ar: 'أكّد بريدك الإلكتروني' },
    text: { en: 'Open this link to confirm your email address.', ar: 'افتح هذا الرابط لتأكيد بريدك الإلكتروني.' },
  },
} satisfies Record<string, { subject: Text; text: Text }>;

const sentToken = is.record({ UserId: is.key, Token: is.text(1000) } satisfies is.FieldsOf<ValidateUserTokenDto>);

const sentPassword = is.record({
  NewPassword: is.password,
  ConfirmNewPassword: is.password,
  UserId: is.key,
  PasswordResetToken: is.text(1000),
} satisfies is.FieldsOf<ResetPasswordDto>);

export const passwordMethods: Controller = {
  ForgetPassword: post(anyone, requestLink),

  ValidateUserToken: post(anyone, (call) => {
    const { UserId, Token } = call.read(sentToken);
    const token = findLinkToken(call.store, Token, 'resetPassword');
    if (!token || token.UserId !== Number(UserId)) return badToken();
    return isComplexityRequired(call, token);
  }),

  ResetPassword: post(anyone, (call) => {
    const { NewPassword, ConfirmNewPassword, UserId, PasswordResetToken } = call.read(sentPassword);
    const token = findLinkToken(call.store, PasswordResetToken, 'resetPassword');
    if (!token || token.UserId !== Number(UserId)) return badToken();
    if (NewPassword !== ConfirmNewPassword) throw new InvalidForm([NOT_SAME]);
    checkPassword(NewPassword, isComplexityRequired(call, token));
    const user = spendLinkToken(call.store, PasswordResetToken, 'resetPassword')!;
    changePassword(call, { ...user, IsEmailConfirmed: user.IsEmailConfirmed || !!token.IsMailed }, NewPassword);
    return new Success(null, { redirect: outcome('PasswordChangedSuccessfully') });
  }),

  ChangePassword: post(signedIn, changeOwnPassword),

  /** The link of the message that tells of a changed password. */
  ReportHack: get(anyone, (call) => {
    const user = spendLinkToken(call.store, call.text('c'), 'reportHack');
    if (!user || user.Email !== call.text('e')) throw new Refusal(BAD_LINK, {}, outcome('ErrorOccured'));
    signOutEverywhere(call.store, user.Id);
    sendResetMail(call, user);
    return new Success(null, { redirect: outcome('ReportHack') });
  }),

  ResendEmailVerification: post(signedIn, (call) => {
    sendConfirmationMail(call, call.user);
    return new Success(null, { message: MAIL_SENT });
  }),

  ConfirmEmail: get(anyone, (call) => {
    const user = spendLinkToken(call.store, call.text('code'), 'confirmEmail');
    if (!user || user.Id !== call.number('userId')) throw new Refusal(BAD_LINK, {}, loginUrl);
    call.store.save(users, { ...user, IsEmailConfirmed: true });
    return new Success(null, {
      message: CONFIRMED,
      redirect: call.access ? dashboardUrl(isMemberArea(call.access.role)) : loginUrl,
    });
  }),
};

/** For an answer that tells whether a name, an address or a number is known: asking for many gets slow. */
export function waitForAnswerAboutPeople(call: Call, who = call.address): void {
  call.awaited('turn', () => call.surroundings.attempts.waitFor(`known ${who}`, true));
}

function requestLink(call: Call): Success {
  waitForAnswerAboutPeople(call);
  const name = call.read(is.record({ Username: is.text() })).Username.toLowerCase();
  const user = call.store.find(users, (one) => one.UserName.toLowerCase() === name && one.Email !== '');
  if (!user) return new Success(null, { redirect: outcome('ForgetPasswordUserNotFound') });
  // A family may share the address that is the user name of one of them. The others hardly know their own, except a National ID.
  const family = relativesOf(call, call.store.get(people, user.MemberId)!.FamilyId);
  const relatives = family.filter((one) => one.Id !== user.MemberId && !one.IsArchived);
  const others = relatives.flatMap(({ Id, SSN }) =>
    call.store.naming(users, 'MemberId', Id).filter(({ Email, UserName }) => Email.toLowerCase() === name && UserName !== SSN),
  );
  // Whoever types another name than an address knows whose it is. It may be a National ID, which no mailbox should keep.
  const mail = name.includes('@') ? 'resetByAddress' : 'reset';
  for (const one of [user, ...others])
    send(call, one, mail, passwordPath(call, one), isKnown(call, one) ? toldName(call, one) : one.UserName);
  return new Success(null, { redirect: outcome('ConfirmationMailSent') });
}

/** Strangers register with any words as a name, and anybody's address. Whom the office has invited, it has answered for. */
function isKnown({ store }: Call, { IsEmailConfirmed, Invitation, MemberId }: Readonly<User>): boolean {
  if (IsEmailConfirmed || !Invitation) return IsEmailConfirmed;
  return !isSelfRegistered(store, MemberId) || mayOpenAccount(store.get(people, MemberId)!);
}

function changeOwnPassword(call: Call): Success {
  const { OldPassword, NewPassword } = call.read(is.record({ OldPassword: is.password, NewPassword: is.password }));
  if (!isOwnPassword(call, OldPassword)) throw new InvalidForm([WRONG_OLD]);
  if (NewPassword.trim() === OldPassword.trim()) throw new InvalidForm([NEW_PASSWORD_NEEDED]);
  checkPassword(NewPassword, call.churchService.EnablePasswordComplexity);
  changePassword(call, call.user, NewPassword, call.identity.session?.Family);
  return new Success(true, { message: CHANGED });
}

/** Everybody who was signed in with the old password is signed out. */
export function changePassword(call: Call, user: Readonly<User>, password: string, exceptFamily?: string): void {
  call.store.save(users, { ...user, PasswordHash: hashPassword(call, password), IsChangingPasswordRequired: false });
  signOutEverywhere(call.store, user.Id, exceptFamily);
  call.store.removeWhere(linkTokens, (token) => token.UserId === user.Id && token.Purpose === 'resetPassword');
  tellOfNewPassword(call, user);
}

/** With a way to undo it. */
export function tellOfNewPassword(call: Call, user: Readonly<User>): void {
  if (!user.Email) return;
  send(
    call,
    user,
    'changed',
    `/Account/ReportHack?c=${linkToken(call.store, user.Id, 'reportHack', 7)}&e=${encodeURIComponent(user.Email)}`,
  );
}

export function sendConfirmationMail(call: Call, user: Readonly<User>): void {
  send(
    call,
    user,
    'confirm',
    `/Account/EmailVerification?userId=${user.Id}&code=${linkToken(call.store, user.Id, 'confirmEmail', 7)}`,
  );
}

/** The path of the page where the user chooses a password, good for some days. */
export function passwordPath(call: Call, user: Readonly<User>, days = 1, isMailed = true): string {
  return `/Account/ResetPassword?uid=${user.Id}&t=${linkToken(call.store, user.Id, 'resetPassword', days, isMailed)}`;
}

/**
 * A message tells the user name. A family may share the mailbox or the phone: there it also says whose name that is. With a child
 * often stands a parent's.
 */
export function toldName({ store }: Call, user: Readonly<User>, mobile?: string): string {
  const { Id, Name, FamilyRole: role } = store.get(people, user.MemberId)!;
  const email = user.Email.toLowerCase();
  const isHere = (one: Readonly<Person>) => (mobile ? one.Mobile === mobile : one.Email.toLowerCase() === email);
  const isShared = role === FamilyRole.Child || store.find(people, (one) => one.Id !== Id && isHere(one));
  return isShared ? `${user.UserName} (${Name.FirstName} ${Name.SecondName})` : user.UserName;
}

function sendResetMail(call: Call, user: Readonly<User>): void {
  send(call, user, 'reset', passwordPath(call, user));
}

function send(call: Call, user: Readonly<User>, mail: keyof typeof mails, path: string, name = ''): void {
  const { subject, text } = mails[mail];
  const Text = call.say(text, { name });
  sendMessage(call.store, 'mail', { To: user.Email, Subject: call.say(subject), Text, Link: call.origin + path });
}

function isComplexityRequired({ store }: Call, token: Readonly<LinkToken>): boolean {
  const user = store.get(users, token.UserId)!;
  return store.get(churchServices, user.ChurchServiceId)?.EnablePasswordComplexity ?? false;
}

function badToken(): Success {
  return new Success(null, { redirect: outcome('ResetPasswordInvalidUserToken') });
}
