import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { dateFormats } from '../admin/application-settings';
import { accountOf } from '../admin/hierarchy';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { page } from '../framework/lists';
import { Controller, get, may } from '../framework/method';
import { personFields } from '../framework/person-fields';
import * as is from '../framework/schema';
import { kind, Store, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { byFamilyRole, roleText } from './family';
import { fieldParts, SystemField } from './field-parts';
import { fieldText, ownValueText } from './field-text';
import { fieldConfigurations } from './member-fields';
import { fullName } from './names';
import { valueOf } from './own-fields';
import { people, Person } from './records';
import { isInScope } from './scope';

const { Constructs, Permissions } = Constants.Security;

export const GONE: Text = { en: 'Deleted person', ar: 'شخص محذوف' };
/** Behind a number or an address that may not be written to. */
const NO_MESSAGES: Text = { en: '(no messages)', ar: '(بدون رسائل)' };
const DAY = /^\d{4}-\d\d-\d\d$/;

const FAMILY = 'FamilyMember' satisfies SystemField;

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

/**
 * What members write of themselves and their family is `register` and `profile`. By `check` the office has accepted, saved
 * or merged these very records.
 */
export type RevisionAction =
  'create' | 'register' | 'profile' | 'check' | 'update' | 'delete' | 'restore' | 'archive' | 'bulkUpdate';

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
personFields(
  revisions,
  { ChangedById: 'keep' },
  {
    nested: (revision, from, to) => {
      const names = (id: number) => revision.Members.some(({ MemberId }) => MemberId === id);
      if (!names(from)) return undefined;
      // A revision has one entry for a person.
      const entries = names(to) ? revision.Members.filter(({ MemberId }) => MemberId !== from) : revision.Members;
      return { ...revision, Members: entries.map((one) => (one.MemberId === from ? { ...one, MemberId: to } : one)) };
    },
    erased: (revision, MemberId) => {
      const own = revision.Members.find((one) => one.MemberId === MemberId);
      if (!own || !hasChanges(own)) return undefined;
      const blank = { MemberId, MainFields: [], CustomFields: [] };
      // Whoever was in their family has an entry that names them.
      const unnamed = (one: MemberChanges) => ({ ...one, MainFields: one.MainFields.filter(({ Field }) => Field !== FAMILY) });
      return { ...revision, Members: revision.Members.map((one) => (one === own ? blank : unnamed(one))) };
    },
  },
);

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
    ChangedById: call.identity.user?.MemberId ?? 0,
    Date: call.now.toISOString(),
    Action: action,
    Members: members,
  });
}

/** For each person, the last revision that did this to them. */
export function lastActions(store: Store, action: RevisionAction): Map<number, Readonly<Revision>> {
  const found = store.all(revisions).filter(({ Action }) => Action === action);
  return new Map(found.flatMap((revision) => revision.Members.map(({ MemberId }) => [MemberId, revision] as const)));
}

/** Whether somebody may be written to is changed with the address. */
function changedText(call: Call, person: Readonly<Person>, field: SystemField): string {
  const isBlocked = (field === 'Mobile' && person.UnsubscribeSms) || (field === 'Email' && person.UnsubscribeEmails);
  return [fieldText(call, person, field), isBlocked && call.say(NO_MESSAGES)].filter(Boolean).join(' ');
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
        OldValue: before ? changedText(call, before, Field) : '',
        NewValue: changedText(call, after, Field),
      }))
      .filter(isChange),
    CustomFields: customFields
      .map(({ FieldConfigurationDto: { ChurchServiceMemberFieldId: FieldId, Alias, MemberFieldListValues: options } }) => ({
        FieldId,
        PropertyName: Alias,
        OldValue: before ? ownValueText(valueOf(before, FieldId), options) : '',
        NewValue: ownValueText(valueOf(after, FieldId), options),
      }))
      .filter(isChange),
  };
}

