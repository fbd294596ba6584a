import { Constants } from '@app/core/constants/constants';
import { AdvancedSearchUserStatus, RoleType, ServiceType } from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import type { LightMembersRequest } from '@app/people/records/merge-members.service';
import { waitForAnswerAboutPeople } from '../account/password-reset';
import { roles } from '../account/records';
import { roleName } from '../account/role-names';
import { accountOf, placesOf, withDescendants, withParents } from '../admin/hierarchy';
import { isKnown, knownName, knownServices } from '../admin/known-services';
import { calendarChoices } from '../events/choices';
import { Bare, NotAllowed } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, either, get, may, post, staff } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { shownPhoto } from '../shared/photo';
import { addressText } from './address-text';
import { deaconRankList, gradeList, groupList } from './choice-lists';
import { familyItems } from './family';
import { fieldName } from './field-names';
import { SystemField } from './field-parts';
import { targetServices } from './list-changes';
import { LookupList, lookupList } from './lookups';
import { fieldConfigurations, readableFields, readableFieldsOf } from './member-fields';
import { fullName } from './names';
import { personChoice } from './person-choice';
import { existingPerson } from './person-methods';
import { areas, countryList, stateList } from './places';
import { people, Person } from './records';
import { savedSearches } from './saved-searches';
import { currentPeople, isInScope, mayBringIn } from './scope';
import { searchTest } from './search';

const { Constructs, Permissions } = Constants.Security;

const MOST_CHOICES = 20;
const LOCAL_DIGITS = 9;

const ALL: Text = { en: 'All', ar: 'الكل' };

const userStatuses: [AdvancedSearchUserStatus, Text][] = [
  [AdvancedSearchUserStatus.All, ALL],
  [AdvancedSearchUserStatus.Invited, { en: 'Invited', ar: 'تمت الدعوة' }],
  [AdvancedSearchUserStatus.Pending, { en: 'Pending', ar: 'قيد الانتظار' }],
  [AdvancedSearchUserStatus.InvitationFailed, { en: 'Invitation failed', ar: 'فشلت الدعوة' }],
  [AdvancedSearchUserStatus.LoggedIn, { en: 'Logged in', ar: 'تم تسجيل الدخول' }],
];

const mayRead = may(Constructs.Members, Permissions.Read);
/** A priest or a treasurer finds the person whom a form is about, without reading what else the church knows of people. */
const mayFindPeople = either(
  mayRead,
  ...[Constructs.Confessions, Constructs.WaitingList, Constructs.FollowUp, Constructs.ScheduleDates].map((construct) =>
    may(construct, Permissions.Add, Permissions.Edit),
  ),
  may(Constructs.Contributions, Permissions.Add, Permissions.Edit, Permissions.Envelopes),
  may(Constructs.ScheduleDates, Permissions.Reports),
);
const mayEditContacts = may(Constructs.contacts, Permissions.Add, Permissions.Edit);
const mayAddPeople = either(may(Constructs.Members, Permissions.Add), may(Constructs.Ministry, Permissions.AddMembers));
const mayLookUp = either(
  may(Constructs.Members, Permissions.Read, Permissions.Merge),
  may(Constructs.Ministry, Permissions.AddMembers),
  may(Constructs.Groups, Permissions.Add, Permissions.Edit),
);

const lightSearch = is.record({
  SearchText: is.text(),
  IncludeArchived: is.flag,
  ExcludedMembersIds: is.ids,
  SearchInAccount: is.flag,
} satisfies is.FieldsOf<LightMembersRequest>);

type Likeness = (person: Readonly<Person>) => boolean | number;

