import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { VALUE_LISTS } from '@app/people/records/member-model';
import { CustomFieldValue, CustomFieldValues } from './records';

/** The lists of a person's record that hold the values of the church's own fields. */
export const valueLists = Object.values(VALUE_LISTS);

/** Takes the sent values of some fields and keeps the stored ones of all others, of which the sender may know nothing. */
export function mergeValues(
  stored: CustomFieldValues,
  sent: Partial<CustomFieldValues>,
  fieldIds: ReadonlySet<number>,
): CustomFieldValues {
  return eachList((list) => [
    ...stored[list].filter((value) => !fieldIds.has(value.ChurchServiceMemberFieldId)),
    ...(sent[list] ?? []).filter((value) => fieldIds.has(Number(value.ChurchServiceMemberFieldId))),
  ]);
}

export function onlyValues(stored: CustomFieldValues, fieldIds: ReadonlySet<number>): CustomFieldValues {
  return eachList((list) => stored[list].filter((value) => fieldIds.has(value.ChurchServiceMemberFieldId)));
}

export function valueOf(person: CustomFieldValues, fieldId: number): unknown {
  for (const list of valueLists) {
    const found = person[list].find((value) => value.ChurchServiceMemberFieldId === fieldId);
    if (found) return found.Value;
  }
  return null;
}

export function fieldIds(fields: MemberFieldConfiguration[], test: (field: MemberFieldConfiguration) => boolean): Set<number> {
  return new Set(
    fields
      .filter((field) => field.IsCustomField && test(field))
      .map((field) => field.FieldConfigurationDto.ChurchServiceMemberFieldId),
  );
}

function eachList(make: (list: (typeof valueLists)[number]) => CustomFieldValue[]): CustomFieldValues {
  return Object.fromEntries(valueLists.map((list) => [list, make(list)])) as unknown as CustomFieldValues;
}
