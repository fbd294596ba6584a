import { Constants } from '@app/core/constants/constants';
import type { RegisterFormDto } from '@app/public/register/register-form.service';
import { BAD_EMAIL } from '../admin/church-fields';
import { withParents } from '../admin/hierarchy';
import { newChurchService } from '../admin/new-church-service';
import { addMinistry, mayManage } from '../admin/own-services';
import { ChurchService, churchServices } from '../admin/records';
import { freeTenantName } from '../admin/site';
import { InvalidForm, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { administrator, anyone, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { emptyPerson } from '../people/new-person';
import { countryCode, countryId, countryList } from '../people/places';
import { people } from '../people/records';
import { dashboardUrl } from '../shell/menu';
import { logAccess, UserAccessLogType } from './access-log';
import { addDefaultRoles } from './default-roles';
import { addUser } from './new-user';
import { sendConfirmationMail, waitForAnswerAboutPeople } from './password-reset';
import { checkPassword } from './password-rules';
import { hashPassword } from './passwords';
import { User, users } from './records';
import { signedInAnswer } from './sign-in';

const DEFAULT_COUNTRY = countryId('US');

const NAMES_MISSING: Text = { en: 'Please fill in all names.', ar: 'من فضلك أدخل جميع الأسماء.' };
const EMAIL_TAKEN: Text = { en: 'The email already exists', ar: 'البريد الإلكتروني مستخدم بالفعل' };

/** The sign-up form of a church. */
const signUp = is.record({
  CountryId: is.id,
  FirstName: is.text(100),
  SecondName: is.text(100),
  LoginUserEmail: is.text(),
  LoginUserPassword: is.password,
  MeetingName: is.text(),
  Mobile: is.orNull(is.text(50)),
} satisfies is.FieldsOf<RegisterFormDto, 'ReferralChurchServiceId' | 'UseCurrentServiceInfo' | 'HowHearAboutUs'>);

type SignUp = is.Output<typeof signUp>;

export const registrationMethods: Controller = {
  InitRegistrationPage: get(anyone, (call) => ({
    AllCountriesWithDefaultselected: countryList(call.language, likelyCountry(call)),
  })),

  /** Who adds a ministry through the sign-up form gives their own address. */
  RegisterationEmailAvailable: get(anyone, (call) => {
    waitForAnswerAboutPeople(call);
    const email = call.text('email');
    return email.toLowerCase() === call.identity.user?.Email.toLowerCase() || !isTaken(call, email);
  }),

  /** Makes a church with its first user, who is signed in at once. */
  Register: post(anyone, (call) => {
    const form = call.read(signUp);
    const { LoginUserEmail: email, LoginUserPassword: password } = form;
    checkNames(form);
    if (!Constants.Regex.emailRegex.test(email)) throw new InvalidForm([BAD_EMAIL]);
    checkPassword(password, false);
    // Last: a form that can't be sent anyway would tell whose address is known, and leave no trace.
    if (isTaken(call, email)) throw new InvalidForm([EMAIL_TAKEN]);
    const user = addOwner(call, addChurch(call, form), form);
    logAccess(call, user, UserAccessLogType.Register);
    sendConfirmationMail(call, user);
    return signedInAnswer(call, user, { RememberMe: true, ServiceId: String(user.ChurchServiceId) });
  }),

  /** Adds a ministry to the account of a signed-in user. */
  AddChurchServiceToUser: post(administrator, (call) => {
    const name = call.read(signUp).MeetingName;
    if (!name) throw new InvalidForm([NAMES_MISSING]);
    // Who administers one church of a diocese adds it there.
    const highest = withParents(call.store, call.churchService).findLast((place) => mayManage(call, place))!;
    const ministry = addMinistry(call, highest, { Name: name });
    return new Success(String(ministry.Id), { redirect: `/${ministry.Id}${dashboardUrl(false)}` });
  }),
};

/** The country that the browser's first language names: "de-AT" names one, "de" names none. */
function likelyCountry(call: Call): number {
  const [, country = ''] = /^[a-z]+(?:-[a-z]{4})?-([a-z]{2})\b/i.exec(call.header('accept-language')) ?? [];
  return countryId(country.toUpperCase()) || DEFAULT_COUNTRY;
}

export function isTaken({ store }: Call, email: string): boolean {
  const wanted = email.trim().toLowerCase();
  return store.find(users, (user) => [user.Email, user.UserName].some((own) => own.toLowerCase() === wanted)) !== undefined;
}

function checkNames({ MeetingName, FirstName, SecondName }: SignUp): void {
  if (![MeetingName, FirstName, SecondName].every(Boolean)) throw new InvalidForm([NAMES_MISSING]);
}

function addChurch({ store, language }: Call, { MeetingName, CountryId }: SignUp): ChurchService {
  const country = countryCode(CountryId) ? CountryId : DEFAULT_COUNTRY;
  return store.add(churchServices, {
    ...newChurchService(country, language),
    Name: MeetingName,
    TenantName: freeTenantName(store, MeetingName),
  });
}

function addOwner(call: Call, church: ChurchService, form: SignUp): User {
  const { store } = call;
  const email = form.LoginUserEmail;
  const empty = emptyPerson(store, church);
  const person = store.add(people, {
    ...empty,
    Name: { ...empty.Name, FirstName: form.FirstName, SecondName: form.SecondName },
    Mobile: form.Mobile,
    Email: email,
  });
  const known = { UserName: email, Email: email, PasswordHash: hashPassword(call, form.LoginUserPassword), MemberId: person.Id };
  return addUser(store, known, church, addDefaultRoles(store, church.Id).owner);
}
