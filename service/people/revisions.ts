import { Constants } from '@app/core/constants/constants';
import { KeyValue } from '@app/core/data/key-value';
import { Gender } from '@app/core/enums/enums';
import { MemberFieldListValue } from '@app/core/state/member-fields';
import { accountOf } from '../admin/hierarchy';
import { Call } from '../framework/call';
import { ListRequest, page } from '../framework/lists';
import { Controller, get, may } from '../framework/method';
import { kind, Stored } from '../framework/store';
import { gradeList, socialStatusList } from './choice-lists';
import { fieldParts, getPart, SystemField } from './field-parts';
import { fieldConfigurations } from './member-fields';
import { fullName } from './names';
import { valueOf } from './own-fields';
import { stateList } from './places';
import { groups, people, Person } from './records';

const { Constructs, Permissions } = Constants.Security;

interface FieldChange {
  /** The name that the revision dialog looks the field up by. */
  PropertyName: string;
  OldValue: string;
  NewValue: string;
}

interface MemberChanges {
  MemberId: number;
  MainFields: (FieldChange & { Field: SystemField })[];
  CustomFields: (FieldChange & { FieldId: number })[];
}

export type RevisionAction = 'create' | 'update' | 'delete' | 'restore' | 'archive' | 'bulkUpdate';

/** One saved action of a user and what it changed. */
export interface Revision extends Stored {
  AccountId: number;
  ChurchServiceId: number;
  /** The acting person. */
  ChangedById: number;
  Date: string;
  Action: RevisionAction;
  Members: MemberChanges[];
}

export const revisions = kind<Revision>('revision');

const propertyNames: Partial<Record<SystemField, string>> = {
  Grades: 'GradeValue',
  BirthDate: 'Birthdate',
  Deacon: 'IsDeacon',
  WorkPlace: 'Workplace',
  JoinDate: 'FirstAttendedDay',
};

export function recordChanges(call: Call, action: RevisionAction, before: Person | undefined, after: Person): void {
  recordRevision(call, action, [changesOf(call, before, after)]);
}

export function recordRevision(call: Call, action: RevisionAction, members: MemberChanges[]): void {
  call.store.add(revisions, {
    AccountId: accountOf(call.store, call.churchService).Id,
    ChurchServiceId: call.churchService.Id,
    ChangedById: call.user.MemberId,
    Date: new Date().toISOString(),
    Action: action,
    Members: members,
  });
}

export function changesOf(call: Call, before: Readonly<Person> | undefined, after: Readonly<Person>): MemberChanges {
  const customFields = fieldConfigurations(call.store, call.churchService).filter((field) => field.IsCustomField);
  return {
    MemberId: after.Id,
    MainFields: Object.keys(fieldParts)
      .map((key) => key as SystemField)
      .map((Field) => ({
        Field,
        PropertyName: propertyNames[Field] ?? Field,
        OldValue: before ? fieldText(call, before, Field) : '',
        NewValue: fieldText(call, after, Field),
      }))
      .filter(isChange),
    CustomFields: customFields
      .map(({ FieldConfigurationDto: { ChurchServiceMemberFieldId: FieldId, Alias, MemberFieldListValues: options } }) => ({
        FieldId,
        PropertyName: Alias,
        OldValue: before ? text(valueOf(before, FieldId), options) : '',
        NewValue: text(valueOf(after, FieldId), options),
      }))
      .filter(isChange),
  };
}

export const auditLogsController: Controller = {
  MembersRevision: get(may(Constructs.Members, Permissions.Read), (call) => {
    const { store, churchService } = call;
    const rows = (ownRevision(call, call.number('RevisionId'))?.Members ?? []).map(({ MemberId, MainFields, CustomFields }) => {
      const person = store.get(people, MemberId);
      return {
        MemberId,
        Name: person ? fullName(person.Name, churchService) : '',
        IsDeleted: person?.IsDeleted ?? true,
        HasMemberRevision: MainFields.length + CustomFields.length > 0,
      };
    });
    return page(rows, call.sent<ListRequest>());
  }),

  RevisionDetails: get(may(Constructs.Members, Permissions.Read), (call) => {
    const changes = ownRevision(call, call.number('revId'))?.Members.find((one) => one.MemberId === call.number('entityId'));
    const readable = fieldConfigurations(call.store, call.churchService, call.access!.role).filter((field) => field.CanRead);
    const keys = new Set(readable.map((field) => field.ColumnKeyString));
    const ids = new Set(readable.map((field) => field.FieldConfigurationDto.ChurchServiceMemberFieldId));
    return {
      EntityRevDetails: {
        MainFields: changes?.MainFields.filter((change) => keys.has(change.Field)) ?? [],
        CustomFields: changes?.CustomFields.filter((change) => ids.has(change.FieldId)) ?? [],
      },
    };
  }),
};

function ownRevision({ store, churchService }: Call, id: number): Revision | undefined {
  const revision = store.get(revisions, id);
  return revision?.ChurchServiceId === churchService.Id ? revision : undefined;
}

function isChange({ OldValue, NewValue }: FieldChange): boolean {
  return OldValue !== NewValue;
}

/** Fields that are stored as codes, as people read them. */
const shownAs: Partial<Record<SystemField, (person: Readonly<Person>, call: Call) => string | undefined>> = {
  Gender: (person) => (person.Gender === Gender.Unknown ? '' : Gender[person.Gender]),
  SocialStatus: (person, call) => choiceText(socialStatusList(call), person.SocialStatus),
  Grades: (person, call) => choiceText(gradeList(call), person.EducationInfo.GradeValue),
  CityName: ({ Address }) => choiceText(stateList(Address.CountryId), Address.CityId),
  AreaName: ({ Address }) => Address.AreaName,
  GroupName: (person, { store }) => person.GroupIds.map((id) => store.get(groups, id)?.Name ?? '').join(', '),
};

function choiceText(choices: KeyValue<number, string>[], key: number): string {
  return choices.find((choice) => choice.Key === key)?.Value ?? '';
}

function fieldText(call: Call, person: Readonly<Person>, field: SystemField): string {
  const shown = shownAs[field];
  if (shown) return shown(person, call) ?? '';
  return fieldParts[field]
    .map((part) => text(getPart(person, part)))
    .filter(Boolean)
    .join(' ');
}

/** What people read of a value: names instead of records and keys, nothing for what is empty. */
function text(value: unknown, options: MemberFieldListValue[] = []): string {
  if (value === null || value === undefined || value === false || value === 0) return '';
  if (Array.isArray(value)) return value.map((one) => text(one, options)).join(', ');
  if (typeof value !== 'object') return options.find((option) => option.Key === value)?.Value ?? String(value);
  const { Name, FileName, ...parts } = value as Record<string, unknown>;
  return (
    text(Name ?? FileName) ||
    Object.values(parts)
      .map((part) => text(part))
      .filter(Boolean)
      .join(' ')
  );
}
