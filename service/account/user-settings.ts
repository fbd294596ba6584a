import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { CurrentUserSettings, LightSecurityPermission, UserMenu } from '@app/core/state/user-settings';
import { sharedSettings } from '../admin/application-settings';
import { childrenOf, withParents } from '../admin/hierarchy';
import { formMenuItems } from '../forms/neighbours';
import { Call } from '../framework/call';
import { daysFrom } from '../framework/days';
import { FILE_STORE } from '../framework/store';
import { fieldConfigurations, sectionsOf } from '../people/member-fields';
import { fullName } from '../people/names';
import { people, Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { dashboardUrl, hiddenItems, menuItems } from '../shell/menu';
import { unreadCount } from '../shell/notifications';
import { unansweredCount } from '../volunteers/own-requests';
import { Access, isAdministrator, mayDo, servicesOf } from './access';
import { feedKeyOf } from './feed-key';
import { Role } from './records';

const { Constructs, Permissions } = Constants.Security;
const { Unknown } = Constants.Paths;

/** The longest list of church services that the menu shows by itself. */
const SERVICES_IN_MENU = 5;
/** Whoever has just begun can't say yet how the program serves them. */
const DAYS_BEFORE_RATING = 7;

/** Everything the program needs to know of the signed-in user in one church service. */
export function userSettings(call: Call, access: Access): CurrentUserSettings & { AzureUrl: string } {
  const { store, user } = call;
  const { churchService: service, role, isMemberView } = access;
  const person = store.get(people, user.MemberId);
  const fields = fieldConfigurations(store, service, role);
  return {
    ...sharedSettings(call, service),
    CurrentChurchServiceId: String(service.Id),
    CurrentChurchServiceName: service.Name,
    CurrentChurchServiceType: service.ServiceType,
    CurrentMembeId: person?.Id ?? null,
    CurrentMemberFullName: person ? fullName(person.Name, service) : user.UserName,
    CurrentLoggedInUserId: user.Id,
    CurrentLoggedInScId: feedKeyOf(user),
    UserEmail: user.Email,
    IsUserEmailConfirmed: user.IsEmailConfirmed,
    CurrencySymbol: service.CurrencySymbol,
    AzureUrl: call.surroundings.change ? FILE_STORE : '',

    SecurityRoleSlug: role.Slug,
    SecurityRoleType: role.RoleType,
    LightSecurityPermissions: permissionsOf(role),
    MemberFieldsConfigurations: fields,
    Sections: sectionsOf(store, service, fields),

    Menu: menu(call, access, person),
    NotificationCount: unreadCount(store, user.Id),
    VolunteersCount: unansweredCount(call),

    IsUserWithMemberAccessView: isMemberView,
    IsMemberAccessHasManagerRole: false,
    IsAllowedToShowMemberGuestView: service.ShowGuestView,
    IsChangingPasswordRequired: user.IsChangingPasswordRequired,
    IsPendingApproval: person?.IsPendingApproval ?? false,
    IsChurchServicePendingApproval: false,
    IsMaster: false,
    IsUserSelectedByMaster: false,
    CanDeleteUsers: mayDo(role, Constructs.Account, Permissions.Delete),
    IsRateAllowed: isAdministrator(role) && (person?.CreatedOn ?? '') < daysFrom(call.now, -DAYS_BEFORE_RATING).toISOString(),

    IsRootService: service.ParentId === null,
    HasChildren: childrenOf(store, service.Id).length > 0,
    IsHierarchical: service.ParentId !== null || childrenOf(store, service.Id).length > 0,
    IsSeparateDbTenantAccess: false,
    IsEuropeanUnionAccount: service.CurrencySymbol === '€',
    IsElectionEnabled: withParents(store, service).every((place) => place.IsElectionEnabled),
    IsGroupEnabled: true,
    IsArchivedCounted: false,
    AreaName: service.AreaName,
    CityName: service.AreaName,
  };
}

export function isMemberArea(role: Readonly<Role>): boolean {
  return role.RoleType === RoleType.MemberAccessRole;
}

function permissionsOf(role: Readonly<Role>): LightSecurityPermission[] {
  return Object.entries(role.Permissions).flatMap(([construct, permissions]) =>
    permissions.map((permission) => ({
      SecurityRoleSlug: role.Slug,
      SecurityConstructSlug: construct,
      SecurityPermissionSlug: permission,
    })),
  );
}

function menu(call: Call, access: Access, person: Readonly<Person> | undefined): UserMenu {
  const { store, user, language } = call;
  const { churchService: service, role } = access;
  const isMember = isMemberArea(role);
  const others = servicesOf(store, user).filter((one) => one.Id !== service.Id);
  return {
    MenuItems: [
      ...menuItems(store, role, isMember, language, service),
      ...(isMember ? formMenuItems(call.inChurchService(service.Id), person) : []),
    ],
    NotVisibleItems: hiddenItems(role, isMember, language),
    DashboardUrl: dashboardUrl(isMember),
    ChurchServiceId: String(service.Id),
    CurrentMembersCount: currentPeople(store, access).length,
    LoggedInUserName: person?.Name.FirstName ?? user.UserName,
    LoggedInUrl: '/profile',
    LoggedInUserPhotoPath: person?.PhotoPath || Unknown,
    CurrentServicePhotoPath: service.PhotoPath || Unknown,
    ManageUserChurchServiceInfoViewModel: {
      MenuChurchServices: others
        .slice(0, SERVICES_IN_MENU)
        .map((one) => ({ ChurchServiceId: String(one.Id), ChurchServiceName: one.Name, PhotoPath: one.PhotoPath })),
      IsAllMinistriesShownInMenu: others.length <= SERVICES_IN_MENU,
      CanAddChurchService: isAdministrator(role),
    },
  };
}