/** The changes of several people at once, given with all their relatives; who belongs together is one of them. */
export function changesOfFamilies(
  call: Call,
  before: readonly Readonly<Person>[],
  after: readonly Readonly<Person>[],
): MemberChanges[] {
  return after.map((person) => {
    const known = before.find(({ Id }) => Id === person.Id);
    const changes = changesOf(call, known, person);
    const [was, is] = [familyIn(before, known), familyIn(after, person)];
    const rolesIn = (family: readonly Readonly<Person>[]) => family.map((one) => `${one.Id} ${one.FamilyRole}`).join();
    if (rolesIn(was) === rolesIn(is)) return changes;
    const texts = { OldValue: familyText(call, was), NewValue: familyText(call, is) };
    return { ...changes, MainFields: [...changes.MainFields, { Field: FAMILY, PropertyName: FAMILY, ...texts }] };
  });
}

/** Nobody is a family alone. */
function familyIn(everybody: readonly Readonly<Person>[], person: Readonly<Person> | undefined): Readonly<Person>[] {
  const family = person?.FamilyId ? everybody.filter(({ FamilyId }) => FamilyId === person.FamilyId) : [];
  return family.length > 1 ? family.sort((a, b) => byFamilyRole(a, b) || a.Id - b.Id) : [];
}

function familyText(call: Call, family: readonly Readonly<Person>[]): string {
  return family.map((one) => `${fullName(one.Name, call.churchService)} (${roleText(call, one)})`).join(', ');
}

export const auditLogsController: Controller = {
  MembersRevision: get(may(Constructs.Members, Permissions.Read), (call) => {
    const { store, churchService } = call;
    const rows = changesIn(call, call.number('RevisionId')).map((changes) => {
      const { MemberId } = changes;
      const person = store.get(people, MemberId);
      return {
        MemberId,
        Name: person ? fullName(person.Name, churchService) : call.say(GONE),
        IsDeleted: person?.IsDeleted ?? true,
        HasMemberRevision: hasChanges(changes),
      };
    });
    return page(rows, call.read(is.listRequest));
  }),

  RevisionDetails: get(may(Constructs.Members, Permissions.Read), (call) => {
    const changes = changesIn(call, call.number('revId')).find((one) => one.MemberId === call.number('entityId'));
    const readable = fieldConfigurations(call.store, call.churchService, call.access!.role).filter((field) => field.CanRead);
    const keys = new Set(readable.map((field) => field.ColumnKeyString));
    const ids = new Set(readable.map((field) => field.FieldConfigurationDto.ChurchServiceMemberFieldId));
    return {
      EntityRevDetails: {
        MainFields: changes?.MainFields.filter((change) => keys.has(change.Field)).map((change) => written(call, change)) ?? [],
        CustomFields:
          changes?.CustomFields.filter((change) => ids.has(change.FieldId)).map((change) => written(call, change)) ?? [],
      },
    };
  }),
};

/** Days are kept as the store keeps them and read in the church's format. */
function written({ churchService }: Call, change: FieldChange): FieldChange {
  const text = (value: string) => (DAY.test(value) ? writtenDay(value, dateFormats[churchService.DateFormatMode]) : value);
  return { ...change, OldValue: text(change.OldValue), NewValue: text(change.NewValue) };
}

/** A group leader reads the changes of their own people only. */
export function changesIn({ store, churchService, access }: Call, revisionId: number): readonly MemberChanges[] {
  const revision = store.get(revisions, revisionId);
  if (revision?.ChurchServiceId !== churchService.Id) return [];
  if (access!.role.RoleType !== RoleType.GroupLeader) return revision.Members;
  return revision.Members.filter(({ MemberId }) => {
    const person = store.get(people, MemberId);
    return person && isInScope(person, access!);
  });
}

export function hasChanges({ MainFields, CustomFields }: MemberChanges): boolean {
  return MainFields.length + CustomFields.length > 0;
}

function isChange({ OldValue, NewValue }: FieldChange): boolean {
  return OldValue !== NewValue;
}