/** Lists of people, groups and choices that forms, filters and pickers ask for. */
export const lookupMethods: Controller = {
  ListMembersByName: similar('searchName', 'Name', (_, name) => {
    const typed = plainText(name).split(' ');
    return ({ Name: { FirstName, SecondName, ThirdName, FourthName } }) => {
      const own = plainText([FirstName, SecondName, ThirdName, FourthName].join(' ')).split(' ');
      // A record may lack the middle name.
      const lacksSome = own.length > 1 && own[0] === typed[0] && own.every((word) => typed.includes(word));
      return typed.every((word) => own.includes(word)) ? 2 : Number(lacksSome);
    };
  }),
  ListMembersByEmail: similar(
    'searchEmail',
    'Email',
    (_, email) => (person) => person.Email.toLowerCase() === email.toLowerCase(),
  ),
  ListMembersByMobile: similar('mobileNumber', 'Mobile', (_, mobile) => {
    const wanted = localNumber(mobile);
    return (person) => wanted !== '' && localNumber(person.Mobile) === wanted;
  }),
  ListMembersBySSN: similar('ssn', 'SSN', (_, ssn) => (person) => person.SSN === ssn),

  ListLightMembers: get(mayFindPeople, (call) => {
    const isFound = searchTest(call.text('text'), call.churchService, readableFields(call));
    const chosenId = call.number('mId');
    const everybody = currentPeople(call.store, call.access!);
    const found = everybody.filter((person) => person.Id !== chosenId && isFound(person)).slice(0, MOST_CHOICES);
    const chosen = everybody.filter((person) => person.Id === chosenId);
    return new Bare([...chosen, ...found].map((person) => personChoice(call, person)));
  }),
  ListLightMembersByName: post(mayLookUp, listLightMembers),
  ListLightMembersWithMetaData: post(mayLookUp, listLightMembers),

  GetMemberFamily: get(mayRead, (call) => familyItems(call, existingPerson(call, call.number('memberId')))),

  // Lists of gifts, confessions and attendance are filtered by group, too.
  ListGroups: get(staff, (call) => groupList(call)),
  ListGroupsWithAll: get(mayRead, (call) => groupList(call)),
  ListMinistries: get(mayRead, ministryList),

  InitMembersGrid: get(staff, (call) => {
    const groups = groupList(call);
    const targets = targetServices(call).map(({ churchService: service, role }) => ({
      ChurchServiceId: service.Id,
      ChurchServiceName: service.Name,
      ParentChurchServiceName: knownName(call, service.ParentId),
      RoleType: role.RoleType,
    }));
    return {
      HasGroups: groups.length > 0,
      ChurchServicesTreeForCopy: targets,
      ChurchServicesTreeForMove: targets,
      ...(call.flag('includeGroups') && { Groups: groups }),
    };
  }),

  InitMembersPage: get(mayRead, (call) => ({
    GroupsList: groupList(call),
    CountOfMembers: currentPeople(call.store, call.access!).length,
    CanSeeAddExistingPeopleOption: withDescendants(call.store, accountOf(call.store, call.churchService)).length > 1,
  })),

  LoadAdvancedSearchLists: get(mayRead, (call) => {
    const { store, churchService } = call;
    const accountId = accountOf(store, churchService).Id;
    const all = { Key: 0, Value: call.say(ALL) };
    const list = (name: LookupList) => lookupList(store, accountId, name);
    const states = stateList(churchService.CountryId);
    const stateIds = new Set(states.map((state) => state.Key));
    return {
      AreasList: [{ Id: 0, Name: call.say(ALL), CityId: 0 }, ...store.all(areas).filter((area) => stateIds.has(area.CityId))],
      Cities: [all, ...states],
      Countries: countryList(call.language, churchService.CountryId),
      MinistriesList: ministryList(call),
      Calendars: calendarChoices(call).map(({ Id, Name }) => ({ Key: Id, Value: Name })),
      ChurchList: list('Churches'),
      EducationTypesList: list('EducationTypes'),
      EducationPlacesList: list('EducationPlaces'),
      QualificationsList: list('Qualifications'),
      JobsList: list('Jobs'),
      GradesList: gradeList(call),
      RanksOfDeaconsList: deaconRankList(call),
      RolesList: store
        .all(roles)
        .filter((role) => role.AccountId === accountId)
        .map((role) => ({ Key: role.Id, Value: roleName(call, role) })),
      UserInvitationStatusList: userStatuses.map(([Key, text]) => ({ Key, Value: call.say(text) })),
      MissingDataList: fieldConfigurations(store, churchService, call.access!.role)
        .filter(
          (field) => field.CanRead && !field.IsCustomField && !['Name', 'Note', 'FamilyMember'].includes(field.ColumnKeyString),
        )
        .map((field) => ({ Key: field.ColumnKeyString, Value: fieldName(call, field) })),
      SavedFilters: call.flag('excludeSavedFilters') ? [] : savedSearches(call).map(({ Id, Name }) => ({ Key: Id, Value: Name })),
    };
  }),

  GetAdvancedFilterById: get(
    mayRead,
    (call) => savedSearches(call).find((search) => search.Id === call.number('Id'))?.Parameters,
  ),
};

/**
 * People who may be the same as the one being typed in, here or in the church services above; for whoever may take people
 * from there, also in the diocese. What the caller may not read of them is neither told nor finds them, and whoever looks
 * after contacts alone finds only these. The greatest likeness comes first.
 */
