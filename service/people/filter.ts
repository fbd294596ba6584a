import { Constants } from '@app/core/constants/constants';
import {
  AdvancedSearchUserStatus,
  FamilyRole,
  FamilySearchType,
  Gender,
  GroupSearchType,
  MainChurchOption,
  MemberDirectoryStatus,
  MemberEmailType,
  MemberPhotoSearchType,
  MemberTextStatus,
  MobileNumberValidation,
  ServiceType,
  UsersSearchType,
} from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import { roleAssignments, User, users } from '../account/records';
import { isKnown, knownGroups } from '../admin/known-services';
import { churchServices } from '../admin/records';
import { attendedSince } from '../attendance/attended-since';
import { bookedSince } from '../booking/places';
import { latestConfessions } from '../confessions/history';
import { mayReadSome, visibleFollowUps } from '../follow-up/scope';
import { Call } from '../framework/call';
import { ageOn, daysFrom, dayText } from '../framework/days';
import { may, Right } from '../framework/method';
import { familiesOf } from './family';
import { fieldParts, getPart, SystemField } from './field-parts';
import { CustomCriterion, MemberFilter } from './filter-fields';
import { fieldConfigurations, readableFields } from './member-fields';
import { memberNotes } from './notes';
import { fieldIds, valueOf } from './own-fields';
import { Person } from './records';
import { searchTest } from './search';

type Days = number | null;
type Day = string | null;

type Filter = Partial<MemberFilter>;
type Test = (person: Readonly<Person>) => boolean;
type Criterion = (filter: Filter, call: Call) => Test | undefined;

// The records hold moments in UTC, which in the evening or at night is another day.
const createdDay = ({ CreatedOn }: Readonly<Person>): string => dayText(new Date(CreatedOn));
const modifiedDay = ({ LastModifiedOn }: Readonly<Person>): string => dayText(new Date(LastModifiedOn));

const { Constructs, Permissions } = Constants.Security;

const customCriteria = [
  'CustomFieldTexts',
  'CustomFieldLists',
  'CustomFieldNumbers',
  'CustomFieldDates',
  'CustomFieldAttachments',
] as const satisfies (keyof MemberFilter)[];

const VALID_MOBILE = /^\+?[\d\s()-]{8,}$/;

/** The field that a criterion asks about. Whoever may not read it finds nobody by it. */
const askedFields: Partial<Record<keyof MemberFilter, SystemField>> = {
  FamilySearchType: 'FamilyMember',
  FamilyRoles: 'FamilyMember',
  GroupSearchType: 'GroupName',
  Gender: 'Gender',
  MemberPhotoSearchType: 'Photo',
  BirthdateFrom: 'BirthDate',
  BirthdateTo: 'BirthDate',
  AgeFrom: 'BirthDate',
  AgeTo: 'BirthDate',
  SocialStatus: 'SocialStatus',
  MarriageDateFrom: 'MarriageDate',
  MarriageDateTo: 'MarriageDate',
  MarriageFrom: 'MarriageDate',
  MarriageTo: 'MarriageDate',
  MobileNumberValidation: 'Mobile',
  MemberTextStatus: 'Mobile',
  MemberEmailType: 'Email',
  MemberDirectoryStatus: 'HideFromMemberDirectory',
  Telephone: 'Telephone',
  CityId: 'CityName',
  AreaId: 'AreaName',
  AddressLine: 'AddressLine',
  ZipCode: 'ZipCode',
  JoinDateFrom: 'JoinDate',
  JoinDateTo: 'JoinDate',
  BaptismDateFrom: 'BaptismDate',
  BaptismDateTo: 'BaptismDate',
  BaptismLocation: 'BaptismLocation',
  SpiritualInfoChurchName: 'Church',
  SpiritualInfoFatherName: 'FatherName',
  DeaconRank: 'Deacon',
  WorkInfoJobName: 'Job',
  TalentsAndHobbies: 'TalentsAndHobbies',
  MemberEducationTypeInfoName: 'EducationType',
  MemberEducationPlaceInfoName: 'EducationPlace',
  MemberEducationQualificationInfoName: 'Qualification',
  GradeValues: 'Grades',
  GraduationYearFrom: 'Grades',
  GraduationYearTo: 'Grades',
};

