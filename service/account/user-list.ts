import type { ChurchServiceUserDto, UsersFilterDto, UsersPageVm } from '@app/account/users/user-records';
import { Constants } from '@app/core/constants/constants';
import { KeyValue } from '@app/core/data/key-value';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { knownName } from '../admin/known-services';
import { ChurchService, churchServices } from '../admin/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { page, selected } from '../framework/lists';
import { Controller, download, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { momentCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { groups, people } from '../people/records';
import { searchTest } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { accessWithRight, findAccess, mayManage, revoke } from './granting';
import { roleAssignments, roles, users } from './records';
import { roleName } from './role-names';

const { Constructs, DefaultRoles, Permissions } = Constants.Security;
const { Active } = Constants.UserStatus;

const texts = {
  allRoles: { en: 'All Roles', ar: 'كل الأدوار' },
  removed: { en: 'The account was removed.', ar: 'تم حذف الحساب.' },
  removedMany: { en: 'Users removed: {count}.', ar: 'عدد المستخدمين الذين تم حذفهم: {count}.' },
  someKept: {
    en: 'Users removed: {count}. The owner, you and users with more rights than yours stay.',
    ar: 'عدد المستخدمين الذين تم حذفهم: {count}. يبقى المالك وأنت ومن لديهم صلاحيات أكثر منك.',
  },
  noneRemoved: {
    en: "Nobody was removed. The owner, you and users with more rights than yours can't be.",
    ar: 'لم يتم حذف أحد. لا يمكن حذف المالك أو حسابك أو من لديهم صلاحيات أكثر منك.',
  },
  file: { en: 'Users', ar: 'المستخدمون' },
} satisfies Record<string, Text>;

const HEADINGS: Text[] = [
  { en: 'Name', ar: 'الاسم' },
  { en: 'Username', ar: 'اسم المستخدم' },
  { en: 'Role', ar: 'الدور' },
  { en: 'Ministry', ar: 'الخدمة' },
  { en: 'Groups', ar: 'المجموعات' },
  { en: 'Last Access Date', ar: 'تاريخ آخر دخول' },
];

/** The ids of its selection are people's ids. */
const usersFilter = is.record({
  ...is.listFields,
  ServiceId: is.id,
  RoleId: is.id,
  IncludeSubServices: is.flag,
} satisfies is.FieldsOf<UsersFilterDto>);

const mayRead = may(Constructs.Account, Permissions.Read);

export const userListMethods: Controller = {
  InitUsersPage: get(mayRead, (call): UsersPageVm => ({
    // The page turns the list round.
    UserMinistries: placesWithRight(call, Permissions.Read)
      .map((place) => ministryChoice(call, place))
      .reverse(),
    Roles: [{ Key: 0, Value: call.say(texts.allRoles), IsDefault: true }, ...roleChoices(call)],
  })),

  GetChurchServiceRolesKeyValue: get(mayRead, roleChoices),

  ListChurchServiceUsers: post(mayRead, (call) => page(rowsOf(call, foundUsers(call)), call.read(usersFilter))),

  ExportUsers: download(mayRead, (call) => {
    const { SelectAll, SelectedOrExcludedIds, Sort } = call.read(usersFilter);
    const chosen = SelectAll || SelectedOrExcludedIds.length ? chosenUsers(call) : foundUsers(call);
    const rows = page(rowsOf(call, chosen), { Sort, PageSize: chosen.length }).Data.map((row) => [
      row.FullName,
      row.UserName,
      row.RoleName,
      row.ChurchServiceName,
      row.Groups,
      row.LastAccessDate ? momentCell(row.LastAccessDate) : '',
    ]);
    return spreadsheet(call, texts.file, [HEADINGS.map((text) => call.say(text)), ...rows]);
  }),

  DeleteMembership: post(may(Constructs.Account, Permissions.Delete), (call) => {
    const chosen = chosenUsers(call);
    const removable = chosen.filter(({ held }) => held.every((one) => mayManage(call, one, Permissions.Delete)));
    const count = removable.length;
    if (!count) throw new Refusal(texts.noneRemoved);
    for (const one of removable.flatMap(({ held }) => held)) revoke(call.store, one);
    if (count < chosen.length) return new Success(true, { message: texts.someKept, values: { count } });
    return new Success(true, { message: count === 1 ? texts.removed : texts.removedMany, values: { count } });
  }),
};

/** The church services of the account in which the caller has this permission on users, in the order of the tree. */
export function placesWithRight(call: Call, permission: string): Readonly<ChurchService>[] {
  return withDescendants(call.store, accountOf(call.store, call.churchService)).filter((place) =>
    findAccess(call, place.Id, permission),
  );
}

/** A ministry stands under the name of what it belongs to. */
export function ministryChoice(call: Call, place: Readonly<ChurchService>): KeyValue<number, string> {
  const Description = knownName(call, place.ParentId) || place.Name;
  return { Key: place.Id, Value: place.Name, Description, IsDefault: place.Id === call.churchService.Id };
}

/** The ticked users of the page's filter. */
export function chosenUsers(call: Call): Found[] {
  return selected(foundUsers(call), call.read(usersFilter));
}

type Found = ReturnType<typeof foundUsers>[number];

function roleChoices(call: Call): KeyValue<number, string>[] {
  return call.records(roles).map((role) => ({ Key: role.Id, Value: roleName(call, role) }));
}

/** Each user once, with those of their roles that the filter finds, the highest in the tree first. */
function foundUsers(call: Call) {
  const { store } = call;
  const filter = call.read(usersFilter);
  const { churchService: service } = accessWithRight(call, filter.ServiceId, Permissions.Read);
  const places = filter.IncludeSubServices ? withDescendants(store, service) : [service];
  const assignments = store.all(roleAssignments).filter((one) => !filter.RoleId || one.RoleId === filter.RoleId);
  const found = places
    .filter((place) => findAccess(call, place.Id, Permissions.Read))
    .flatMap((place) => assignments.filter((one) => one.ChurchServiceId === place.Id));
  const isFound = searchTest(filter.SearchText, service, readableFields(call));
  const typed = filter.SearchText.toLowerCase();
  return [...Map.groupBy(found, (one) => one.UserId)].flatMap(([userId, held]) => {
    const user = store.get(users, userId);
    const person = store.get(people, user?.MemberId);
    if (!user || !person || person.IsDeleted) return [];
    // Of another church's user only the e-mail address is known until the invitation is accepted.
    const isKnown = person.AccountId === call.accountId || held.some((one) => one.Status === Active);
    const matches =
      [user.UserName, user.Email].some((text) => text.toLowerCase().includes(typed)) || (isKnown && isFound(person));
    return matches ? [{ Id: person.Id, user, person, held, isKnown }] : [];
  });
}

function rowsOf(call: Call, found: Found[]): ChurchServiceUserDto[] {
  const { store } = call;
  const showsPhotos = readableFields(call)('Photo');
  return found.map(({ user, person, held, isKnown }) => {
    const [first] = held;
    const role = store.get(roles, first.RoleId)!;
    return {
      Id: person.Id,
      MemberShipId: user.Id,
      FullName: isKnown ? fullName(person.Name, call.churchService) : user.Email,
      UserName: isKnown ? user.UserName : user.Email,
      PhotoPath: shownPhoto(isKnown && showsPhotos ? person : {}),
      RoleType: role.RoleType,
      RoleName: roleName(call, role),
      ChurchServiceName: store.get(churchServices, first.ChurchServiceId)!.Name,
      Groups: first.GroupIds.flatMap((id) => store.get(groups, id)?.Name ?? []).join(', '),
      LastAccessDate: isKnown && user.LastAccessDate ? momentText(new Date(user.LastAccessDate)) : null,
      IsOwnerUser: role.Slug === DefaultRoles.Owner,
      CanEditUser: isKnown && (user.Id === call.user.Id ? call.isAdministrator : mayManage(call, first, Permissions.Edit)),
      CanDeleteUser: held.every((one) => mayManage(call, one, Permissions.Delete)),
      UserStatus: first.Status,
    };
  });
}