function similar(key: string, field: SystemField, testFor: (call: Call, text: string) => Likeness) {
  return get(either(mayRead, mayEditContacts), (call) => {
    const { store, churchService, access } = call;
    const isLeader = access!.role.RoleType === RoleType.GroupLeader;
    const text = call.text(key);
    // The name of somebody outside their groups helps against a second record, but isn't there to try numbers on.
    if (isLeader && text && field !== 'Name') waitForAnswerAboutPeople(call, String(call.user.Id));
    const likeness = text ? testFor(call, text) : () => false;
    const isReadable = readableFieldsOf(call);
    const isShown = (person: Readonly<Person>, shown: SystemField) =>
      isReadable(person, shown) && !(isLeader && !isInScope(person, access!));
    const takesFromAbove = mayAddPeople(call) && mayBringIn(access!);
    const searched = takesFromAbove ? withParents(store, churchService) : placesOf(store, churchService);
    const distanceOf = (person: Readonly<Person>) => searched.findIndex(({ Id }) => person.ChurchServiceIds.includes(Id));
    const found = store
      .all(people)
      .filter((person) => distanceOf(person) >= 0 && !person.IsDeleted)
      // Whoever waits for approval elsewhere can't be taken from there yet.
      .filter((person) => !person.IsPendingApproval || distanceOf(person) === 0)
      .filter((person) => person.Id !== call.number('excludedMemberId') && isReadable(person, field) && likeness(person))
      .sort((a, b) => Number(likeness(b)) - Number(likeness(a)) || distanceOf(a) - distanceOf(b))
      .slice(0, MOST_CHOICES);
    return new Bare(
      found.map((person) => ({
        Id: person.Id,
        Name: nameOf(call, person),
        Photo: shownPhoto(isShown(person, 'Photo') ? person : {}),
        Mobile: isShown(person, 'Mobile') ? person.Mobile : null,
        CanAccessMemberDashboard: mayRead(call) && isInScope(person, access!),
        ShowPullFromParentServiceButton: mayAddPeople(call) && !person.ChurchServiceIds.includes(churchService.Id),
        IsArchived: person.IsArchived,
      })),
    );
  });
}

/** People to add to a group or, from the whole account, to the church service. */
function listLightMembers(call: Call): Bare {
  const { SearchText, IncludeArchived, ExcludedMembersIds, SearchInAccount } = call.read(lightSearch);
  const { store, churchService } = call;
  if (SearchInAccount && !mayAddPeople(call)) throw new NotAllowed();
  const accountId = accountOf(store, churchService).Id;
  const access = call.access!;
  const isReadable = readableFields(call);
  // Of somebody outside their groups, a group leader learns the name alone, and finds them by nothing else.
  const isHidden = (person: Readonly<Person>) => access.role.RoleType === RoleType.GroupLeader && !isInScope(person, access);
  const [byName, byAnything] = [
    searchTest(SearchText, churchService, () => false),
    searchTest(SearchText, churchService, isReadable),
  ];
  const isFound = (person: Readonly<Person>) => (isHidden(person) ? mayBringIn(access) && byName(person) : byAnything(person));
  const found = store
    .all(people)
    .filter((person) => (SearchInAccount ? person.AccountId === accountId : person.ChurchServiceIds.includes(churchService.Id)))
    .filter(
      (person) => !person.IsDeleted && !person.IsContact && !person.IsPendingApproval && (IncludeArchived || !person.IsArchived),
    )
    .filter((person) => !ExcludedMembersIds.includes(person.Id) && isFound(person))
    .slice(0, MOST_CHOICES);
  const isShown = (person: Readonly<Person>, field: SystemField) => isReadable(field) && !isHidden(person);
  return new Bare(
    found.map((person) => ({
      Id: person.Id,
      Name: nameOf(call, person),
      Photo: shownPhoto(isShown(person, 'Photo') ? person : {}),
      Birthday: isShown(person, 'BirthDate') ? person.Birthdate : null,
      Mobile: isShown(person, 'Mobile') ? person.Mobile : null,
      Address: isShown(person, 'AddressLine') ? addressText(person.Address) : '',
      Churches: knownServices(call, person.ChurchServiceIds).map(({ Name }) => Name),
    })),
  );
}

function ministryList(call: Call) {
  return withDescendants(call.store, call.churchService)
    .filter((service) => service.ServiceType === ServiceType.Ministry && service !== call.churchService && isKnown(call, service))
    .map(({ Id, Name, ParentId }) => ({ Key: Id, Value: Name, Description: knownName(call, ParentId) }));
}

function nameOf({ churchService }: Call, person: Readonly<Person>): string {
  return fullName(person.Name, churchService);
}

/** The digits that are the same with and without the country's code. */
function localNumber(mobile: string | null): string {
  return (mobile ?? '').replace(/\D/g, '').slice(-LOCAL_DIGITS);
}