const seesAttendance = may(Constructs.ScheduleDates, Permissions.ViewAttendance);
const seesBookings = may(Constructs.ScheduleDates, Permissions.Booking);
const seesAccounts = may(Constructs.Account, Permissions.Read);
const seesConfessions = may(Constructs.Confessions, Permissions.Read);

/** The right behind a criterion that asks about no field. */
const askedRights: Partial<Record<keyof MemberFilter, Right>> = {
  AttendAtLeastOnceSince: seesAttendance,
  DidntAttendSince: seesAttendance,
  BookAtLeastOnceSince: seesBookings,
  DidntBookSince: seesBookings,
  UsersSearchType: seesAccounts,
  UserRolesIds: seesAccounts,
  AdvancedSearchUserStatus: seesAccounts,
  ConfessionMoreThan: seesConfessions,
  DidntFollowedUpSince: mayReadSome,
};

const criteria: Criterion[] = [
  // Family, church, ministries and groups
  ({ FamilyRoles = [] }) => when(FamilyRoles.length, (person) => FamilyRoles.includes(person.FamilyRole)),
  ({ MainChurchOption: church }, { churchService }) =>
    when(
      church && church !== MainChurchOption.All,
      (person) => isOwn(person, churchService.Id) === (church === MainChurchOption.MyChurch),
    ),
  (filter, call) => {
    if (!filter.MinistrySearchType) return undefined;
    const ministries = new Set(
      call.store
        .all(churchServices)
        .filter((service) => service.ServiceType === ServiceType.Ministry && isKnown(call, service))
        .map((service) => service.Id),
    );
    return membership(filter.MinistrySearchType, filter.Ministries, filter.OnlyExistInTheSelectedMinistries, (one) =>
      one.ChurchServiceIds.filter((id) => ministries.has(id)),
    );
  },
  (filter, call) => {
    if (!filter.GroupSearchType) return undefined;
    const seen = knownGroups(call);
    return membership(filter.GroupSearchType, filter.Groups, filter.OnlyExistInTheSelectedGroup, (one) =>
      one.GroupIds.filter((id) => seen.has(id)),
    );
  },

  // The person
  ({ Gender: genders = [Gender.All] }) =>
    when(genders.length > 0 && !genders.includes(Gender.All), (person) => genders.includes(person.Gender)),
  ({ MemberPhotoSearchType: photo }) =>
    when(photo, (one) => Boolean(one.PhotoPath) === (photo === MemberPhotoSearchType.HasPhoto)),
  ({ BirthdateFrom, BirthdateTo }) => days(BirthdateFrom, BirthdateTo, (person) => person.Birthdate),
  ({ AgeFrom, AgeTo }, { now }) => years(now, AgeFrom, AgeTo, (person) => person.Birthdate),
  ({ SocialStatus: status }) => when(status, (person) => person.SocialStatus === status),
  ({ MarriageDateFrom, MarriageDateTo }) => days(MarriageDateFrom, MarriageDateTo, (person) => person.MarriageDate),
  ({ MarriageFrom, MarriageTo }, { now }) => years(now, MarriageFrom, MarriageTo, (person) => person.MarriageDate),

  // The record
  ({ CreationDateFrom, CreationDateTo }) => days(CreationDateFrom, CreationDateTo, createdDay),
  ({ CreatedSinceDays }, { now }) => since(now, CreatedSinceDays, createdDay),
  ({ LastModifiedDateFrom, LastModifiedDateTo }) => days(LastModifiedDateFrom, LastModifiedDateTo, modifiedDay),
  ({ LastModifiedSinceDays }, { now }) => since(now, LastModifiedSinceDays, modifiedDay),
  ({ MissingDataList = [] }) =>
    when(MissingDataList.length, (person) => MissingDataList.every((field) => isMissing(person, field as SystemField))),

  // Reaching people
  ({ MobileNumberValidation: wanted }) => when(wanted, (person) => mobileState(person) === wanted),
  ({ MemberTextStatus: wanted }) => when(wanted, (one) => one.UnsubscribeSms === (wanted === MemberTextStatus.DoNotText)),
  ({ MemberEmailType: wanted }) => when(wanted, (one) => one.UnsubscribeEmails === (wanted === MemberEmailType.DoNotEmail)),
  ({ MemberDirectoryStatus: wanted }) =>
    when(wanted, (one) => one.UnsubscribeFromMemberDirectory === (wanted === MemberDirectoryStatus.HideFromMemberDirectory)),
  ({ Telephone }) => contains(Telephone, (person) => person.Telephone),

  // Address. A state is only asked for with the city or alone; the country of the form is no criterion of its own.
  ({ CityId }) => when(CityId, (person) => person.Address.CityId === CityId),
  ({ AreaId }) => when(AreaId, (person) => person.Address.AreaId === AreaId),
  ({ AddressLine }) => contains(AddressLine, (person) => person.Address.AddressLine),
  ({ ZipCode }) => contains(ZipCode, (person) => person.Address.ZipCode),

  // Church life
  ({ JoinDateFrom, JoinDateTo }) => days(JoinDateFrom, JoinDateTo, (person) => person.JoinDate),
  ({ BaptismDateFrom, BaptismDateTo }) => days(BaptismDateFrom, BaptismDateTo, (person) => person.BaptismDate),
  ({ BaptismLocation }) => contains(BaptismLocation, (person) => person.BaptismLocation),
  ({ SpiritualInfoChurchName }) => contains(SpiritualInfoChurchName, (person) => person.SpiritualInfo.Church.Name),
  ({ SpiritualInfoFatherName }) => contains(SpiritualInfoFatherName, (person) => person.SpiritualInfo.FatherName),
  ({ DeaconRank }) =>
    when(isNumber(DeaconRank), ({ SpiritualInfo }) => Boolean(SpiritualInfo.IsDeacon) && SpiritualInfo.Rank === DeaconRank),
  ({ DidntFollowedUpSince }, call) => {
    if (!DidntFollowedUpSince) return undefined;
    const from = daysAgo(call.now, DidntFollowedUpSince);
    const followed = new Set(
      visibleFollowUps(call)
        .filter((one) => one.IsDone && one.Date >= from)
        .map((one) => one.MemberId),
    );
    return (person) => !followed.has(person.Id);
  },
  ({ Notes }, call) => {
    const found =
      Notes &&
      new Set(
        memberNotes(call)
          .filter((note) => includesText(note.Note, Notes))
          .map((note) => note.MemberId),
      );
    return found ? (person) => found.has(person.Id) : undefined;
  },

  // Attendance
  ({ AttendAtLeastOnceSince: count, CalendarsForEventsAttendance: calendars }, call) => {
    const came = count ? attendedSince(call, daysAgo(call.now, count), calendars) : undefined;
    return came && ((person) => came.has(person.Id));
  },
  ({ DidntAttendSince: count, CalendarsForEventsAttendance: calendars }, call) => {
    const came = count ? attendedSince(call, daysAgo(call.now, count), calendars) : undefined;
    return came && ((person) => !came.has(person.Id));
  },

  ({ BookAtLeastOnceSince: count, CalendarsForEventsAttendance: calendars }, call) => {
    const booked = count ? bookedSince(call, daysAgo(call.now, count), calendars) : undefined;
    return booked && ((person) => booked.has(person.Id));
  },
  ({ DidntBookSince: count, CalendarsForEventsAttendance: calendars }, call) => {
    const booked = count ? bookedSince(call, daysAgo(call.now, count), calendars) : undefined;
    return booked && ((person) => !booked.has(person.Id));
  },

  // Work and education
  ({ WorkInfoJobName }) => contains(WorkInfoJobName, (person) => person.WorkInfo.Job.Name),
  ({ TalentsAndHobbies }) => contains(TalentsAndHobbies, (person) => person.TalentsAndHobbies),
  ({ MemberEducationTypeInfoName: name }) => contains(name, (person) => person.EducationInfo.EducationType.Name),
  ({ MemberEducationPlaceInfoName: name }) => contains(name, (person) => person.EducationInfo.EducationPlace.Name),
  ({ MemberEducationQualificationInfoName: name }) => contains(name, (person) => person.EducationInfo.Qualification.Name),
  ({ GradeValues = [] }) => when(GradeValues.length, (person) => GradeValues.includes(person.EducationInfo.GradeValue)),
  ({ GraduationYearFrom, GraduationYearTo }) =>
    numbers(GraduationYearFrom, GraduationYearTo, (person) => person.EducationInfo.GraduationYear),

  // Confession
  ({ ConfessionMoreThan: count }, call) => {
    const confessed = confessedSince(call, count);
    return confessed && ((person) => !confessed(person));
  },
  ({ ConfessAtLeastOnceSince: count }, call) => confessedSince(call, count),
  ({ NextConfessionDateFrom: from, NextConfessionDateTo: to }, call) => {
    const latestOf = from || to ? latestConfessions(call) : undefined;
    return latestOf && days(from, to, (person) => latestOf(person)?.NextConfessionDate ?? null);
  },

  // Accounts
  ({ UsersSearchType: wanted }, { store }) => {
    const withAccount = wanted && new Set(store.all(users).map((user) => user.MemberId));
    return withAccount ? (person) => withAccount.has(person.Id) === (wanted === UsersSearchType.User) : undefined;
  },
  ({ UserRolesIds = [] }, { store }) => {
    if (UserRolesIds.length === 0) return undefined;
    const holders = new Set(
      store
        .all(roleAssignments)
        .filter((one) => UserRolesIds.includes(one.RoleId))
        .map((one) => one.UserId),
    );
    const found = new Set(
      store
        .all(users)
        .filter((user) => holders.has(user.Id))
        .map((user) => user.MemberId),
    );
    return (person) => found.has(person.Id);
  },
  ({ AdvancedSearchUserStatus: wanted, InvitationType: channel }, { store }) => {
    if (!wanted) return undefined;
    const isByChannel = (user: Readonly<User>) =>
      wanted !== AdvancedSearchUserStatus.InvitationFailed || !channel || user.Invitation?.Type === channel;
    const found = new Set(
      store
        .all(users)
        .filter((user) => statusOf(user) === wanted && isByChannel(user))
        .map((user) => user.MemberId),
    );
    return (person) => found.has(person.Id);
  },

  // The church's own fields
  ({ CustomFieldTexts = [] }) =>
    every(CustomFieldTexts, ({ Value }, value) => includesText(String(value ?? ''), String(Value ?? ''))),
  ({ CustomFieldLists = [] }) =>
    every(CustomFieldLists, ({ Value = [] }, value) =>
      [...Value].some((key) => ((value as number[]) ?? []).includes(Number(key))),
    ),
  ({ CustomFieldNumbers = [] }) => every(CustomFieldNumbers, ({ From, To }, value) => isBetween(value, From, To)),
  ({ CustomFieldDates = [] }) => every(CustomFieldDates, ({ From, To }, value) => isBetween(value, From, To)),
  ({ CustomFieldAttachments = [] }) =>
    every(
      CustomFieldAttachments.filter((one) => typeof one.HasAttachment === 'boolean'),
      ({ HasAttachment }, value) => Boolean(value) === HasAttachment,
    ),
];

