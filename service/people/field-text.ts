import { dateFormats } from '@app/admin/records/church-service-settings';
import { GradeKey } from '@app/core/constants/fields';
import { KeyValue } from '@app/core/data/key-value';
import { Gender, SocialStatus } from '@app/core/enums/enums';
import { MemberFieldListValue } from '@app/core/state/member-fields';
import { isHidden } from '../admin/known-services';
import { churchServices } from '../admin/records';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { yesOrNo } from '../framework/spreadsheet';
import { genders, gradeList, socialStatusList } from './choice-lists';
import { fieldParts, getPart, SystemField } from './field-parts';
import { stateList } from './places';
import { groups, Person } from './records';

const isNamed = (gender: Gender): gender is keyof typeof genders => gender in genders;

/** Fields that are stored as codes, as people read them. */
const shownAs: Partial<Record<SystemField, (person: Readonly<Person>, call: Call) => string | undefined>> = {
  // Beside them stands whether they may be written to.
  Mobile: (person) => person.Mobile ?? '',
  Email: (person) => person.Email,
  Gender: (person, call) => (isNamed(person.Gender) ? call.say(genders[person.Gender]) : ''),
  SocialStatus: ({ SocialStatus: status }, call) =>
    status === SocialStatus.Unknown ? '' : choiceText(wordedLists(call).socialStatuses, status),
  Grades: ({ EducationInfo: { GradeValue } }, call) =>
    GradeValue === GradeKey.none ? '' : choiceText(wordedLists(call).grades, GradeValue),
  CityName: ({ Address }) => choiceText(stateList(Address.CountryId), Address.CityId),
  AreaName: ({ Address }) => Address.AreaName,
  // Sheets, messages and the log are read by others than the caller, so a hidden ministry's groups are named only inside it.
  GroupName: ({ GroupIds }, { store, churchService }) =>
    GroupIds.flatMap((id) => store.get(groups, id) ?? [])
      .filter(({ ChurchServiceId: id }) => id === churchService.Id || !isHidden(store, store.get(churchServices, id)!))
      .map(({ Name }) => Name)
      .join(', '),
};

const listsByCall = new WeakMap<Call, Record<'socialStatuses' | 'grades', KeyValue<number, string>[]>>();

/** Worded once for a request: an export asks for them with every person. */
function wordedLists(call: Call) {
  if (!listsByCall.has(call)) listsByCall.set(call, { socialStatuses: socialStatusList(call), grades: gradeList(call) });
  return listsByCall.get(call)!;
}

function choiceText(choices: KeyValue<number, string>[], key: number): string {
  return choices.find((choice) => choice.Key === key)?.Value ?? '';
}

export function fieldText(call: Call, person: Readonly<Person>, field: SystemField): string {
  const shown = shownAs[field];
  if (shown) return shown(person, call) ?? '';
  return fieldParts[field]
    .map((part) => getPart(person, part))
    .map((value) => (value === true ? call.say(yesOrNo.true) : valueText(value)))
    .filter(Boolean)
    .join(' ');
}

/** Days are stored as "YYYY-MM-DD", whichever field holds them. */
export const isDay = (text: string): boolean => /^\d{4}-\d\d-\d\d(T00:00:00)?$/.test(text);

/** A field's text as it stands in a sentence or on a tag: a day in the church's form. */
export function wordedText({ churchService }: Call, text: string): string {
  return isDay(text) ? writtenDay(text.slice(0, 10), dateFormats[churchService.DateFormatMode]) : text;
}

/** What people read of one of the church's own fields, where a number may well be 0. */
export function ownValueText(value: unknown, options?: MemberFieldListValue[]): string {
  return value === 0 ? '0' : valueText(value, options);
}

/** What people read of a value: names instead of records and keys, nothing for what is empty. */
export function valueText(value: unknown, options: MemberFieldListValue[] = []): string {
  if (value === null || value === undefined || value === false || value === 0) return '';
  if (Array.isArray(value)) return value.map((one) => valueText(one, options)).join(', ');
  if (typeof value !== 'object') return options.find((option) => option.Key === value)?.Value ?? String(value);
  const { Name, FileName, ...parts } = value as Record<string, unknown>;
  return (
    valueText(Name ?? FileName) ||
    Object.values(parts)
      .map((part) => valueText(part))
      .filter(Boolean)
      .join(' ')
  );
}
