import { isExistsAndInitialized } from '@app/core/base/values';
import { MemberEntryType } from '@app/core/enums/enums';
import type { FieldConfigurationDto } from '@app/core/state/member-fields';
import type { CurrentUserSettings } from '@app/core/state/user-settings';
import { DateUtility } from '@app/core/utilities/date.utility';
import { searchedOptions } from '@app/shared/custom-fields/offered-options';
import type {
  CustomFieldAttachment,
  CustomFieldList,
  CustomFieldRange,
  CustomFieldText,
  MemberFilterDto,
} from './member-filter-dto';

/** One of the church's own fields, as `custom-field` draws it for a search. */
export interface CustomFieldSearchEntry extends FieldConfigurationDto {
  id: number;
  MemberEntryType: MemberEntryType;
  /** What is searched for, in the form that the field's search control gives it. */
  value: unknown;
}

interface Range<End> {
  from: End;
  to: End;
}

interface CriterionKind<Criterion, Value> {
  type: MemberEntryType;
  isAsked(value: Value | null): boolean;
  toCriterion(value: Value): Omit<Criterion, 'ChurchServiceMemberFieldId'>;
  toValue(criterion: Criterion): unknown;
}

const dates = new DateUtility();

/** The filter's list for each type of entry, and how a value is written into it and read back. */
const KINDS = {
  CustomFieldTexts: {
    type: MemberEntryType.Text,
    isAsked: isExistsAndInitialized,
    toCriterion: (text) => ({ Value: text }),
    toValue: ({ Value }) => Value,
  } satisfies CriterionKind<CustomFieldText, string>,
  CustomFieldLists: {
    type: MemberEntryType.List,
    isAsked: (keys) => !!keys?.length,
    toCriterion: (keys) => ({ Value: [...keys] }),
    toValue: ({ Value }) => Value,
  } satisfies CriterionKind<CustomFieldList, CustomFieldList['Value']>,
  CustomFieldNumbers: {
    type: MemberEntryType.Number,
    isAsked: isExistsAndInitialized,
    toCriterion: ({ from, to }) => ({ From: from, To: to }),
    toValue: ({ From, To }) => ({ from: From, to: To }),
  } satisfies CriterionKind<CustomFieldRange<number>, Range<number | null>>,
  CustomFieldDates: {
    type: MemberEntryType.Date,
    isAsked: isExistsAndInitialized,
    toCriterion: ({ from, to }) => ({ From: dates.getDateMomentFormat(from), To: dates.getDateMomentFormat(to) }),
    toValue: ({ From, To }) => ({ from: dates.parseJsonDate(From), to: dates.parseJsonDate(To) }),
  } satisfies CriterionKind<CustomFieldRange<string>, Range<Date | null>>,
  CustomFieldAttachments: {
    type: MemberEntryType.File,
    isAsked: () => true,
    toCriterion: (hasAttachment) => ({ HasAttachment: hasAttachment ?? null }),
    toValue: ({ HasAttachment }) => HasAttachment,
  } satisfies CriterionKind<CustomFieldAttachment, boolean | null>,
};

type Kinds = [keyof typeof KINDS, CriterionKind<object, unknown>][];
const kinds = Object.entries(KINDS) as Kinds;

export function customFieldCriteria(fields: readonly CustomFieldSearchEntry[]): MemberFilterDto {
  const lists = kinds.map(([list, { type, isAsked, toCriterion }]) => {
    const asked = fields.filter(({ MemberEntryType: own, value }) => own === type && isAsked(value));
    return [list, asked.map(({ id, value }) => ({ ChurchServiceMemberFieldId: id, ...toCriterion(value) }))];
  });
  return Object.fromEntries(lists);
}

/** The same fields, asking for what the filter asks. */
export function withCriteriaOf(filter: MemberFilterDto, fields: readonly CustomFieldSearchEntry[]): CustomFieldSearchEntry[] {
  return fields.map((field) => {
    const [list, { toValue }] = kinds.find(([, { type }]) => type === field.MemberEntryType)!;
    const criteria = filter[list] as { ChurchServiceMemberFieldId: number }[] | null | undefined;
    const criterion = criteria?.find(({ ChurchServiceMemberFieldId }) => Number(ChurchServiceMemberFieldId) === field.id);
    return { ...field, value: criterion ? toValue(criterion) : null };
  });
}

/** What the filter asks of others than these fields. */
export function criteriaOfOthers(filter: MemberFilterDto, fields: readonly CustomFieldSearchEntry[]): MemberFilterDto {
  const lists = kinds.map(([list, { type }]) => {
    const known = new Set(fields.filter((field) => field.MemberEntryType === type).map(({ id }) => id));
    const others = ((filter[list] ?? []) as Partial<CustomFieldText>[]).filter(
      ({ ChurchServiceMemberFieldId: id, ...asked }) => !known.has(Number(id)) && Object.values(asked).some(isAskedFor),
    );
    return [list, others] as const;
  });
  return Object.fromEntries(lists.filter(([, others]) => others.length));
}

/** "No file" is asked for with false. */
const isAskedFor = (value: unknown) => value !== null && value !== undefined && value !== '';

/** The fields that the user may read, in the order in which the person form shows them. Others than the kinds above, such as headings, can't be searched. */
export function searchableCustomFields(settings: CurrentUserSettings | null): CustomFieldSearchEntry[] {
  const fields = (settings?.MemberFieldsConfigurations ?? [])
    .filter(({ IsCustomField, CanRead, FieldConfigurationDto: field }) => IsCustomField && CanRead && field.IsShown)
    .filter(({ MemberEntryType: own }) => kinds.some(([, { type }]) => type === own))
    .sort((a, b) => a.FieldConfigurationDto.Order - b.FieldConfigurationDto.Order);
  const sections = [...(settings?.Sections ?? [])].sort((a, b) => a.Column - b.Column || a.Order - b.Order);
  return sections.flatMap((section) =>
    fields
      .filter(({ FieldConfigurationDto: field }) => field.SectionId === section.Id)
      .map(({ FieldConfigurationDto: field, MemberEntryType: type }) => ({
        ...field,
        id: field.ChurchServiceMemberFieldId,
        MemberEntryType: type,
        MemberFieldListValues: searchedOptions(field.MemberFieldListValues ?? []),
        value: null,
      })),
  );
}