/** The people of a list that match its search text and, in an advanced search, all of its criteria. */
export function filtered(call: Call, everybody: readonly Readonly<Person>[], filter: Filter): Readonly<Person>[] {
  if (filter.IsAdvancedSearch && !mayAsk(call, filter)) return [];
  return matching(call, everybody, filter);
}

/** Whether the caller may read all that the criteria ask about; otherwise one search after another would spell it out. */
function mayAsk(call: Call, filter: Filter): boolean {
  const isFieldReadable = readableFields(call);
  const seesGroups = call.may(Constructs.Groups, Permissions.Read);
  const isReadable = (field: SystemField) => isFieldReadable(field) || (seesGroups && field === 'GroupName');
  const isAsked = (key: keyof MemberFilter) =>
    key === 'FamilySearchType' ? !!filter[key] : criteria.some((criterion) => criterion({ [key]: filter[key] }, call));
  const asked = Object.entries(askedFields) as [keyof MemberFilter, SystemField][];
  const askedOthers = Object.entries(askedRights) as [keyof MemberFilter, Right][];
  const missing = (filter.MissingDataList ?? []) as SystemField[];
  const ownFields = customCriteria.flatMap((key) => filter[key] ?? []).map((one) => Number(one.ChurchServiceMemberFieldId));
  const ownReadable = fieldIds(fieldConfigurations(call.store, call.churchService, call.access?.role), (field) => field.CanRead);
  return (
    asked.every(([key, field]) => isReadable(field) || !isAsked(key)) &&
    askedOthers.every(([key, right]) => right(call) || !isAsked(key)) &&
    missing.every(isReadable) &&
    ownFields.every((id) => ownReadable.has(id))
  );
}

