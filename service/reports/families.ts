import { FamilyRole } from '@app/core/enums/enums';
import type { FamilyCriteria, FamilyMemberVm, FamilyVm, HouseholdVm } from '@app/reports/people/people-records';
import { Call } from '../framework/call';
import { unpaged } from '../framework/lists';
import { Controller, download, post } from '../framework/method';
import * as is from '../framework/schema';
import { dayCell } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { placeLine } from '../people/address-text';
import { byFamilyRole, relativesOf, roleText, withHome } from '../people/family';
import { filtered } from '../people/filter';
import { mapPeople } from '../people/list-recipients';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { byName } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { mayReport } from './report-links';
import { headings, pageOf, SheetColumn, sheetOf } from './rows';

/** A family or somebody who lives alone; the head stands first. */
type Household = Readonly<Person>[];

const texts = {
  families: { en: 'Families', ar: 'الأسر' },
  households: { en: 'Households', ar: 'عناوين الأسر' },
} satisfies Record<string, Text>;

const householdColumns: SheetColumn<HouseholdVm>[] = [
  [headings.name, (row) => row.Name],
  [{ en: 'Address Line', ar: 'العنوان' }, (row) => row.AddressPart1],
  [{ en: 'City, State and Zip Code', ar: 'المدينة والمحافظة / الولاية والرمز البريدي' }, (row) => row.AddressPart2],
];

const sentCriteria = is.record({
  SearchText: is.text(),
  AgeFrom: is.orNull(is.integer()),
  AgeTo: is.orNull(is.integer()),
  AreaId: is.id,
} satisfies is.FieldsOf<FamilyCriteria>);

export const familyMethods: Controller = {
  ListFamilies: post(mayReport, (call) => {
    const toRow = familyMemberRow(call);
    return pageOf(families(call), { ...call.read(is.listRequest), Sort: null }, ([head, ...others]): FamilyVm => ({
      FamilyId: head.FamilyId!,
      PrimaryMemberViewModel: toRow(head),
      FamilyMembersList: others.map(toRow),
    }));
  }),
  ExportFamilies: download(mayReport, (call) => {
    const toRow = familyMemberRow(call);
    const rows = families(call).flatMap((family) => {
      const members = family.map(toRow);
      return members.map((member) => ({ ...member, Family: members[0].MemberName }));
    });
    const columns: SheetColumn<(typeof rows)[number]>[] = [
      [{ en: 'Family', ar: 'الأسرة' }, (row) => row.Family],
      [headings.name, (row) => row.MemberName],
      [{ en: 'Family Role', ar: 'صلة القرابة' }, (row) => roleText(call, row)],
      [{ en: 'Birthdate', ar: 'تاريخ الميلاد' }, (row) => dayCell(row.Birthdate)],
      [{ en: 'Anniversary', ar: 'تاريخ الزواج' }, (row) => dayCell(row.MarriageDate)],
    ];
    return sheetOf(call, texts.families, columns, rows);
  }),

  ListHouseHolds: post(mayReport, (call) => unpaged(householdRows(call))),
  ExportListHouseHolds: download(mayReport, (call) => sheetOf(call, texts.households, householdColumns, householdRows(call))),
  MapHouseHolds: post(mayReport, (call) =>
    mapPeople(
      call,
      households(call).map(([head]) => head),
    ),
  ),
};

/** The households of those whom the people list finds by the same criteria, each with the people that the user sees. */
function households(call: Call): Household[] {
  const everybody = currentPeople(call.store, call.access!);
  const keyOf = ({ FamilyId, Id }: Readonly<Person>) => FamilyId ?? Id;
  const found = new Set(filtered(call, everybody, { ...call.read(sentCriteria), IsAdvancedSearch: true }).map(keyOf));
  const isHead = (person: Readonly<Person>) => Number(person.FamilyRole === FamilyRole.Primary);
  const compareNames = byName(call.churchService);
  return [...Map.groupBy(everybody, keyOf)]
    .filter(([key]) => found.has(key))
    .map(([, members]) => members.sort((a, b) => isHead(b) - isHead(a) || byFamilyRole(a, b)))
    .map(([head, ...others]) => [withHome(head, others), ...others])
    .sort(([a], [b]) => compareNames(a, b));
}

function families(call: Call): Household[] {
  return households(call).filter(([head]) => relativesOf(call, head.FamilyId).length > 1);
}

function familyMemberRow(call: Call) {
  const isReadable = readableFields(call);
  return (person: Readonly<Person>): FamilyMemberVm => ({
    MemberId: person.Id,
    MemberName: fullName(person.Name, call.churchService),
    PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
    FamilyRole: person.FamilyRole,
    Birthdate: isReadable('BirthDate') ? person.Birthdate : null,
    MarriageDate: isReadable('MarriageDate') ? person.MarriageDate : null,
  });
}

function householdRows(call: Call): HouseholdVm[] {
  const isReadable = readableFields(call);
  return households(call).map(([{ Id, Name, Address }]) => ({
    Id,
    Name: fullName(Name, call.churchService),
    AddressPart1: isReadable('AddressLine') ? Address.AddressLine : '',
    AddressPart2: placeLine(call, Address, isReadable),
  }));
}
