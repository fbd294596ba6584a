import { Constants } from '@app/core/constants/constants';
import { FamilyRole, Gender, InvitationType, ServiceType } from '@app/core/enums/enums';
import { RegistrationStatus } from '@app/people/records/registration-records';
import { isStaff, memberRole } from '../account/access';
import { logAccess, UserAccessLogType } from '../account/access-log';
import { isPassword } from '../account/passwords';
import { roleAssignments, users } from '../account/records';
import { isTaken } from '../account/registration';
import { signOutEverywhere } from '../account/sessions';
import { invite } from '../account/user-management';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { InvalidForm, NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, get, post, signedIn } from '../framework/method';
import { erasePersonRecords } from '../framework/person-fields';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { leave, relativesOf } from '../people/family';
import { placesJoined } from '../people/new-person';
import { people, Person } from '../people/records';
import { createPerson, isSsnInUse } from '../people/save-person';
import { sentRelative } from '../people/sent-person';
import { accessSettingsOf, churchInfoOf } from './church-info';
import { tellOfRegistration } from './registration-notice';
import { thanksFor } from './templates';

const newMember = is.record({
  LoginUserEmail: is.text(),
  ChurchId: is.id,
  FirstName: is.text(100),
  SecondName: is.text(100),
  Mobile: is.orNull(is.text(50)),
  Gender: is.oneOf(Gender, Gender.Unknown),
});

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
  noChurch: { en: 'Please choose a church.', ar: 'من فضلك اختر كنيسة.' },
  wrongPassword: { en: 'The password is incorrect.', ar: 'كلمة المرور غير صحيحة.' },
} satisfies Record<string, Text>;

/** How people of a church come to an account of their own, and how they leave it. */
export const memberAccountsController: Controller = {
  /** Somebody whom the church knows by the address gets an account at once; others are asked for their name. */
  RegisterExistingMember: post(anyone, (call) => {
    const email = call.read(is.text());
    const status = statusOf(call, email);
    if (status === RegistrationStatus.ExistingMemberValidMail) openAccount(call, withoutAccount(call, email)!);
    const { LegalAgreementsLink } = churchInfoOf(call.store, accountOf(call.store, call.churchService).Id);
    return { RegistrationStatus: status, Churches: openChurches(call), LegalAgreementsLink };
  }),

  RegisterNewMember: post(anyone, (call) => {
    const { LoginUserEmail: email, ChurchId, FirstName, SecondName, Mobile, Gender: gender } = call.read(newMember);
    checkEmail(call, email);
    const Name = { FirstName, SecondName, ThirdName: '', FourthName: '' };
    const sent = { Name, Email: email, Mobile, Gender: gender };
    openAccount(call, settle(call, createPerson(call, sent, 'profile'), ChurchId));
    return true;
  }),

  RegisterFamilyMembers: post(anyone, (call) => {
    const { RegistrationChurchId, FamilyMembers } = call.read(familyRegistration);
    const [first, ...relatives] = FamilyMembers;
    checkEmail(call, first?.Email ?? '');
    const rows = [
      { IsCurrentMember: true, FamilyRole: first.FamilyRole ?? FamilyRole.Primary, MemberId: 0, MemberData: null },
      ...relatives.map((member) => ({
        IsCurrentMember: false,
        FamilyRole: member.FamilyRole ?? FamilyRole.Other,
        MemberId: 0,
        MemberData: member,
      })),
    ];
    const person = createPerson(call, { ...first, FamilyMembers: relatives.length > 0 ? rows : undefined }, 'profile');
    for (const relative of relativesOf(call, person.FamilyId)) settle(call, relative, RegistrationChurchId);
    openAccount(call, settle(call, person, RegistrationChurchId));
    return { Key: person.Id, Value: thanksFor(call, person) };
  }),

  IsSsnUsedInSameService: get(signedIn, (call) =>
    isSsnInUse(call, call.text('ssn'), accountOf(call.store, call.churchService).Id, call.number('memberId')),
  ),

  GetAllowedChurchesForRegistration: get(anyone, openChurches),

  CanDeleteMyProfile: get(signedIn, mayLeave),

  DeleteMyProfile: post(signedIn, (call) => {
    const { store, user } = call;
    const { Password, Comment, Reason } = call.read(leaving);
    if (!mayLeave(call)) throw new NotAllowed();
    if (!isPassword(Password, user.PasswordHash)) throw new Refusal(texts.wrongPassword);
    const person = store.get(people, user.MemberId);
    store.add(farewells, { AccountId: accountOf(store, call.churchService).Id, Comment, Reason });
    signOutEverywhere(store, user.Id);
    store.removeWhere(roleAssignments, (one) => one.UserId === user.Id);
    store.remove(users, user.Id);
    if (person) {
      leave(call, person);
      erasePersonRecords(store, person.Id);
      store.remove(people, person.Id);
    }
    return true;
  }),
};

function statusOf(call: Call, email: string): RegistrationStatus {
  const { IsExistingAllowed, IsNewAllowed } = call.churchService.Registration;
  if (!IsExistingAllowed && !IsNewAllowed) return RegistrationStatus.Disabled;
  if (isTaken(call, email)) return RegistrationStatus.EmailNotAvailable;
  if (withoutAccount(call, email)) {
    return IsExistingAllowed ? RegistrationStatus.ExistingMemberValidMail : RegistrationStatus.ExistingMemberInValidMail;
  }
  return IsNewAllowed && EMAIL.test(email) ? RegistrationStatus.NewMemberValidMail : RegistrationStatus.NewMemberInValidMail;
}

/** The church's person with this address. */
function withoutAccount({ store, churchService }: Call, email: string): Readonly<Person> | undefined {
  const wanted = email.toLowerCase();
  const accountId = accountOf(store, churchService).Id;
  const found = store.all(people).filter((person) => person.AccountId === accountId && person.Email.toLowerCase() === wanted);
  return wanted ? found.find((person) => !person.IsDeleted && !person.IsContact) : undefined;
}

function checkEmail(call: Call, email: string): void {
  const { IsNewAllowed } = call.churchService.Registration;
  if (!IsNewAllowed) throw new InvalidForm([texts.notOpen]);
  if (!EMAIL.test(email)) throw new InvalidForm([texts.badEmail]);
  if (isTaken(call, email)) throw new InvalidForm([texts.emailTaken]);
}

function openAccount(call: Call, person: Readonly<Person>): void {
  const service = call.store.get(churchServices, person.HomeChurchId)!;
  invite(call, person, service, memberRole(call.store, service), { InvitationType: InvitationType.Email });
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
  return churchesToJoin(call).map(({ Id, Name, PhotoPath, AddressLine, AreaName, CountryId }) => ({
    Id,
    ChurchServiceId: String(Id),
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