/** As `filtered`, whatever the caller may read: for an answer about the caller's own person. */
export function matching(call: Call, everybody: readonly Readonly<Person>[], filter: Filter): Readonly<Person>[] {
  const tests = [searchTest(filter.SearchText ?? '', call.churchService, readableFields(call))];
  if (filter.IsAdvancedSearch) tests.push(...criteria.flatMap((criterion) => criterion(filter, call) ?? []));
  const found = everybody.filter((person) => tests.every((test) => test(person)));
  if (!filter.IsAdvancedSearch || !filter.FamilySearchType) return found;
  // A family may have contacts in it, and people of other church services or of groups that the user doesn't lead.
  const relatives = new Set(inFamilies(call, found, filter.FamilySearchType).map((person) => person.Id));
  return everybody.filter((person) => relatives.has(person.Id));
}

const familyRoles: Partial<Record<FamilySearchType, FamilyRole[]>> = {
  [FamilySearchType.Parents]: [FamilyRole.Primary, FamilyRole.Spouse],
  [FamilySearchType.Children]: [FamilyRole.Child],
};

/** Instead of the people themselves, the parents of those who are a family's children, or the children of the others. */
export function inFamilies(call: Call, found: Readonly<Person>[], search: FamilySearchType | undefined): Readonly<Person>[] {
  const roles = search && familyRoles[search];
  if (!roles) return found;
  const own = found.filter(({ FamilyRole: role }) => (role === FamilyRole.Child) === (search === FamilySearchType.Parents));
  const familyIds = new Set(own.map((person) => person.FamilyId).filter((id) => id !== null));
  return [...familiesOf(call, familyIds).values()]
    .flat()
    .filter((person) => roles.includes(person.FamilyRole) && !person.IsArchived);
}

