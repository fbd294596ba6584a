import { ServiceType } from '@app/core/enums/enums';
import { inLatinDigits } from '@app/core/formats/date-pattern';
import type { LoginRequest as SentLogin } from '@app/public/login/login.service';
import { applicationSettings, sharedSettings } from '../admin/application-settings';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { churchServices } from '../admin/records';
import { forgetDevice, pushToken } from '../communication/push';
import { InvalidForm, NotAllowed, NotSignedIn, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { fieldConfigurations, sectionsOf } from '../people/member-fields';
import { dashboardUrl, mayOpen } from '../shell/menu';
import { Access, accessTo, homeOf } from './access';
import { logAccess, logRefusal, UserAccessLogType } from './access-log';
import { isPassword } from './passwords';
import { User, users } from './records';
import { refresh, signIn, signInToken, signOut, spendLinkToken } from './sessions';
import { isMemberArea, userSettings } from './user-settings';

const WRONG: Text = { en: 'The username or password is incorrect.', ar: 'اسم المستخدم أو كلمة المرور غير صحيحة.' };
const NO_CHURCH: Text = {
  en: 'Your account has no access to this church.',
  ar: 'ليس لحسابك صلاحية الدخول إلى هذه الكنيسة.',
};

const STORE_LINKS = { AndroidStoreLink: 'NoLink', IosStoreLink: 'NoLink' };

const loginRequest = is.record({
  UserName: is.text(),
  Password: is.password,
  RememberMe: is.orNull(is.flag),
  ReturnUrl: is.orNull(is.text(10_000)),
  ServiceId: is.orNull(is.key),
} satisfies is.FieldsOf<SentLogin>);

type LoginRequest = is.Output<typeof loginRequest>;

/** The refresh token comes as the key of a pair of tokens, or under its own name. */
const sentTokens = is.record({ Key: is.text(1000), RefreshToken: is.text(1000) });

export const signInMethods: Controller = {
  Login: post(anyone, login),

  GetUserStateVm: get(anyone, (call) => {
    if (call.identity.isExpired) throw new NotSignedIn(true);
    const { user } = call.identity;
    // Who follows a link into a church of others stays in their own.
    const access = call.access ?? (user && accessAtHome(call, user));
    return {
      IsLoggedIn: access !== undefined,
      IsUserCanAccessUrl: access !== undefined && access === call.access && mayOpenUrl(access, call.text('accessedUrl')),
      ApplicationSettings: applicationSettings(call),
      AppStoreLinks: STORE_LINKS,
      CurrentUserSettings: access ? userSettings(call, access) : null,
    };
  }),

  GetCurrentUserSettings: get(signedIn, (call) => {
    const wish = call.text('switchToMemberAccessView');
    const access = wish ? accessTo(call.store, call.user, call.churchService, wish === 'true') : call.access;
    remember(call, call.churchService.Id);
    return userSettings(call, access!);
  }),

  GetTenantUserRegistrationSettings: get(anyone, (call) => {
    const { store, churchService } = call;
    // In a diocese, the church is chosen in the form and may ask questions of its own.
    const churches = withDescendants(store, accountOf(store, churchService)).filter(
      ({ ServiceType: type }) => type !== ServiceType.Ministry,
    );
    const sections = churches.flatMap((church) => sectionsOf(store, church, fieldConfigurations(store, church)));
    const Sections = [...new Map(sections.map((section) => [section.Id, section])).values()];
    const standard = fieldConfigurations(store, churchService).filter((field) => !field.IsCustomField);
    return {
      ...sharedSettings(call, churchService),
      MemberRoleFieldsConfigurations: [...standard, ...Sections.flatMap((section) => section.MemberFieldsConfigurations)],
      Sections,
    };
  }),

  GetMemberRoleFieldsConfigurations: get(signedIn, (call) => ({
    MemberRoleFieldsConfigurations: fieldConfigurations(call.store, call.churchService),
    IsEditProfileAllowed: call.may('myProfile', 'edit'),
    IsDeleteMemberAllowed: false,
    IsArchiveMemberAllowed: false,
  })),

  SwitchUserAccount: get(signedIn, (call) => {
    const service = call.store.get(churchServices, call.number('churchServiceId'));
    const access = service && accessTo(call.store, call.user, service, false);
    if (!access) throw new NotAllowed();
    remember(call, service.Id);
    return dashboardUrl(isMemberArea(access.role));
  }),

  RefreshUserToken: post(anyone, (call) => refresh(call.surroundings, call.read(sentTokens).Key)),
  DeleteRefreshToken: post(anyone, (call) => signOut(call.store, call.read(sentTokens).Key)),
  LogOff: post(anyone, (call) => {
    if (call.identity.user) logAccess(call, call.user, UserAccessLogType.Logout);
    forgetDevice(call.store, call.read(is.record({ FcmToken: pushToken })).FcmToken);
    return signOut(call.store, call.read(sentTokens).RefreshToken);
  }),

  GetSingleTimeToken: get(signedIn, (call) => signInToken(call.store, call.identity)),
  GetUserToken: get(anyone, (call) => {
    const user = spendLinkToken(call.store, call.text('singleTimeToken'), 'signIn');
    if (!user) return '';
    logAccess(call, user, UserAccessLogType.Login);
    return signIn(call.surroundings, user.Id, true);
  }),
};

/** One password for many names is guessing, too. */
async function waitForTurn(call: Call): Promise<void> {
  const { attempts } = call.surroundings;
  try {
    await attempts.waitFor(attempt(call));
    await attempts.waitFor(call.address, true);
  } catch (tooMany) {
    logRefusal(call, namedUser(call), UserAccessLogType.LockedOut);
    throw tooMany;
  }
}

/** A National ID Number is stored in Latin digits, whatever the keyboard writes. */
function typedName(call: Call): string {
  const name = call.read(loginRequest).UserName.toLowerCase();
  return /^\p{Nd}+$/u.test(name) ? inLatinDigits(name) : name;
}

function namedUser(call: Call): Readonly<User> | undefined {
  const name = typedName(call);
  return call.store.find(users, (one) => one.UserName.toLowerCase() === name);
}

function login(call: Call): Success {
  const request = call.read(loginRequest);
  call.awaited('turn', () => waitForTurn(call));
  const user = namedUser(call);
  const isRight = isPassword(call, request.Password, user?.PasswordHash);
  if (!user || !isRight) {
    logRefusal(call, user, UserAccessLogType.Login);
    throw new InvalidForm([WRONG]);
  }
  call.surroundings.attempts.succeeded(attempt(call));
  call.surroundings.attempts.oneSucceeded(call.address);
  return signedInAnswer(call, user, request);
}

/** What every way of signing in answers: the tokens and the page to open. */
export function signedInAnswer(call: Call, user: Readonly<User>, request: Partial<LoginRequest>): Success {
  const wished = call.store.get(churchServices, Number(request.ServiceId)) ?? call.namedChurch ?? call.site.church;
  const access = (wished && accessTo(call.store, user, wished, false)) ?? accessAtHome(call, user);
  if (!access) {
    logRefusal(call, user, UserAccessLogType.Login);
    throw new InvalidForm([NO_CHURCH]);
  }
  const service = access.churchService;
  call.store.save(users, { ...user, ChurchServiceId: service.Id, LastAccessDate: call.now.toISOString() });
  logAccess(call, { ...user, ChurchServiceId: service.Id }, UserAccessLogType.Login);
  const returnPath = ownPath(request.ReturnUrl, call.origin);
  const token = signIn(call.surroundings, user.Id, request.RememberMe ?? true);
  return new Success(
    { Token: token, ChurchServiceId: String(service.Id) },
    { redirect: returnPath && mayOpenUrl(access, returnPath) ? returnPath : dashboardUrl(isMemberArea(access.role)) },
  );
}

function attempt(call: Call): string {
  return `${typedName(call)} ${call.address}`;
}

function accessAtHome({ store }: Call, user: Readonly<User>): Access | undefined {
  const home = homeOf(store, user);
  return home && accessTo(store, user, home, false);
}

function mayOpenUrl({ role }: Access, url: string): boolean {
  return mayOpen(role, isMemberArea(role), url.replace(/^\/?\d+(?=\/)/, ''));
}

/** The address as a path of the program, or nothing when it leads anywhere else. */
function ownPath(address: string | null | undefined, origin: string): string {
  if (!address || !URL.canParse(address, origin)) return '';
  const url = new URL(address, origin);
  return url.origin === origin && !url.pathname.startsWith('//') ? url.pathname + url.search + url.hash : '';
}

function remember(call: Call, serviceId: number): void {
  if (call.user.ChurchServiceId !== serviceId) call.store.save(users, { ...call.user, ChurchServiceId: serviceId });
}
