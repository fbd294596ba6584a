import dayjs from 'dayjs';
import { Constants } from '@app/core/constants/constants';
import { BirthdateFormat, FamilyRole, GroupPrivacy, MemberDirectoryVisibilityType, MemberFieldKey } from '@app/core/enums/enums';
import type { MemberFieldConfiguration as Field } from '@app/core/state/member-fields';
import { typedTest } from '@app/core/utilities/spelling.utility';
import type { MemberDirectoryEntry, MemberDirectorySettingsVm } from '@app/member/directory/directory-records';
import { directoryOf, memberRole } from '../account/access';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post, signedIn } from '../framework/method';
import { personFields } from '../framework/person-fields';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { fieldName } from '../people/field-names';
import { addressFields, copyField, SystemField } from '../people/field-parts';
import { changePeople } from '../people/list-changes';
import { fieldConfigurations } from '../people/member-fields';
import { memberVm } from '../people/member-record';
import { fullName } from '../people/names';
import { emptyPerson } from '../people/new-person';
import { fieldIds, onlyValues } from '../people/own-fields';
import { groups, people, Person } from '../people/records';
import { currentPeople, isWaiting } from '../people/scope';
import { cleanName, cleanText } from '../people/search';
import { shownPhoto } from '../shared/photo';

const { Constructs, Permissions } = Constants.Security;

/** The fields that a person keeps out of the directory. */
interface DirectoryChoice extends Stored {
  MemberId: number;
  HiddenFieldIds: number[];
}

const directoryChoices = kind<DirectoryChoice>('directoryChoice');
personFields(directoryChoices, { MemberId: 'remove' });

const texts = {
  closed: { en: 'The member directory is not available.', ar: 'دليل الأعضاء غير متاح.' },
  waiting: { en: 'The directory opens once your account is approved.', ar: 'يُتاح الدليل بعد الموافقة على حسابك.' },
  notListed: { en: 'This person is not in the directory.', ar: 'هذا الشخص غير موجود في الدليل.' },
  saved: { en: 'Your changes were saved.', ar: 'تم حفظ التغييرات.' },
} satisfies Record<string, Text>;

const sentSettings = is.record({
  MemberId: is.id,
  HideMeFromMemberDirectory: is.flag,
  MemberDirectoryFieldSettings: is.list(is.record({ FieldId: is.id, IsShown: is.flag })),
} satisfies is.FieldsOf<MemberDirectorySettingsVm>);

const idOf = (field: Field) => field.FieldConfigurationDto.ChurchServiceMemberFieldId;

/** What members see of each other. Whoever and whatever is hidden never leaves the service. */
export const directoryController: Controller = {
  '': get(signedIn, (call) => (call.rest ? profile(call) : entries(call))),
};

export const directorySettingsController: Controller = {
  '': get(signedIn, (call): MemberDirectorySettingsVm => {
    const person = call.ownPerson(call.id);
    const shows = showing(call);
    return {
      MemberId: person.Id,
      HideMeFromMemberDirectory: person.UnsubscribeFromMemberDirectory,
      MemberDirectoryFieldSettings: optionalFields(call).map((field) => ({
        FieldId: idOf(field),
        Name: fieldName(call, field),
        IsShown: shows(person, idOf(field)),
      })),
    };
  }),

  Update: post(may(Constructs.MyProfile, Permissions.Edit), (call) => {
    const { store } = call;
    const { MemberId, HideMeFromMemberDirectory, MemberDirectoryFieldSettings: sent } = call.read(sentSettings);
    const person = call.ownPerson(MemberId);
    const fields = fieldConfigurations(store, call.churchService);
    if (!fields.find((field) => idOf(field) === MemberFieldKey.HideFromMemberDirectory)?.CanManageOnProfile)
      throw new NotAllowed();

    // A field that the church has taken out of the directory stays hidden for the day that it comes back.
    const shows = showing(call);
    const HiddenFieldIds = [...new Set([...hiddenFields(call, person), ...optionalFields(call).map(idOf)])].filter(
      (id) => !(sent.find(({ FieldId }) => FieldId === id)?.IsShown ?? shows(person, id)),
    );
    store.removeWhere(directoryChoices, (one) => one.MemberId === person.Id);
    store.add(directoryChoices, { MemberId: person.Id, HiddenFieldIds });
    if (person.UnsubscribeFromMemberDirectory !== HideMeFromMemberDirectory) {
      changePeople(call, [person], 'update', () => ({ UnsubscribeFromMemberDirectory: HideMeFromMemberDirectory }));
    }
    return new Success(true, { message: texts.saved });
  }),
};

function entries(call: Call): MemberDirectoryEntry[] {
  const { churchService: service } = call;
  const shows = showing(call);
  const isNamed = typedTest(cleanText(call.text('searchText')));
  const { compare } = new Intl.Collator(call.language || 'en');
  return listedPeople(call)
    .map((person) => {
      const hasFamily = shows(person, MemberFieldKey.FamilyMember);
      return {
        Id: person.Id,
        FullName: fullName(person.Name, service),
        CleanedFullName: cleanName(person, service),
        PhotoPath: shownPhoto(shows(person, MemberFieldKey.Photo) ? person : {}),
        Mobile: (shows(person, MemberFieldKey.Mobile) && person.Mobile) || '',
        Email: shows(person, MemberFieldKey.Email) ? person.Email : '',
        FamilyId: hasFamily ? person.FamilyId : null,
        FamilyRole: hasFamily ? person.FamilyRole : FamilyRole.NotInFamily,
      };
    })
    .filter(({ CleanedFullName }) => isNamed(CleanedFullName))
    .sort((a, b) => compare(a.FullName, b.FullName));
}