function when(isAsked: unknown, test: Test): Test | undefined {
  return isAsked ? test : undefined;
}

function isOwn(person: Readonly<Person>, serviceId: number): boolean {
  return person.HomeChurchId === serviceId;
}

function membership(
  search: GroupSearchType | 0 | null | undefined,
  ids: number[] | null = [],
  onlyThese: boolean | undefined,
  of: (person: Readonly<Person>) => number[],
): Test | undefined {
  if (!search) return undefined;
  const chosen = (ids ?? []).map(Number);
  const isIn: Test = (person) => (chosen.length === 0 ? of(person).length > 0 : of(person).some((id) => chosen.includes(id)));
  if (search === GroupSearchType.Out) return (person) => !isIn(person);
  return (person) => isIn(person) && (!onlyThese || of(person).every((id) => chosen.includes(id)));
}

/** Days are compared as text; a criterion may carry a time of day. */
function days(from: Day | undefined, to: Day | undefined, of: (person: Readonly<Person>) => Day): Test | undefined {
  return when(from || to, (person) => isBetween(of(person)?.slice(0, 10), from?.slice(0, 10), to?.slice(0, 10)));
}

function years(
  today: Date,
  from: number | null | undefined,
  to: number | null | undefined,
  of: (person: Readonly<Person>) => Day,
): Test | undefined {
  return numbers(from, to, (person) => {
    const day = of(person);
    return day ? ageOn(today, day) : null;
  });
}

