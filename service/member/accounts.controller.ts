import { Constants } from '@app/core/constants/constants';
import { SHORTEST_PHONE } from '@app/core/constants/limits';
import { FamilyRole, Gender, InvitationType, ServiceType } from '@app/core/enums/enums';
import type { RegisterMemberDto } from '@app/people/records/member-account.service';
import { RegistrationStatus } from '@app/people/records/registration-records';
import { isStaff, memberRole } from '../account/access';
import { logAccess, UserAccessLogType } from '../account/access-log';
import { addUser } from '../account/new-user';
import { isOwnPassword } from '../account/own-password';
import { waitForAnswerAboutPeople } from '../account/password-reset';
import { hashPassword, NO_PASSWORD } from '../account/passwords';
import { users } from '../account/records';
import { isTaken } from '../account/registration';
import { invite, sendSignInLink } from '../account/user-management';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { InvalidForm, NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, get, post, postLarge, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { erasePerson } from '../people/deleted-people';
import { mayOpenAccount } from '../people/entered-email';
import { relativesOf } from '../people/family';
import { placesJoined } from '../people/new-person';
import { people, Person } from '../people/records';
import { createPerson, isSsnInUse } from '../people/save-person';
import { isCurrent } from '../people/scope';
import { sentRelative } from '../people/sent-person';
import { accessSettingsOf, churchInfoOf, ssnLoginOf } from './church-info';
import { tellOfRegistration } from './registration-notice';
import { hasAccount } from './requests';
import { thanksFor } from './templates';

const newMember = is.record({
  LoginUserEmail: is.text(),
  ChurchId: is.id,
  FirstName: is.text(100),
  SecondName: is.text(100),
  Mobile: is.orNull(is.text(50)),
  Gender: is.oneOf(Gender, Gender.Unknown),
} satisfies is.FieldsOf<RegisterMemberDto>);

/** The one who registers stands first. */
const familyRegistration = is.record({ RegistrationChurchId: is.id, FamilyMembers: is.list(sentRelative, 100) });

const leaving = is.record({ Password: is.password, Comment: is.longText, Reason: is.list(is.integer(), 100) });

/** Why a member gave up the account. */
interface Farewell extends Stored {
  AccountId: number;
  Comment: string;
  Reason: number[];
}

const EMAIL = Constants.Regex.emailRegex;

const farewells = kind<Farewell>('farewell');

const texts = {
  notOpen: { en: 'Registration is not open at the moment.', ar: 'التسجيل غير متاح حاليًا.' },
  badEmail: { en: 'Invalid e-mail address.', ar: 'البريد الإلكتروني غير صحيح.' },
  emailTaken: { en: 'The email already exists', ar: 'البريد الإلكتروني مستخدم بالفعل' },
  ssnTaken: { en: 'This National ID Number is already registered', ar: 'هذا الرقم القومي مسجل بالفعل' },
  noContact: { en: 'Please enter your email address.', ar: 'من فضلك أدخل بريدك الإلكتروني.' },
  noMobile: { en: 'Please enter your mobile number.', ar: 'من فضلك أدخل رقم الموبايل.' },
  linkSent: { en: 'We sent you an email with a link to your new account.', ar: 'أرسلنا إليك رسالة بها رابط لحسابك الجديد.' },
  useMobile: {
    en: 'Log in with your National ID Number. Your first password is your mobile number, in digits only.',
    ar: 'سجّل الدخول برقمك القومي. كلمة المرور الأولى هي رقم الموبايل، بالأرقام فقط.',
  },
  noChurch: { en: 'Please choose a church.', ar: 'من فضلك اختر كنيسة.' },
  wrongPassword: { en: 'The password is incorrect.', ar: 'كلمة المرور غير صحيحة.' },
} satisfies Record<string, Text>;

/** How people of a church come to an account of their own, and how they leave it. */
export const memberAccountsController: Controller = {
  /** Somebody whom the church knows by the address gets an account at once; others are asked for their name. */
  RegisterExistingMember: post(anyone, (call) => {
    const email = call.read(is.text());
    waitForAnswerAboutPeople(call);
    const status = statusOf(call, email);
    if (status === RegistrationStatus.ExistingMemberValidMail) openAccount(call, withoutAccount(call, email)!);
    const { LegalAgreementsLink } = churchInfoOf(call.store, accountOf(call.store, call.churchService).Id);
    return { RegistrationStatus: status, Churches: openChurches(call), LegalAgreementsLink };
  }),

  RegisterNewMember: post(anyone, (call) => {
    const { LoginUserEmail: email, ChurchId, FirstName, SecondName, Mobile, Gender: gender } = call.read(newMember);
    checkOpen(call, false);
    const Name = { FirstName, SecondName, ThirdName: '', FourthName: '' };
    const person = settle(call, createPerson(call, { Name, Email: email, Mobile, Gender: gender }, 'profile'), ChurchId);
    // Last: a form that can't be sent anyway would tell whose address is known, and leave no trace.
    checkEmail(call, email);
    openAccount(call, person, email);
    return true;
  }),

  RegisterFamilyMembers: postLarge(4, anyone, (call) => {
    const { RegistrationChurchId, FamilyMembers } = call.read(familyRegistration);
    const [first, ...relatives] = FamilyMembers;
    checkOpen(call, true);
    if (!first) throw new InvalidForm([texts.badEmail]);
    const rows = [
      {
        IsCurrentMember: true,
        FamilyRole: first.FamilyRole ?? FamilyRole.Primary,
        MemberId: 0,
        FamilyId: null,
        MemberData: null,
      },
      ...relatives.map((member) => ({
        IsCurrentMember: false,
        FamilyRole: member.FamilyRole ?? FamilyRole.Other,
        MemberId: 0,
        FamilyId: null,
        MemberData: member,
      })),
    ];
    // The church that was chosen has asked questions of its own.
    const church = churchesToJoin(call).find(({ Id }) => Id === RegistrationChurchId) ?? call.churchService;
    const sent = { ...first, FamilyMembers: relatives.length > 0 ? rows : undefined };
    const person = createPerson(call.inChurchService(church.Id), sent, 'profile');
    for (const relative of relativesOf(call, person.FamilyId)) settle(call, relative, RegistrationChurchId);
    const settled = settle(call, person, RegistrationChurchId);
    const ssnLogin = ssnLoginOf(call.store, call.churchService);
    const usesSsn = ssnLogin.isOn && !!settled.SSN;
    if (usesSsn) openSsnAccount(call, settled, ssnLogin.isMobileThePassword);
    else {
      const email = first.Email ?? '';
      checkEmail(call, email);
      openAccount(call, settled, email);
    }
    const howToEnter = usesSsn && ssnLogin.isMobileThePassword ? texts.useMobile : texts.linkSent;
    return { Key: person.Id, Value: `${thanksFor(call, settled)}<p>${call.say(howToEnter)}</p>` };
  }),

  /** Whoever registers asks, too, and can't leave anybody out: that would tell whose number it is. */
  IsSsnUsedInSameService: get(anyone, (call) => {
    const { user } = call.identity;
    if (!user) checkOpen(call, true);
    waitForAnswerAboutPeople(call, user && String(user.Id));
    const exceptId = user ? call.number('memberId') : 0;
    return isSsnInUse(call, call.text('ssn'), accountOf(call.store, call.churchService).Id, exceptId);
  }),

  GetAllowedChurchesForRegistration: get(anyone, openChurches),

  CanDeleteMyProfile: get(signedIn, mayLeave),

  DeleteMyProfile: post(signedIn, (call) => {
    const { store } = call;
    const { Password, Comment, Reason } = call.read(leaving);
    if (!mayLeave(call)) throw new NotAllowed();
    if (!isOwnPassword(call, Password)) throw new Refusal(texts.wrongPassword);
    store.add(farewells, { AccountId: accountOf(store, call.churchService).Id, Comment, Reason });
    erasePerson(call, call.ownPerson());
    return true;
  }),
};

function statusOf(call: Call, email: string): RegistrationStatus {
  const { IsCustom, IsExistingAllowed, IsNewAllowed } = call.churchService.Registration;
  if (IsCustom || (!IsExistingAllowed && !IsNewAllowed)) return RegistrationStatus.Disabled;
  if (isTaken(call, email)) return RegistrationStatus.EmailNotAvailable;
  if (withoutAccount(call, email)) {
    return IsExistingAllowed ? RegistrationStatus.ExistingMemberValidMail : RegistrationStatus.ExistingMemberInValidMail;
  }
  // One person, one account: a relative can write any address into a profile.
  if (withAddress(call, email).some(hasAccount(call.store))) return RegistrationStatus.EmailNotAvailable;
  return IsNewAllowed && EMAIL.test(email) ? RegistrationStatus.NewMemberValidMail : RegistrationStatus.NewMemberInValidMail;
}

/** The church's people with this address. Whoever waits was typed in by a stranger, with any address. */
function withAddress({ store, churchService }: Call, email: string): Readonly<Person>[] {
  const wanted = email.toLowerCase();
  const accountId = accountOf(store, churchService).Id;
  return store
    .all(people)
    .filter((person) => wanted && person.AccountId === accountId && person.Email.toLowerCase() === wanted)
    .filter((person) => isCurrent(person) && !person.IsPendingApproval);
}

function withoutAccount(call: Call, email: string): Readonly<Person> | undefined {
  const isUser = hasAccount(call.store);
  const free = withAddress(call, email).filter((person) => mayOpenAccount(person) && !isUser(person));
  // The parents' address often stands with their children, too.
  return free.find(({ FamilyRole: role }) => role !== FamilyRole.Child) ?? free[0];
}

/** A church takes new people in one way only: the short form would pass by what its own form asks for. */
function checkOpen(call: Call, withProfileForm: boolean): void {
  const { IsNewAllowed, IsCustom } = call.churchService.Registration;
  if (!IsNewAllowed || IsCustom !== withProfileForm) throw new InvalidForm([texts.notOpen]);
}

function checkEmail(call: Call, email: string): void {
  if (!email) throw new InvalidForm([texts.noContact]);
  if (!EMAIL.test(email)) throw new InvalidForm([texts.badEmail]);
  if (isTaken(call, email)) throw new InvalidForm([texts.emailTaken]);
}

/** With the address that was typed: a church that has switched the field off keeps none with its people. */
function openAccount(call: Call, person: Readonly<Person>, Email = person.Email): void {
  const service = call.store.get(churchServices, person.HomeChurchId) ?? call.churchService;
  invite(call, { ...person, Email }, service, memberRole(call.store, service), { InvitationType: InvitationType.Email });
  announce(call, person, service);
}

/** Others may know a mobile number, so as a password it lasts for one sign-in. */
function openSsnAccount(call: Call, person: Readonly<Person>, isMobileThePassword: boolean): void {
  const { store } = call;
  const digits = (person.Mobile ?? '').replace(/\D/g, '');
  if (isTaken(call, person.SSN)) throw new InvalidForm([texts.ssnTaken]);
  if (isMobileThePassword && digits.length < SHORTEST_PHONE) throw new InvalidForm([texts.noMobile]);
  if (!isMobileThePassword && !person.Email) throw new InvalidForm([texts.noContact]);
  const service = store.get(churchServices, person.HomeChurchId) ?? call.churchService;
  const known = {
    UserName: person.SSN,
    Email: person.Email,
    MemberId: person.Id,
    PasswordHash: isMobileThePassword ? hashPassword(call, digits) : NO_PASSWORD,
    IsChangingPasswordRequired: isMobileThePassword,
  };
  const user = addUser(store, known, service, memberRole(store, service));
  if (!isMobileThePassword) sendSignInLink(call, user, service);
  announce(call, person, service);
}

function announce(call: Call, person: Readonly<Person>, service: Readonly<ChurchService>): void {
  tellOfRegistration(call, person, service);
  const user = call.store.find(users, ({ MemberId }) => MemberId === person.Id);
  if (user) logAccess(call, user, UserAccessLogType.Register);
}

/** Puts a new person into the church chosen; without a choice they stay where the page was opened. There they wait for approval. */
function settle(call: Call, person: Readonly<Person>, churchId: number | null | undefined): Readonly<Person> {
  const churches = churchesToJoin(call);
  const chosen = churches.find((church) => church.Id === churchId);
  if (!chosen && churches.length > 0) throw new InvalidForm([texts.noChurch]);
  const church = chosen ?? call.churchService;
  const settled = {
    ...person,
    ChurchServiceIds: placesJoined(call.store, church),
    HomeChurchId: church.Id,
    IsContact: false,
    IsPendingApproval: !accessSettingsOf(call.store, church.Id).EnableAutoApproval,
  };
  call.store.save(people, settled);
  return settled;
}

/** Only a diocese has churches to choose from. */
function churchesToJoin({ store, churchService }: Call): Readonly<ChurchService>[] {
  const account = accountOf(store, churchService);
  return withDescendants(store, account).filter((one) => one !== account && one.ServiceType === ServiceType.Church);
}

function openChurches(call: Call) {
  return churchesToJoin(call).map(({ Id, Name, TenantName, PhotoPath, AddressLine, AreaName, CountryId }) => ({
    Id,
    // As the search for a church names it in its links.
    ChurchServiceId: TenantName || String(Id),
    ChurchServiceName: Name,
    PhotoPath: PhotoPath || null,
    Address: [AddressLine, AreaName].filter(Boolean).join(', '),
    CountryId,
  }));
}

/** Members give up their own account; staff ask an administrator. */
function mayLeave({ store, user }: Call): boolean {
  return !isStaff(store, user.Id);
}