function profile(call: Call) {
  const { store, churchService: service } = call;
  const listed = listedPeople(call);
  const person = listed.find(({ Id }) => Id === call.id);
  if (!person) throw new Refusal(texts.notListed);

  const shows = showing(call);
  // "Address" stands for all of its parts.
  const hidesAddress = hiddenFields(call, person).includes(MemberFieldKey.Address);
  const isOfAddress = ({ ColumnKeyString: key }: Field) => addressFields.includes(key as SystemField);
  const fields = fieldConfigurations(store, service).filter(
    (field) => shows(person, idOf(field)) && !(hidesAddress && isOfAddress(field)),
  );
  const shown = {
    ...emptyPerson(store, service),
    ...onlyValues(
      person,
      fieldIds(fields, () => true),
    ),
    Id: person.Id,
  };
  for (const field of fields) if (!field.IsCustomField) copyField(field.ColumnKeyString as SystemField, person, shown);
  const format = rulesOf(call).BirthdateFormat;
  // A point on the map would tell the parts of the address that are hidden.
  const Address = { ...shown.Address, Latitude: null, Longitude: null, GeoFormattedAddress: '' };
  const Birthdate = shown.Birthdate && birthdateAs(format, shown.Birthdate, call.today);
  const record = memberVm(
    call,
    { ...shown, Name: person.Name, Address, Birthdate, FamilyId: null, RelatedFamilyIds: [] },
    'directory',
  );

  const relatives = listed.filter(
    (one) =>
      person.FamilyId &&
      one.FamilyId === person.FamilyId &&
      [one, person].every((each) => shows(each, MemberFieldKey.FamilyMember)),
  );
  const FamilyMembers = relatives.map((one) => ({
    FamilyRole: one.FamilyRole,
    Name: fullName(one.Name, service),
    IsCurrentMember: one === person,
    MemberId: one.Id,
    FamilyId: one.FamilyId,
    PhotoPath: shows(one, MemberFieldKey.Photo) ? one.PhotoPath : null,
  }));
  const RecordInfoViewModel = { ...record.Model.RecordInfoViewModel, CreatedOn: null, LastModifiedOn: null };
  const Model = { ...record.Model, FamilyMembers, RecordInfoViewModel, IsUser: false, IsStaffUser: false, MemberShipId: 0 };
  const ofStaff = { MemberFirstAttendance: null, CanChangeHomeChurch: false, LastHomeChurchChangeDate: null };
  return { Member: { ...record, Model, ...ofStaff }, BirthdateFormat: format };
}

/** A day that reads as the church shows birthdays, and tells no more than that. */
function birthdateAs(format: BirthdateFormat, day: string, today: string): string {
  const LEAP_YEAR = 2000;
  if (format === BirthdateFormat.FullDate) return day;
  if (format === BirthdateFormat.MonthAndDay) return LEAP_YEAR + day.slice(4);
  return dayjs(today).subtract(dayjs(today).diff(day, 'year'), 'year').subtract(1, 'month').format('YYYY-MM-DD');
}

function rulesOf({ store, churchService }: Call) {
  return directoryOf(memberRole(store, churchService));
}

function listedPeople(call: Call): Readonly<Person>[] {
  const { IsEnabled, Visibility } = rulesOf(call);
  const me = call.store.get(people, call.user.MemberId);
  if (!IsEnabled) throw new Refusal(texts.closed);
  if (isWaiting(call)) throw new Refusal(texts.waiting);
  const shared = me?.GroupIds.filter((id) => call.store.get(groups, id)?.Privacy === GroupPrivacy.Members);
  const isNear = (person: Readonly<Person>) =>
    Visibility === MemberDirectoryVisibilityType.Account ||
    person.Id === me?.Id ||
    person.GroupIds.some((id) => shared?.includes(id));
  return currentPeople(call.store, call.access!).filter((person) => !person.UnsubscribeFromMemberDirectory && isNear(person));
}

/** Everybody who is listed shows the name. */
function optionalFields({ store, churchService }: Call): Field[] {
  return fieldConfigurations(store, churchService).filter(
    (field) => field.CanReadOnMemberDirectory && idOf(field) !== MemberFieldKey.Name,
  );
}

function hiddenFields({ store }: Call, { Id }: Readonly<Person>): number[] {
  return store.all(directoryChoices).flatMap((one) => (one.MemberId === Id ? one.HiddenFieldIds : []));
}

/** Tells whether the church and the person both let others see a field. */
function showing(call: Call): (person: Readonly<Person>, fieldId: number) => boolean {
  const offered = new Set(optionalFields(call).map(idOf));
  const hidden = new Map<number, number[]>();
  // Two people who were merged bring a choice each.
  for (const { MemberId, HiddenFieldIds } of call.store.all(directoryChoices)) {
    hidden.set(MemberId, [...(hidden.get(MemberId) ?? []), ...HiddenFieldIds]);
  }
  return ({ Id }, fieldId) => offered.has(fieldId) && !hidden.get(Id)?.includes(fieldId);
}
