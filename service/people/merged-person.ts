import { isDeepStrictEqual } from 'node:util';
import { ControlType } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { mergedUnconfirmedEmail } from './entered-email';
import { customFields } from './member-fields';
import { emptyPerson } from './new-person';
import { CustomFieldValue, Person } from './records';

/** The kept person's details, completed with what only the other record knows. */
export function mergedPerson(call: Call, kept: Readonly<Person>, gone: Readonly<Person>): Person {
  const blank = emptyPerson(call.store, call.churchService);
  const ownFields = (list: Extract<keyof Person, `CustomField${string}`>) => completedValues(call, kept[list], gone[list]);
  const hasAddress = ({ Address }: Readonly<Person>) =>
    !!(Address.AddressLine || Address.ZipCode || Address.AreaName || Address.Latitude);
  const first = gone.CreatedOn < kept.CreatedOn ? gone : kept;
  return {
    ...completed(kept, gone, blank),
    WorkInfo: completed(kept.WorkInfo, gone.WorkInfo, blank.WorkInfo),
    EducationInfo: completed(kept.EducationInfo, gone.EducationInfo, blank.EducationInfo),
    SpiritualInfo: completed(kept.SpiritualInfo, gone.SpiritualInfo, blank.SpiritualInfo),
    Name: completed(kept.Name, gone.Name, blank.Name),
    UnconfirmedEmail: mergedUnconfirmedEmail(call, kept, gone),
    ClaimedEmail: gone.Email === kept.Email && gone.Email !== gone.ClaimedEmail ? '' : (kept.Email ? kept : gone).ClaimedEmail,
    ClaimedMobile: (kept.Mobile ? kept : gone).ClaimedMobile,
    // Halves of two addresses would be no address.
    Address: hasAddress(kept) || !hasAddress(gone) ? kept.Address : gone.Address,
    CustomFieldText: ownFields('CustomFieldText'),
    CustomFieldNumbers: ownFields('CustomFieldNumbers'),
    CustomFieldDates: ownFields('CustomFieldDates'),
    CustomFieldList: ownFields('CustomFieldList'),
    CustomFieldAttachments: ownFields('CustomFieldAttachments'),
    ChurchServiceIds: [...new Set([...kept.ChurchServiceIds, ...gone.ChurchServiceIds])],
    GroupIds: [...new Set([...kept.GroupIds, ...gone.GroupIds])],
    HomeChurchId: kept.HomeChurchId,
    CreatedOn: first.CreatedOn,
    CreatedById: first.CreatedById,
    IsContact: kept.IsContact && gone.IsContact,
    IsArchived: kept.IsArchived && gone.IsArchived,
    IsDeleted: kept.IsDeleted && gone.IsDeleted,
  };
}

/** Fields that were never filled in take the other record's value; so a wish not to be written to survives, too. */
function completed<Kept extends Blank, Blank extends object>(kept: Kept, gone: Kept, blank: Blank): Kept {
  const unfilled = (Object.keys(blank) as (keyof Blank)[]).filter(
    (name) => isEmpty(kept[name]) || isDeepStrictEqual(kept[name], blank[name]),
  );
  return { ...kept, ...Object.fromEntries(unfilled.map((name) => [name, gone[name]])) };
}

function completedValues(call: Call, kept: CustomFieldValue[], gone: CustomFieldValue[]): CustomFieldValue[] {
  const filled = kept.filter(({ Value }) => !isEmpty(Value));
  const fieldIds = new Set(filled.map((value) => value.ChurchServiceMemberFieldId));
  const others = gone.filter((value) => !fieldIds.has(value.ChurchServiceMemberFieldId));
  return [...filled.map((value) => ({ ...value, Value: withOtherAnswer(call, value, gone) })), ...others];
}

/** Ticks and long texts, such as a child's allergies, stay from both records. Other answers are one each. */
function withOtherAnswer({ store }: Call, { ChurchServiceMemberFieldId: id, Value }: CustomFieldValue, gone: CustomFieldValue[]) {
  const other = gone.find((one) => one.ChurchServiceMemberFieldId === id)?.Value;
  const control = isEmpty(other) ? undefined : store.get(customFields, id)?.ControlType;
  if (control === ControlType.CheckboxGroup) return [...new Set([Value, other].flat())];
  if (control !== ControlType.TextArea) return Value;
  const lines = String(Value).split('\n');
  const unsaid = String(other)
    .split('\n')
    .filter((line) => !lines.includes(line));
  return [...lines, ...unsaid].join('\n');
}

function isEmpty(value: unknown): boolean {
  return value === null || value === undefined || value === '' || (Array.isArray(value) && value.length === 0);
}
