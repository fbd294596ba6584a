import { MemberEntryType } from '@app/core/enums/enums';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { VALUE_LISTS } from '@app/people/records/member-model';
import { hasValue } from '@app/shared/custom-fields/values/field-value';
import { accountOf } from '../admin/hierarchy';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { fieldParts, setPart, SystemField } from './field-parts';
import { changePeople } from './list-changes';
import { chosen as chosenEntry, LookupList } from './lookups';
import { fieldConfigurations } from './member-fields';
import { mergeValues } from './own-fields';
import { Chosen, PeopleRequest } from './people-request';
import { CustomFieldValues, Person } from './records';
import { ownValues } from './sent-person';

/** A field and the value that everybody chosen gets. */
const fieldValue = is.record({
  MemberFieldKey: is.id,
  ChurchServiceMemberFieldId: is.id,
  /** What it may be depends on the field. */
  Value: is.json(),
  /** The chosen keys of a list field. */
  SelectedIds: is.list(is.id),
});

type FieldValue = is.Output<typeof fieldValue>;

type Apply = (person: Person) => void;

const NO_VALUE: Text = { en: 'Please choose a value for each field.', ar: 'من فضلك اختر قيمة لكل حقل.' };

const listNames: Partial<Record<SystemField, LookupList>> = {
  Job: 'Jobs',
  Qualification: 'Qualifications',
  EducationType: 'EducationTypes',
  EducationPlace: 'EducationPlaces',
  Church: 'Churches',
};

export function bulkUpdate(call: Call, chosen: Chosen, { ExtraInfo }: Partial<PeopleRequest>): Success {
  const values = is.checked(is.list(fieldValue), ExtraInfo);
  const fields = fieldConfigurations(call.store, call.churchService, call.access!.role);
  const applies = values.map((value) => {
    const field = fields.find((one) => isMeant(one, value));
    if (!field?.AllowBulkUpdate || !field.CanManage) throw new NotAllowed();
    if (isEmpty(field, value)) throw new Refusal(NO_VALUE);
    return field.IsCustomField
      ? setOwnField(field, value)
      : setSystemField(call, field.ColumnKeyString as SystemField, field, value);
  });
  return changePeople(call, chosen, 'bulkUpdate', (person) => {
    const changed = structuredClone(person) as Person;
    for (const apply of applies) apply(changed);
    return changed;
  });
}

/** Own fields of one kind share a key. */
function isMeant({ IsCustomField, FieldConfigurationDto: dto }: MemberFieldConfiguration, value: FieldValue): boolean {
  return IsCustomField
    ? dto.ChurchServiceMemberFieldId === value.ChurchServiceMemberFieldId
    : dto.ColumnKey === value.MemberFieldKey;
}

/** A row without a value would erase the field of everybody chosen. A switch that wasn't touched is off. */
function isEmpty(
  { IsCustomField, MemberEntryType: type }: MemberFieldConfiguration,
  { Value, SelectedIds }: FieldValue,
): boolean {
  if (type === MemberEntryType.Boolean || SelectedIds.length > 0) return false;
  const isOnlyChosen = IsCustomField && type === MemberEntryType.List;
  return isOnlyChosen || !hasValue(typeof Value === 'string' ? Value.trim() : Value);
}

function setSystemField(
  call: Call,
  key: SystemField,
  { MemberEntryType: type }: MemberFieldConfiguration,
  value: FieldValue,
): Apply {
  const [part] = fieldParts[key];
  const stored = storedValue(call, key, type, value);
  return (person) => setPart(person, part, stored);
}

function storedValue(call: Call, key: SystemField, type: MemberEntryType, { Value, SelectedIds }: FieldValue): unknown {
  const list = listNames[key];
  if (list) {
    const entry = SelectedIds.length > 0 ? { Id: SelectedIds[0] } : { Name: is.checked(is.text(), Value) };
    return chosenEntry(call.store, accountOf(call.store, call.churchService).Id, list, entry);
  }
  if (type === MemberEntryType.List) {
    if (!SelectedIds[0]) throw new Refusal(NO_VALUE);
    return SelectedIds[0];
  }
  if (type === MemberEntryType.Boolean) return is.checked(is.flag, Value);
  return type === MemberEntryType.Date ? is.checked(is.day, Value) : is.checked(is.text(), Value);
}

function setOwnField({ MemberEntryType: type, FieldConfigurationDto: dto }: MemberFieldConfiguration, value: FieldValue): Apply {
  const id = dto.ChurchServiceMemberFieldId;
  const list = type === MemberEntryType.Boolean ? 'CustomFieldText' : VALUE_LISTS[type];
  const stored = is.checked(ownValues[list], type === MemberEntryType.List ? value.SelectedIds : value.Value);
  const sent: Partial<CustomFieldValues> = {
    [list]: [{ ChurchServiceMemberFieldId: id, FieldKey: dto.MemberFieldId, Value: stored }],
  };
  return (person) => Object.assign(person, mergeValues(person, sent, new Set([id])));
}
