import type { BulkInviteUsersDto } from '@app/account/users/user-records';
import { Constants } from '@app/core/constants/constants';
import { SHORTEST_PHONE } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';
import { InvitationType, RoleType } from '@app/core/enums/enums';
import { joinAddress } from '@app/core/utilities/join-address';
import type { RateExperienceDto } from '@app/shell/app-rate/rate-experience.dto';
import { ChurchService, churchServices } from '../admin/records';
import { churchAddress } from '../admin/site';
import { charge } from '../communication/text-credit';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post, signedIn } from '../framework/method';
import { sendMessage } from '../framework/outbox';
import * as is from '../framework/schema';
import { kind, Store, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { ownInvitation } from '../member/templates';
import { mayOpenAccount } from '../people/entered-email';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { personChoice } from '../people/person-choice';
import { people, Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { searchTest } from '../people/search';
import { Access, accessTo, homeOf, isStaff, memberRole } from './access';
import { accessWithRight, grant, mayChangeSignIn, placeOfMember, withdrawOffers } from './granting';
import { addUser } from './new-user';
import { passwordPath, toldName } from './password-reset';
import { NO_PASSWORD } from './passwords';
import { Role, roleAssignments, roles, User, users } from './records';

const { Constructs, Permissions } = Constants.Security;
const { UserStatus } = Constants;

const MOST_CHOICES = 20;
export const DAYS_TO_ACCEPT = 14;

const texts = {
  invited: { en: 'People invited: {count}.', ar: 'عدد الأشخاص الذين تمت دعوتهم: {count}.' },
  someFailed: {
    en: 'People invited: {count}. Not reached, as the address or number is wrong: {failed}.',
    ar: 'عدد من تمت دعوتهم: {count}. عدد من تعذر الوصول إليهم لخطأ في العنوان أو الرقم: {failed}.',
  },
  nobodyInvited: {
    en: 'Nobody was invited: everyone chosen has an account already or cannot be reached.',
    ar: 'لم تتم دعوة أحد: كل من اخترتهم لديهم حساب بالفعل أو لا يمكن الوصول إليهم.',
  },
  noInvitation: { en: 'This invitation was not found.', ar: 'لم يتم العثور على هذه الدعوة.' },
  notConfirmed: { en: 'Please confirm your email address first.', ar: 'من فضلك أكّد بريدك الإلكتروني أولًا.' },
  mailSubject: { en: 'You are invited to {church}', ar: 'دعوة إلى {church}' },
  mailText: {
    en: 'Your username is {name}. Open this link to choose your password.',
    ar: 'اسم المستخدم الخاص بك هو {name}. افتح هذا الرابط لاختيار كلمة المرور.',
  },
} satisfies Record<string, Text>;

const channel = is.oneOf(InvitationType, InvitationType.Email);

const inviteeSearch = is.record({ SearchText: is.text(), ExcludeMembers: is.ids, InvitationType: channel });

const bulkInvitation = is.record({
  InvitedMembersIds: is.ids,
  SecurityRoleId: is.id,
  ServiceId: is.id,
  IsMemberAccessRole: is.flag,
  InvitationType: channel,
  Groups: is.ids,
} satisfies is.FieldsOf<BulkInviteUsersDto>);

type BulkInvitation = is.Output<typeof bulkInvitation>;

const sentRating = is.record({
  Rate: is.integer(0, 10),
  Comment: is.longText,
  IsClickedOnReview: is.flag,
  IsReviewClosed: is.flag,
} satisfies is.FieldsOf<RateExperienceDto>);

interface Rating extends Stored {
  UserId: number;
  Rate: number;
  Comment: string;
  IsClickedOnReview: boolean;
  IsReviewClosed: boolean;
}

const ratings = kind<Rating>('rating');

export const userMethods: Controller = {
  GetUsers: get(may(Constructs.Account, Permissions.Read), (call) =>
    usersOf(call, call.churchService, call.text('searchText')).map(({ user, person }) => ({
      ...personChoice(call, person),
      Key: user.Id,
    })),
  ),

  GetCurrentMinistryMembersHaveAccounts: get(signedIn, (call) => peopleWithAccount(call, call.access)),

  /** For the admins of an election: ordinary members would see nothing of it. */
  GetChurchServiceMembersHaveAccounts: get(signedIn, (call) => {
    const service = call.store.get(churchServices, call.number('churchServiceId'));
    return peopleWithAccount(call, service && accessTo(call.store, call.user, service, call.access!.isMemberView), true);
  }),

  GetMembersAllowedForUserInvitation: post(may(Constructs.Account, Permissions.Add), (call) => {
    const { SearchText, ExcludeMembers, InvitationType: channel } = call.read(inviteeSearch);
    const isFound = searchTest(SearchText, call.churchService, readableFields(call));
    return invitablePeople(call, channel)
      .filter((person) => isFound(person) && !ExcludeMembers.includes(person.Id))
      .slice(0, MOST_CHOICES)
      .map((person) => invitee(call, person, channel));
  }),

  BulkInviteUsers: post(may(Constructs.Account, Permissions.Add), (call) => {
    const request = call.read(bulkInvitation);
    const access = accessWithRight(call, request.ServiceId, Permissions.Add);
    if (request.InvitationType === InvitationType.Sms && !call.may(Constructs.Members, Permissions.SMS)) throw new NotAllowed();
    const service = access.churchService;
    const { role, groupIds } = request.IsMemberAccessRole
      ? { role: memberRole(call.store, service), groupIds: [] }
      : grant(call, access, request.SecurityRoleId, request.Groups);
    const chosen = new Set(request.InvitedMembersIds);
    const invited = invitablePeople(call, request.InvitationType).filter(
      (person) => chosen.has(person.Id) && person.AccountId === role.AccountId,
    );
    for (const person of invited) {
      const place = request.IsMemberAccessRole ? placeOfMember(call, person, service) : service;
      invite(call, person, place, role, { ...request, Groups: groupIds });
    }
    if (invited.length === 0) throw new Refusal(texts.nobodyInvited);
    const failed = call.store
      .all(users)
      .filter((user) => user.Invitation?.HasFailed && invited.some(({ Id }) => Id === user.MemberId)).length;
    if (failed)
      return new Success(invited.length - failed, {
        message: texts.someFailed,
        values: { count: invited.length - failed, failed },
      });
    return new Success(invited.length, { message: texts.invited, values: { count: invited.length } });
  }),

  GetCurrentUserPendingInvitation: get(signedIn, (call) => {
    const pending = pendingInvitation(call);
    const service = pending && call.store.get(churchServices, pending.ChurchServiceId);
    return (
      service && { InviterName: pending.InvitedBy, InvitedChurchServiceName: service.Name, InvitedChurchServiceId: service.Id }
    );
  }),

  AcceptRejectInvitation: post(signedIn, (call) => {
    const { ChurchServiceId, Status } = call.read(is.record({ ChurchServiceId: is.id, Status: is.integer() }));
    const pending = pendingInvitation(call, ChurchServiceId);
    if (!pending) throw new Refusal(texts.noInvitation);
    // It is for whoever reads the mail at the address, and anybody can claim an address.
    if (!call.user.IsEmailConfirmed) throw new Refusal(texts.notConfirmed);
    const isAccepted = Status === UserStatus.Active;
    call.store.save(roleAssignments, { ...pending, Status: isAccepted ? UserStatus.Active : UserStatus.RejectInvitation });
    return true;
  }),

  CreateRateExperience: post(signedIn, (call) => {
    call.store.add(ratings, { UserId: call.user.Id, ...call.read(sentRating) });
    return true;
  }),
};

/** The users who hold a role in the church service itself, by the name of their person. */
function usersOf(call: Call, service: Readonly<ChurchService>, text: string) {
  const { store } = call;
  const [isFound, isNamed] = [readableFields(call), () => false].map((isReadable) => searchTest(text, service, isReadable));
  return (
    store
      .all(roleAssignments)
      .filter((one) => one.ChurchServiceId === service.Id && one.Status === UserStatus.Active)
      .map((one) => ({ user: store.get(users, one.UserId)!, role: store.get(roles, one.RoleId)! }))
      .map(({ user, role }) => ({ user, role, person: store.get(people, user.MemberId)! }))
      // A number that can be searched for can be spelt out.
      .filter(({ person }) => person && (call.findPerson(person.Id) ? isFound : isNamed)(person))
  );
}

/** Staff choose among them who looks after something; no screen of a member does. */
function peopleWithAccount(call: Call, access: Access | undefined, isStaffOnly = false): KeyValue<number, string>[] {
  if (!access || access.role.RoleType === RoleType.MemberAccessRole) return [];
  return usersOf(call, access.churchService, call.text('searchText'))
    .filter(({ role }) => !isStaffOnly || role.RoleType !== RoleType.MemberAccessRole)
    .slice(0, MOST_CHOICES)
    .map(({ person }) => personChoice(call, person, access.churchService));
}

/**
 * People without an account who can be reached in the way chosen. Whoever may not read addresses can't tell where a link
 * goes, so it only goes to one that somebody else has answered for.
 */
export function invitablePeople(call: Call, channel: InvitationType | undefined): Readonly<Person>[] {
  const { store, access } = call;
  const withAccount = new Set(store.all(users).map((user) => user.MemberId));
  const mayBeAnybodys = channel === InvitationType.Email && !readableFields(call)('Email');
  return currentPeople(store, access!).filter((person) => {
    if (withAccount.has(person.Id)) return false;
    if (channel === InvitationType.Sms) return !!person.Mobile;
    return mayBeAnybodys ? mayOpenAccount(person) : !!person.Email;
  });
}

/** Named with what the link goes to: a group leader may have written it, and whoever reads it there gets the account. */
export function invitee(call: Call, person: Readonly<Person>, channel: InvitationType | undefined) {
  const isByText = channel === InvitationType.Sms;
  const name = fullName(person.Name, call.churchService);
  const isShown = readableFields(call)(isByText ? 'Mobile' : 'Email');
  return { MemberId: person.Id, FullName: isShown ? `${name} (${isByText ? person.Mobile : person.Email})` : name };
}

/** Gives the person an account and sends a link to choose the password. */
export function invite(
  call: Call,
  person: Readonly<Person>,
  service: Readonly<ChurchService>,
  role: Readonly<Role>,
  request: Partial<BulkInvitation>,
): void {
  const known = {
    UserName: freeUserName(call.store, person),
    Email: person.Email,
    PasswordHash: NO_PASSWORD,
    MemberId: person.Id,
  };
  const user = addUser(call.store, known, service, role, request.Groups);
  sendSignInLink(call, user, service, request.InvitationType === InvitationType.Sms ? (person.Mobile ?? '') : undefined);
}

/** The office has corrected the address of somebody who was invited and hasn't come yet: the link goes there, the old one ends. */
export function inviteAgain(call: Call, person: Readonly<Person>): void {
  const { store } = call;
  const [user] = store.naming(users, 'MemberId', person.Id);
  const isInvited = user?.PasswordHash === NO_PASSWORD && user.Invitation?.Type === InvitationType.Email;
  if (!isInvited || user.LastAccessDate || !call.may(Constructs.Account, Permissions.Add) || !mayChangeSignIn(call, user)) return;
  withdrawOffers(call, user.Id);
  const UserName = user.UserName === user.Email ? freeUserName(store, person) : user.UserName;
  sendSignInLink(call, { ...user, UserName, Email: person.Email }, homeOf(store, user) ?? call.churchService);
}

/** Tells the user their name and lets them choose a password: by a text to `mobile`, or else by mail. */
export function sendSignInLink(call: Call, user: Readonly<User>, service: Readonly<ChurchService>, mobile?: string): void {
  const isByText = mobile !== undefined;
  const HasFailed = isByText ? mobile.replace(/\D/g, '').length < SHORTEST_PHONE : !Constants.Regex.emailRegex.test(user.Email);
  call.store.save(users, { ...user, Invitation: { Type: isByText ? InvitationType.Sms : InvitationType.Email, HasFailed } });
  if (HasFailed) return;
  if (isByText) charge(call, 1);
  const Link = joinAddress(churchAddress(call, service), passwordPath(call, user, DAYS_TO_ACCEPT, !isByText));
  // Strangers register with any words as a name, and anybody's address.
  const isKnown = call.may(Constructs.Account, Permissions.Add) || mayOpenAccount(call.store.get(people, user.MemberId)!);
  const userName = isKnown ? toldName(call, user, mobile) : user.UserName;
  sendMessage(call.store, isByText ? 'text' : 'mail', {
    To: mobile ?? user.Email,
    Subject: call.say(texts.mailSubject, { church: service.Name }),
    Text: call.say(texts.mailText, { name: userName }),
    Link,
    ...(!isStaff(call.store, user.Id) && ownInvitation(call, service, userName, Link, isByText)),
  });
}

/** Members of one family may share an e-mail address, but not a user name. */
function freeUserName(store: Store, person: Readonly<Person>): string {
  const taken = new Set(store.all(users).map((user) => user.UserName.toLowerCase()));
  return person.Email && !taken.has(person.Email.toLowerCase()) ? person.Email : `user${person.Id}`;
}

function pendingInvitation({ store, user }: Call, serviceId?: number) {
  return store.find(
    roleAssignments,
    (one) =>
      one.UserId === user.Id &&
      one.Status === UserStatus.PendingAcceptance &&
      (serviceId === undefined || one.ChurchServiceId === serviceId),
  );
}
