import { Constants } from '@app/core/constants/constants';
import { Gender } from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import type { AreaCountItem, PeopleCountItem } from '@app/reports/people/people-records';
import { accessTo, mayDo } from '../account/access';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { Call } from '../framework/call';
import { ageOn, dayText } from '../framework/days';
import { page, unpaged } from '../framework/lists';
import { Controller, download, get } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { countFamilies } from '../people/family';
import { readableFields } from '../people/member-fields';
import { areas } from '../people/places';
import { currentPeople } from '../people/scope';
import { mayReport } from './report-links';
import { headings, SheetColumn, sheetOf } from './rows';

const { Constructs, Permissions } = Constants.Security;

const FIRST_AGE = { ofYouth: 13, ofOlder: 25 };

const texts = {
  peopleCount: { en: 'People Count', ar: 'عدد الأشخاص' },
  distribution: { en: 'Geographical Distribution', ar: 'التوزيع الجغرافي' },
  noArea: { en: 'Not recorded', ar: 'غير مسجلة' },
} satisfies Record<string, Text>;

const ministryColumns: SheetColumn<PeopleCountItem>[] = [
  [{ en: 'Ministry', ar: 'الخدمة' }, (row) => row.Ministry],
  [headings.people, (row) => row.Members],
  [{ en: 'Families', ar: 'الأسر' }, (row) => row.Families],
  [{ en: 'New Members This Month', ar: 'الأعضاء الجدد هذا الشهر' }, (row) => row.MembersThisMonth],
];

const areaColumns: SheetColumn<AreaCountItem>[] = [
  [{ en: 'City', ar: 'المدينة' }, (row) => row.Name],
  [headings.people, (row) => row.MemberCount],
  [{ en: 'Males', ar: 'ذكور' }, (row) => row.MaleCount],
  [{ en: 'Females', ar: 'إناث' }, (row) => row.FemaleCount],
  [{ en: 'Unknown', ar: 'غير معروف' }, (row) => row.UnknownCount],
  [{ en: 'Children', ar: 'أطفال' }, (row) => row.ChildCount],
  [{ en: 'Youth', ar: 'شباب' }, (row) => row.YouthCount],
  [{ en: 'Older', ar: 'كبار' }, (row) => row.OlderCount],
];

/** How many people there are, by ministry and by place. */
export const countMethods: Controller = {
  ListMembersCount: get(mayReport, (call) => unpaged(ministryCounts(call), call.read(is.listRequest))),
  ExportMembersCount: download(mayReport, (call) => {
    const { Data } = unpaged(ministryCounts(call), { Sort: call.read(is.listFields.Sort) });
    return sheetOf(call, texts.peopleCount, ministryColumns, Data);
  }),

  ListAreas: get(mayReport, (call) => page(areaCounts(call), call.read(is.listRequest))),
  ExportGeographicalDistributionAreas: download(mayReport, (call) =>
    sheetOf(call, texts.distribution, areaColumns, areaCounts(call)),
  ),
};

/** Each church service of the account whose reports the user may read, with the people that they see there. */
function ministryCounts({ store, user, churchService, today }: Call): PeopleCountItem[] {
  const month = today.slice(0, 7);
  return withDescendants(store, accountOf(store, churchService))
    .flatMap((service) => accessTo(store, user, service, false) ?? [])
    .filter(({ role }) => mayDo(role, Constructs.Members, Permissions.Reports))
    .map((access) => {
      const found = currentPeople(store, access);
      return {
        MinistryId: access.churchService.Id,
        Ministry: access.churchService.Name,
        PhotoPath: access.churchService.PhotoPath,
        Members: found.length,
        Families: countFamilies({ store }, found),
        MembersThisMonth: found.filter(({ CreatedOn }) => dayText(new Date(CreatedOn)).startsWith(month)).length,
      };
    })
    .sort((a, b) => a.Ministry.localeCompare(b.Ministry));
}

/**
 * The largest first. Last come areas that aren't in the list, as people typed them, and the people without one. Somebody
 * without a birthdate is in no age band, and what the user may not read counts as not recorded.
 */
function areaCounts(call: Call): AreaCountItem[] {
  const { store, now } = call;
  const [hasArea, hasGender, hasAge] = (['AreaName', 'Gender', 'BirthDate'] as const).map(readableFields(call));
  const byArea = Map.groupBy(currentPeople(store, call.access!), ({ Address: { AreaId, AreaName } }) =>
    hasArea ? (store.get(areas, AreaId) ?? plainText(AreaName)) : '',
  );
  return [...byArea]
    .map(([area, found]) => {
      const [MaleCount, FemaleCount] = [Gender.Male, Gender.Female].map(
        (gender) => found.filter((person) => hasGender && person.Gender === gender).length,
      );
      const ages = found.flatMap(({ Birthdate }) => (hasAge && Birthdate ? ageOn(now, Birthdate) : []));
      return {
        ...(typeof area === 'object'
          ? { Id: area.Id, Name: area.Name }
          : { Id: 0, Name: area ? usual(found.map(({ Address }) => Address.AreaName.trim())) : call.say(texts.noArea) }),
        MemberCount: found.length,
        MaleCount,
        FemaleCount,
        UnknownCount: found.length - MaleCount - FemaleCount,
        ChildCount: ages.filter((age) => age < FIRST_AGE.ofYouth).length,
        YouthCount: ages.filter((age) => age >= FIRST_AGE.ofYouth && age < FIRST_AGE.ofOlder).length,
        OlderCount: ages.filter((age) => age >= FIRST_AGE.ofOlder).length,
      };
    })
    .sort((a, b) => Number(!a.Id) - Number(!b.Id) || b.MemberCount - a.MemberCount || a.Name.localeCompare(b.Name));
}

/** The spelling that most have typed. */
function usual(names: string[]): string {
  return [...Map.groupBy(names, (name) => name).values()].sort((a, b) => b.length - a.length)[0][0];
}
