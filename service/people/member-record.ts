import { Constants } from '@app/core/constants/constants';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { isStaff } from '../account/access';
import { users } from '../account/records';
import { gradeUpdateDate } from '../admin/grade-day';
import { knownGroups, knownName, knownServices } from '../admin/known-services';
import { attendances } from '../attendance/records';
import { schedules } from '../events/records';
import { Call } from '../framework/call';
import { personChoices } from './choice-lists';
import { familyItems, relatedItems } from './family';
import { copyField, SystemField } from './field-parts';
import { lastHomeChurchChange, mayChangeHomeChurch } from './home-church';
import { fieldConfigurations, isOfContacts } from './member-fields';
import { fullName } from './names';
import { emptyAddress, emptyPerson } from './new-person';
import { fieldIds, onlyValues } from './own-fields';
import { callingCode, countryName } from './places';
import { HomeAddress, people, Person } from './records';

/** Whose rights count: those of staff on people or on contacts, or those of a member on the own profile or on others. */
export type View = 'staff' | 'contact' | 'profile' | 'directory';

export const isReadableFor: Record<View, (field: MemberFieldConfiguration) => boolean> = {
  staff: (field) => field.CanRead,
  contact: isOfContacts,
  profile: (field) => field.CanReadOnProfile,
  directory: (field) => field.CanReadOnMemberDirectory,
};

type PersonParts = Omit<Person, 'Id'> & { Id: number };

/** A person with everything that the person form shows beside them. */
export function memberVm(call: Call, person: PersonParts, view: View = 'staff') {
  const { store, churchService } = call;
  return {
    Model: memberModel(call, person, view),
    ...personChoices(call, person.Address),
    MemberFirstAttendance: firstAttendance(call, person.Id) ?? call.today,
    GradeUpdateDate: gradeUpdateDate(call),
    IsNativeNameAllowed: churchService.EnableNativeName,
    CanChangeHomeChurch: person.Id > 0 && mayChangeHomeChurch(call, person),
    LastHomeChurchChangeDate: lastHomeChurchChange(store, person.Id)?.Date ?? null,
  };
}

/** An empty record; the cities to choose from are those of the state given. */
export function newMemberVm(call: Call, stateId = 0) {
  const person = emptyPerson(call.store, call.churchService);
  if (stateId) person.Address = { ...person.Address, CityId: stateId, AreaId: null, AreaName: '' };
  return memberVm(call, { ...person, Id: 0 });
}

/** The record in which a person travels, without what the reader may not see. */
export function memberModel(call: Call, person: PersonParts, view: View) {
  const { store, churchService: service } = call;
  const seenGroups = knownGroups(call);
  const fields = fieldConfigurations(store, service, call.access?.role);
  const isReadable = isReadableFor[view];
  const readable = fields.filter((field) => !field.IsCustomField && isReadable(field)).map((field) => field.ColumnKeyString);
  const shown = emptyPerson(store, service);
  for (const field of readable) copyField(field as SystemField, person, shown);
  const { GroupIds, Address, ...own } = shown;
  const hasFamily = readable.includes('FamilyMember');
  const isReadableOfFamily = (field: SystemField) => readable.includes(field);
  return {
    ...own,
    ...onlyValues(person, fieldIds(fields, isReadable)),
    Id: person.Id,
    FullName: fullName(person.Name, service),
    PhotoFile: null,
    InternatinalNumber: internationalNumber(own.Mobile, Address.CountryId || service.CountryId),
    MainChurch: knownName(call, person.HomeChurchId),
    MemberMinistries: knownServices(call, person.ChurchServiceIds).map(({ Name }) => ({ MinistryName: Name })),
    SelectedGroupsIds: GroupIds.filter((id) => seenGroups.has(id)),
    Address: {
      Model: Address,
      // A wish of whoever saves the record: the form ticks it by itself.
      ApplyOnAllFamilyMembers: false,
      HasValue: hasAddress(Address, emptyAddress(service)),
      CountryName: countryName(Address.CountryId, call.language),
      IsInsideEgypt: Address.CountryId === Constants.Address.egyptCountryId,
    },
    ApplyPhoneToAllFamily: false,
    FamilyMembers: hasFamily ? familyItems(call, person, isReadableOfFamily) : [],
    RelatedFamilyMembers: hasFamily ? relatedItems(call, person, view, isReadableOfFamily) : [],
    IsContact: person.IsContact,
    IsPendingApproval: person.IsPendingApproval,
    IsArchived: person.IsArchived,
    IsTempDeleted: person.IsDeleted,
    ...accountFlags(call, person.Id),
    RecordInfoViewModel: recordInfo(call, person),
  };
}

/** Everybody starts with the church's own country and state, which say nothing. */
function hasAddress(address: HomeAddress, untouched: HomeAddress): boolean {
  return Object.keys(untouched).some((part) => {
    const value = address[part as keyof HomeAddress];
    return !!value && value !== untouched[part as keyof HomeAddress];
  });
}

function firstAttendance({ store }: Call, personId: number): string | undefined {
  const attended = personId ? store.all(attendances).filter((one) => one.MemberId === personId) : [];
  return attended.flatMap(({ ScheduleId }) => store.get(schedules, ScheduleId)?.Day ?? []).sort()[0];
}

/** As it is dialled from anywhere; a number without its country's code is taken for one of this country. */
export function internationalNumber(written: string | null, countryId: number): string {
  const number = (written ?? '').replace(/[^\d+]/g, '').replace(/^00/, '+');
  const code = callingCode(countryId);
  if (!number || !code || number.startsWith('+')) return number;
  // Spreadsheets drop the plus. No country's own numbers are as long as one with its code.
  const isWhole = number.startsWith(code) && number.length >= (code === '1' ? 11 : 12);
  return isWhole ? `+${number}` : `+${code}${code === '39' ? number : number.replace(/^0/, '')}`;
}

function accountFlags({ store }: Call, personId: number) {
  const user = personId ? store.find(users, (one) => one.MemberId === personId) : undefined;
  return { IsUser: user !== undefined, MemberShipId: user?.Id ?? 0, IsStaffUser: user !== undefined && isStaff(store, user.Id) };
}

function recordInfo({ store, churchService }: Call, person: PersonParts) {
  const nameOf = (id: number) => {
    const found = id ? store.get(people, id) : undefined;
    return found ? fullName(found.Name, churchService) : '';
  };
  return {
    CreatedOn: person.CreatedOn,
    CreatedById: person.CreatedById,
    CreatedByNameFullName: nameOf(person.CreatedById),
    LastModifiedOn: person.LastModifiedOn,
    LastModifiedById: person.LastModifiedById,
    LastModifiedByNameFullName: nameOf(person.LastModifiedById),
  };
}