function numbers(
  from: number | null | undefined,
  to: number | null | undefined,
  of: (person: Readonly<Person>) => number | null,
): Test | undefined {
  // "50 to 30" means the same as "30 to 50".
  const [least, most] = isNumber(from) && isNumber(to) && from > to ? [to, from] : [from, to];
  return when(isNumber(least) || isNumber(most), (person) => isBetween(of(person), least, most));
}

function since(now: Date, count: Days | undefined, of: (person: Readonly<Person>) => string): Test | undefined {
  return when(count, (person) => of(person) >= daysAgo(now, count!));
}

function confessedSince(call: Call, count: Days | undefined): Test | undefined {
  if (!count) return undefined;
  const latestOf = latestConfessions(call);
  return since(call.now, count, (person) => latestOf(person)?.ConfessionDate ?? '');
}

function daysAgo(now: Date, count: number): string {
  return dayText(daysFrom(now, -count));
}

function contains(text: string | null | undefined, of: (person: Readonly<Person>) => string | null): Test | undefined {
  return when(text?.trim(), (person) => includesText(of(person) ?? '', text!));
}

function includesText(text: string, part: string): boolean {
  return plainText(text).includes(plainText(part));
}

function every(list: CustomCriterion[], test: (criterion: CustomCriterion, value: unknown) => boolean): Test | undefined {
  return when(list.length, (person) => list.every((one) => test(one, valueOf(person, Number(one.ChurchServiceMemberFieldId)))));
}

function isNumber(value: unknown): value is number {
  return typeof value === 'number';
}

/** An end that is not given is open; nothing lies between given ends but a value. */
function isBetween(value: unknown, from: unknown, to: unknown): boolean {
  const isOpen = (end: unknown) => end === null || end === undefined || end === '';
  if (isOpen(from) && isOpen(to)) return true;
  if (isOpen(value)) return false;
  const [comparable, first, last] = isNumber(value)
    ? [value, Number(from), Number(to)]
    : [String(value), String(from), String(to)];
  return (isOpen(from) || comparable >= first) && (isOpen(to) || comparable <= last);
}

function mobileState({ Mobile }: Readonly<Person>): MobileNumberValidation {
  if (!Mobile) return MobileNumberValidation.NotFound;
  return VALID_MOBILE.test(Mobile) ? MobileNumberValidation.Valid : MobileNumberValidation.Invalid;
}

export function isMissing(person: Readonly<Person>, field: SystemField): boolean {
  const parts = Object.hasOwn(fieldParts, field) ? fieldParts[field] : [];
  return parts.every((part) => {
    const value = getPart(person, part);
    if (Array.isArray(value)) return value.length === 0;
    return !(typeof value === 'object' && value ? (value as { Name?: string }).Name : value);
  });
}

/** Pending: the account was made by hand, without an invitation, and hasn't been used yet. */
function statusOf({ LastAccessDate, Invitation }: Readonly<User>): AdvancedSearchUserStatus {
  if (LastAccessDate) return AdvancedSearchUserStatus.LoggedIn;
  if (!Invitation) return AdvancedSearchUserStatus.Pending;
  return Invitation.HasFailed ? AdvancedSearchUserStatus.InvitationFailed : AdvancedSearchUserStatus.Invited;
}
