/*
 * Serves the form with which a church looks up, creates, invites and edits users. What arrives is
 * read through one schema, checked against the caller's rights and then written to the store.
 * Creating and editing both end in saved, which sends a link if asked and carries a changed
 * address over to the person's record. An invitation from elsewhere only adds a pending role to an
 * account that exists already. Users are looked up by address or user name without regard to case,
 * and the two needn't be the same for one account.
 */
import type { EditUserVm, NewUserEmailVm, UserDto } from '@app/account/users/user-records';
import { Constants } from '@app/core/constants/constants';
import { joinAddress } from '@app/core/utilities/join-address';
import { placesOf } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { churchAddress } from '../admin/site';
import { sealPapers } from '../elections/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post } from '../framework/method';
import { sendMessage } from '../framework/outbox';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { mayOpenAccount, tellOldEmail } from '../people/entered-email';
import { changePeople } from '../people/list-changes';
import { mayOpenRecords, readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { emptyPerson } from '../people/new-person';
import { people, Person } from '../people/records';
import { recordChanges } from '../people/revisions';
import { accessTo } from './access';
import { accessWithRight, assignmentsOf, grant, mayAddRoleIn, mayChangeSignIn, seenUser, withdrawOffers } from './granting';
import { addUser } from './new-user';
import { isOwnPassword } from './own-password';
import { passwordPath, tellOfNewPassword, WRONG_OLD } from './password-reset';
import { checkPassword } from './password-rules';
import { hashPassword, NO_PASSWORD } from './passwords';
import { roleAssignments, User, users } from './records';
import { signOutEverywhere } from './sessions';
import { DAYS_TO_ACCEPT, invitablePeople, sendSignInLink } from './user-management';
import { changeRole, sentGroups } from './user-roles';

const { Constructs, Permissions } = Constants.Security;
const { Regex, UserStatus } = Constants;

/**
 * Holds for names that aren't e-mail addresses: 'sam12' has five characters and is refused, while
 * 'sam123' is long enough.
 */
const SHORTEST_NAME = 6;

const texts = {
  saved: { en: 'The user was saved.', ar: 'تم حفظ المستخدم.' },
  invited: { en: 'The invitation was sent.', ar: 'تم إرسال الدعوة.' },
  badEmail: { en: 'Invalid e-mail address.', ar: 'البريد الإلكتروني غير صحيح.' },
  badName: { en: 'Please enter a valid username.', ar: 'من فضلك أدخل اسم مستخدم صحيحًا.' },
  nameTaken: { en: 'This username is taken.', ar: 'اسم المستخدم هذا مستخدم بالفعل.' },
  emailTaken: { en: 'The email already exists', ar: 'البريد الإلكتروني موجود بالفعل' },
  hasAccount: { en: 'This person has an account already.', ar: 'لدى هذا الشخص حساب بالفعل.' },
  noNames: { en: 'Please enter the first and the last name.', ar: 'من فضلك أدخل الاسم الأول واسم العائلة.' },
  cannotInvite: { en: "This user can't be invited to this ministry.", ar: 'لا يمكن دعوة هذا المستخدم إلى هذه الخدمة.' },
  notYours: {
    en: "You can't change how this user signs in: they hold a role that you don't manage.",
    ar: 'لا يمكنك تغيير بيانات دخول هذا المستخدم: لديه دور لا تديره.',
  },
  inviteInstead: {
    en: "You can't choose how this person signs in. Send a link to the address that the church has of them instead.",
    ar: 'لا يمكنك تحديد بيانات دخول هذا الشخص. أرسل بدلًا من ذلك رابطًا إلى العنوان المسجل له لدى الكنيسة.',
  },
  askOld: {
    en: 'Please enter your old password, too, to change how you sign in.',
    ar: 'من فضلك أدخل كلمة المرور القديمة أيضًا لتغيير بيانات دخولك.',
  },
  mailSubject: { en: 'You are invited to {church}', ar: 'دعوة إلى {church}' },
  mailText: { en: 'Sign in as usual to accept or decline the invitation.', ar: 'سجّل الدخول كالمعتاد لقبول الدعوة أو رفضها.' },
  mailTextWithLink: {
    en: 'Your username is {name}. Open this link to choose your password, then sign in to accept or decline the invitation.',
    ar: 'اسم المستخدم الخاص بك هو {name}. افتح هذا الرابط لاختيار كلمة المرور، ثم سجّل الدخول لقبول الدعوة أو رفضها.',
  },
} satisfies Record<string, Text>;

const sentUser = is.record({
  UserId: is.id,
  MemberId: is.id,
  Email: is.text(),
  UserName: is.text(),
  FirstName: is.text(100),
  SecondName: is.text(100),
  Mobile: is.text(30),
  Password: is.password,
  OldPassword: is.password,
  GeneratePasswordFlag: is.flag,
  SendAccountInformationFlag: is.flag,
  SecurityRoleId: is.id,
  ServiceId: is.id,
  Groups: sentGroups,
} satisfies is.FieldsOf<UserDto, 'RefreshToken'>);

type SentUser = is.Output<typeof sentUser>;

const mayAdd = may(Constructs.Account, Permissions.Add);
const mayEdit = may(Constructs.Account, Permissions.Edit);

export const userAccountMethods: Controller = {
  NewUserSearch: get(mayAdd, search),
  CreateUser: post(mayAdd, create),
  SendNewUserInvitation: post(mayAdd, inviteFromElsewhere),
  EditUser: get(mayEdit, userToEdit),
  UpdateUser: post(mayEdit, update),
};

const isSame = (a: string, b: string): boolean => a.toLowerCase() === b.toLowerCase();
const chosenGroups = (sent: SentUser): number[] => sent.Groups.map((group) => group.Key);

/** A family may share an address, so the one who signs in with it comes first. */
function userByEmail(store: Store, email: string): Readonly<User> | undefined {
  // Accounts may lack an address, and an empty search would otherwise match the first of them.
  if (!email) return undefined;
  const signsInWithIt = (one: Readonly<User>) => isSame(one.UserName, email);
  const reached = store.all(users).filter((one) => isSame(one.Email, email));
  // Tries three in turn: the user who has the address and signs in with it, the first who has it,
  // and last whoever merely uses it as a user name. That last kind counts as found, but
  // isInvitable turns them down.
  return reached.find(signsInWithIt) ?? reached[0] ?? store.find(users, signsInWithIt);
}

function personByEmail(call: Call, email: string): Readonly<Person> | undefined {
  return invitablePeople(call, undefined).find((person) => isSame(person.Email, email));
}

function isHere(store: Store, user: Readonly<User>, service: Readonly<ChurchService>): boolean {
  // A declined invitation doesn't count, so the user can be invited again, while a pending one
  // does. The other test covers users whose access reaches this service without such an
  // assignment.
  const isInvited = assignmentsOf(store, user.Id).some(
    (one) => one.ChurchServiceId === service.Id && one.Status !== UserStatus.RejectInvitation,
  );
  return isInvited || accessTo(store, user, service, false) !== undefined;
}

/** An invitation names an address. Anybody may take an address for a user name, which doesn't make it theirs. */
function isInvitable(call: Call, user: Readonly<User>, email: string, service: Readonly<ChurchService>): boolean {
  const person = call.store.get(people, user.MemberId);
  // Several users can have the same address, and only the one whom userByEmail prefers may be
  // invited by it. This also rules out an account found by its user name alone.
  const isMeant = isSame(user.Email, email) && userByEmail(call.store, email)?.Id === user.Id;
  return isMeant && !person?.IsDeleted && !isHere(call.store, user, service) && mayAddRoleIn(call, user, service);
}

function search(call: Call): NewUserEmailVm | null {
  const { store, churchService } = call;
  const memberId = call.number('memberId');
  const person = memberId ? call.person(memberId) : personByEmail(call, call.text('email'));
  const user = memberId ? store.find(users, (one) => one.MemberId === memberId) : userByEmail(store, call.text('email'));
  const blank = {
    IsUserExistOnCurrentService: false,
    IsUserExistOnOtherService: false,
    IsAllowedToSendInvitation: false,
    Email: '',
    UserName: '',
    FirstName: '',
    SecondName: '',
    Mobile: '',
  };
  if (user) {
    const isUserHere = isHere(store, user, churchService);
    // Repeats the address that was searched for, so a caller who found the account by its user
    // name doesn't learn a different address stored with it.
    const Email = memberId ? user.Email : call.text('email');
    return {
      ...blank,
      Email,
      IsUserExistOnCurrentService: isUserHere,
      IsUserExistOnOtherService: !isUserHere,
      IsAllowedToSendInvitation: isInvitable(call, user, Email, churchService),
    };
  }
  if (!person) return null;
  // Looking up a person by number could turn up an address that the caller may not read, so it is
  // blanked. In a search by address they typed it themselves.
  const Email = memberId && !readableFields(call)('Email') ? '' : person.Email;
  return { ...blank, ...namesOf(call, person), Email, UserName: userByEmail(store, Email) ? '' : Email };
}

function namesOf(call: Call, { Name, Mobile }: Readonly<Person>) {
  return { FirstName: Name.FirstName, SecondName: Name.SecondName, Mobile: (readableFields(call)('Mobile') && Mobile) || '' };
}

function create(call: Call): Success {
  const { store } = call;
  const sent = call.read(sentUser);
  const access = accessWithRight(call, sent.ServiceId, Permissions.Add);
  const service = access.churchService;
  const { role, groupIds } = grant(call, access, sent.SecurityRoleId, chosenGroups(sent));
  checkSignInNames(store, sent);
  // A person is named by MemberId or recognised by the address, and then gets the account instead
  // of a second record. Only such a known person has to pass checkMayOpen, as a newly added one
  // has nothing on record yet.
  const known = sent.MemberId ? call.person(sent.MemberId) : personByEmail(call, sent.Email);
  if (known) checkMayOpen(call, sent, mayOpenAccount(known) && isSame(known.Email, sent.Email));
  const person = known ?? addPerson(call, sent, service);
  if (store.find(users, (one) => one.MemberId === person.Id)) throw new Refusal(texts.hasAccount);
  if (person.AccountId !== role.AccountId) throw new Refusal(texts.cannotInvite);
  const account = { UserName: sent.UserName, Email: sent.Email, MemberId: person.Id, ...passwordOf(call, sent, service) };
  const user = addUser(store, account, service, role, groupIds);
  return saved(call, user, sent, service);
}

/** Whoever chooses the password or the address can sign in as the person. Others only have a link sent to the address known. */
function checkMayOpen(call: Call, { GeneratePasswordFlag }: SentUser, isKnownAddress: boolean): void {
  // Passes in two cases: the caller may open the records anyway, or a generated password sends a
  // link to the known address. For other callers a typed password is refused even with the known
  // address, and so is a link to a new one.
  if (!(GeneratePasswordFlag && isKnownAddress) && !mayOpenRecords(call)) throw new Refusal(texts.inviteInstead);
}

function addPerson(call: Call, sent: SentUser, service: Readonly<ChurchService>): Person {
  if (!sent.FirstName || !sent.SecondName) throw new Refusal(texts.noNames);
  const empty = emptyPerson(call.store, service);
  // The person joins each of these places as well as those that emptyPerson gives, without
  // duplicates, and the last becomes the home church. With places [7, 3] and [3] given before,
  // they belong to [3, 7] and their home is 3. If there are no places, the service itself is the
  // home.
  const places = placesOf(call.store, service).map((place) => place.Id);
  const person = call.store.add(people, {
    ...empty,
    ChurchServiceIds: [...new Set([...empty.ChurchServiceIds, ...places])],
    HomeChurchId: places.at(-1) ?? service.Id,
    Name: { ...empty.Name, FirstName: sent.FirstName, SecondName: sent.SecondName },
    Email: sent.Email,
    Mobile: sent.Mobile || null,
    CreatedById: call.user.MemberId,
    LastModifiedById: call.user.MemberId,
  });
  recordChanges(call, 'create', undefined, person);
  return person;
}

function checkSignInNames(store: Store, { Email, UserName, MemberId }: SentUser, stored?: Readonly<User>): void {
  // On an edit the user's own record is left out, or their unchanged name would count as taken. On
  // creation stored is undefined, so nobody is left out.
  const others = store.all(users).filter((one) => one.Id !== stored?.Id);
  const mayLackEmail = stored?.Email === '';
  if (!(mayLackEmail && !Email) && !Regex.emailRegex.test(Email)) throw new Refusal(texts.badEmail);
  // A name that stays as it is passes even if it breaks the rules for new ones.
  const isWellFormed =
    UserName === stored?.UserName ||
    Regex.emailRegex.test(UserName) ||
    (UserName.length >= SHORTEST_NAME && Regex.userNameRegex.test(UserName));
  if (!isWellFormed) throw new Refusal(texts.badName);
  // An account that is made for a known person may share the family's address.
  const mustBeFree = stored ? Email !== '' && !isSame(Email, stored.Email) : !MemberId;
  // A new person's address, or one that an edit moves to, must be nobody else's address or user
  // name. A change of case alone isn't a move, so it skips this check.
  if (mustBeFree && others.some((one) => isSame(one.Email, Email) || isSame(one.UserName, Email)))
    throw new Refusal(texts.emailTaken);
  if (others.some((one) => isSame(one.UserName, UserName))) throw new Refusal(texts.nameTaken);
}

/** A generated password is never told to anybody: its user gets a link and chooses one. */
function passwordOf(call: Call, sent: SentUser, service: Readonly<ChurchService>) {
  if (sent.GeneratePasswordFlag) return { PasswordHash: NO_PASSWORD, IsChangingPasswordRequired: false };
  checkPassword(sent.Password, service.EnablePasswordComplexity);
  // Whoever typed this password knows it, so the service can demand a new one at the first
  // sign-in. update switches that off again for users who set their own.
  return {
    PasswordHash: hashPassword(call, sent.Password),
    IsChangingPasswordRequired: service.IsFirstLoginRequiredToChangePassword,
  };
}

function saved(call: Call, user: Readonly<User>, sent: SentUser, service: Readonly<ChurchService>, emailBefore = ''): Success {
  if (sent.GeneratePasswordFlag || sent.SendAccountInformationFlag) sendSignInLink(call, user, service);
  const person = call.findPerson(user.MemberId);
  // Copies the address only if this save changed it. Where account and person differed before,
  // saving another field leaves both alone. create passes no earlier address, so that of a new
  // account is copied.
  if (person && user.Email !== emailBefore && person.Email !== user.Email) {
    changePeople(call, [person], 'update', () => ({ Email: user.Email }), texts.saved);
  }
  return new Success(user.Id, { message: texts.saved });
}

function inviteFromElsewhere(call: Call): Success {
  const { store } = call;
  const sent = call.read(sentUser);
  const access = accessWithRight(call, sent.ServiceId, Permissions.Add);
  const service = access.churchService;
  const { role, groupIds } = grant(call, access, sent.SecurityRoleId, chosenGroups(sent));
  const user = userByEmail(store, sent.Email);
  if (!user || !isInvitable(call, user, sent.Email, service)) throw new Refusal(texts.cannotInvite);
  // isInvitable has passed, so all that can be removed here is a declined invitation. Run before
  // that check, this line could drop a role that the user holds.
  store.removeWhere(roleAssignments, (one) => one.UserId === user.Id && one.ChurchServiceId === service.Id);
  const inviter = store.get(people, call.user.MemberId);
  store.add(roleAssignments, {
    UserId: user.Id,
    ChurchServiceId: service.Id,
    RoleId: role.Id,
    GroupIds: groupIds,
    Status: UserStatus.PendingAcceptance,
    InvitedBy: inviter ? fullName(inviter.Name, service) : call.user.UserName,
  });
  // Whoever made the account may only have claimed the address. Choosing a password by this link proves it and locks them out.
  const path = user.IsEmailConfirmed ? Constants.Actions.Account.loginUrl : passwordPath(call, user, DAYS_TO_ACCEPT);
  sendMessage(store, 'mail', {
    To: user.Email,
    Subject: call.say(texts.mailSubject, { church: service.Name }),
    Text: call.say(user.IsEmailConfirmed ? texts.mailText : texts.mailTextWithLink, { name: user.UserName }),
    Link: joinAddress(churchAddress(call, service), path),
  });
  return new Success(true, { message: texts.invited });
}

/** The user, with the role in this church service or else the first that the caller sees. */
function editedUser(call: Call, id: number) {
  const { user, held } = seenUser(call, id);
  const person = call.store.get(people, user.MemberId)!;
  // A pending offer alone doesn't make a user known. A church that has invited somebody from
  // another account can't open or save this form for them until they accept.
  const isKnown = person.AccountId === call.accountId || held.some((one) => one.Status === UserStatus.Active);
  if (!isKnown) throw new Refusal(texts.notYours);
  return { user, person, assignment: held.find((one) => one.ChurchServiceId === call.churchService.Id) ?? held[0] };
}

function userToEdit(call: Call): EditUserVm {
  const { user, person, assignment } = editedUser(call, call.id);
  // The password goes out empty and both flags are off, which update reads as no change to the
  // sign-in, so the form can come back untouched.
  return {
    UserDto: {
      ...namesOf(call, person),
      UserId: user.Id,
      MemberId: person.Id,
      Email: user.Email,
      UserName: user.UserName,
      Password: '',
      GeneratePasswordFlag: false,
      SendAccountInformationFlag: false,
      RefreshToken: '',
      SecurityRoleId: assignment.RoleId,
      ServiceId: assignment.ChurchServiceId,
      Groups: assignment.GroupIds.map((Key) => ({ Key, Value: '' })),
    },
    IsEmailRequired: user.Email !== '',
    IsPendingApproval: person.IsPendingApproval,
  };
}

/** An open screen isn't enough to take its user's account for good. */
function checkOldPassword(call: Call, { OldPassword }: SentUser): void {
  if (!OldPassword) throw new Refusal(texts.askOld);
  if (!isOwnPassword(call, OldPassword)) throw new Refusal(WRONG_OLD);
}

function update(call: Call): Success {
  const { store } = call;
  const sent = call.read(sentUser);
  const { user, assignment } = editedUser(call, sent.UserId);
  const service = store.get(churchServices, assignment.ChurchServiceId)!;
  const isOwn = user.Id === call.user.Id;
  const hasNewPassword = sent.GeneratePasswordFlag || sent.Password !== '';
  // Compares exactly, while changesHands ignores case. Turning Sam@ into sam@ on one's own account
  // therefore asks for the old password, but the address keeps its confirmation.
  const changesSignIn = hasNewPassword || sent.Email !== user.Email || sent.UserName !== user.UserName;
  const managesAll = isOwn || mayChangeSignIn(call, user);
  if ((changesSignIn || sent.SendAccountInformationFlag) && !managesAll) throw new Refusal(texts.notYours);
  if (changesSignIn) checkSignInNames(store, sent, user);
  if (sent.GeneratePasswordFlag && !sent.Email) throw new Refusal(texts.badEmail);
  if (isOwn && changesSignIn) checkOldPassword(call, sent);

  // The account may pass to another person when its address moves or when somebody else sets the
  // password. Setting one's own password doesn't count.
  const changesHands = !isSame(sent.Email, user.Email) || (hasNewPassword && !isOwn);
  if (changesHands && !isOwn) checkMayOpen(call, sent, isSame(sent.Email, user.Email));

  // Joins the ids to compare them: [3, 5] gives '3,5', so the same groups in another order count
  // as a change and go through changeRole.
  const keepsRole = sent.SecurityRoleId === assignment.RoleId && String(chosenGroups(sent)) === String(assignment.GroupIds);
  if (!keepsRole) changeRole(call, assignment, sent.SecurityRoleId, chosenGroups(sent));

  // The order matters: passwordOf may demand a change at the next sign-in, and the entry after it
  // takes that back for one's own password. A false condition spreads nothing, so the stored
  // values stay.
  const changed: User = {
    ...user,
    UserName: sent.UserName,
    Email: sent.Email,
    IsEmailConfirmed: user.IsEmailConfirmed && !changesHands,
    ...(hasNewPassword && passwordOf(call, sent, service)),
    ...(isOwn && hasNewPassword && { IsChangingPasswordRequired: false }),
  };
  store.save(users, changed);
  // Open offers were meant for whoever held the account until now, so accepting one afterwards
  // fails.
  if (hasNewPassword || changesHands) withdrawOffers(call, user.Id);
  // Users who set their own password keep the session family that they are in. When somebody else
  // sets it, no family is spared.
  if (hasNewPassword) signOutEverywhere(store, user.Id, isOwn ? call.identity.session?.Family : undefined);
  if (changesHands) sealPapers(store, user.Id);
  // If the address moves too, this notice is left out, and the old address hears of the move from
  // tellOldEmail.
  if (hasNewPassword && isSame(sent.Email, user.Email)) tellOfNewPassword(call, user);
  tellOldEmail(call, user.Email, sent.Email);
  return saved(call, changed, sent, service, user.Email);
}
