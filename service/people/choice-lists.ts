import { Constants } from '@app/core/constants/constants';
import { KeyValue } from '@app/core/data/key-value';
import { Gender, RoleType, SocialStatus } from '@app/core/enums/enums';
import { accessTo } from '../account/access';
import { accountOf } from '../admin/hierarchy';
import { churchServices } from '../admin/records';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { lookupList } from './lookups';
import { areaList, countryList, stateList } from './places';
import { groups, HomeAddress } from './records';

type Choices = KeyValue<number, string>[];

export const genders: Record<Gender.Male | Gender.Female, Text> = {
  [Gender.Male]: { en: 'Male', ar: 'ذكر' },
  [Gender.Female]: { en: 'Female', ar: 'أنثى' },
};

const socialStatuses: Record<SocialStatus, Text> = {
  [SocialStatus.All]: { en: 'All', ar: 'الكل' },
  [SocialStatus.Unknown]: { en: 'Unknown', ar: 'غير معروف' },
  [SocialStatus.Single]: { en: 'Single', ar: 'أعزب/عزباء' },
  [SocialStatus.Married]: { en: 'Married', ar: 'متزوج/ة' },
  [SocialStatus.Widowed]: { en: 'Widowed', ar: 'أرمل/ة' },
  [SocialStatus.Engaged]: { en: 'Engaged', ar: 'مخطوب/ة' },
  [SocialStatus.Divorce]: { en: 'Divorced', ar: 'مطلق/ة' },
  [SocialStatus.Separated]: { en: 'Separated', ar: 'منفصل/ة' },
};

const deaconRanks: Text[] = [
  { en: 'Chanter', ar: 'إبصالتس' },
  { en: 'Reader', ar: 'أغنسطس' },
  { en: 'Subdeacon', ar: 'إيبوذياكون' },
  { en: 'Deacon', ar: 'دياكون' },
  { en: 'Archdeacon', ar: 'أرشيدياكون' },
];

const SCHOOL_YEARS = 12;
const grade: Text = { en: 'Grade {number}', ar: 'الصف {number}' };

/** The keys are fixed: the first is no grade, the last one asks for the year of graduation. */
const grades: Text[] = [
  { en: 'None', ar: 'لا يوجد' },
  { en: 'Nursery', ar: 'حضانة' },
  { en: 'Kindergarten', ar: 'رياض أطفال (KG)' },
  ...Array.from({ length: SCHOOL_YEARS }, () => grade),
  { en: 'Graduated', ar: 'خريج/ة' },
];
const GRADES_BEFORE_SCHOOL = 3;
/** Egypt's schools count the years of each stage. */
const EGYPTIAN_GRADES = [
  ...['الأول', 'الثاني', 'الثالث', 'الرابع', 'الخامس', 'السادس'].map((year) => `${year} الابتدائي`),
  ...['الإعدادي', 'الثانوي'].flatMap((stage) => ['الأول', 'الثاني', 'الثالث'].map((year) => `${year} ${stage}`)),
];

/** The choices that the person form offers. */
export function personChoices(call: Call, address: HomeAddress) {
  const { store, churchService } = call;
  const accountId = accountOf(store, churchService).Id;
  return {
    Countries: countryList(call.language, churchService.CountryId),
    Cities: stateList(address.CountryId),
    Areas: areaList(store, address.CityId),
    Jobs: lookupList(store, accountId, 'Jobs'),
    Qualifications: lookupList(store, accountId, 'Qualifications'),
    EducationTypes: lookupList(store, accountId, 'EducationTypes'),
    EducationPlaces: lookupList(store, accountId, 'EducationPlaces'),
    Churches: lookupList(store, accountId, 'Churches'),
    GradesList: gradeList(call),
    SocialStatusList: socialStatusList(call),
    RanksOfDeacons: deaconRankList(call),
    MemberGroups: groupList(call),
  };
}

export function gradeList(call: Call): Choices {
  const isEgyptian = call.language === 'ar' && call.churchService.CountryId === Constants.Address.egyptCountryId;
  return grades.map((text, index) => {
    const number = index + 1 - GRADES_BEFORE_SCHOOL;
    return { Key: index + 1, Value: (isEgyptian && EGYPTIAN_GRADES[number - 1]) || call.say(text, { number }) };
  });
}

export function deaconRankList(call: Call): Choices {
  return deaconRanks.map((text, index) => ({ Key: index + 1, Value: call.say(text) }));
}

export function socialStatusList(call: Call): Choices {
  return Object.entries(socialStatuses)
    .filter(([status]) => Number(status) !== SocialStatus.All)
    .map(([status, text]) => ({ Key: Number(status), Value: call.say(text) }));
}

/** The church service's groups, for whoever has access there; a group leader is offered the ones that they lead, be it none. */
export function groupList(call: Call, serviceId = call.churchService.Id): Choices {
  const { store } = call;
  const isHere = serviceId === call.churchService.Id;
  const access = isHere ? call.access : accessTo(store, call.user, store.get(churchServices, serviceId)!, false);
  if (!access) return [];
  const own = access.role.RoleType === RoleType.GroupLeader ? access.assignment.GroupIds : undefined;
  return store
    .all(groups)
    .filter((group) => group.ChurchServiceId === serviceId && (!own || own.includes(group.Id)))
    .map(({ Id, Name }) => ({ Key: Id, Value: Name }))
    .sort((a, b) => a.Value.localeCompare(b.Value));
}
