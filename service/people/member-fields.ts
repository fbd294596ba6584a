import { Constants } from '@app/core/constants/constants';
import { CONTROL_KINDS, takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType, MemberEntryType, MemberFieldKey, MemberFieldSection, RoleType, SectionType } from '@app/core/enums/enums';
import {
  MemberFieldConfiguration,
  MemberFieldListValue,
  MemberFieldRights,
  MemberFieldSectionDto,
} from '@app/core/state/member-fields';
import { mayDo, mayOnField, memberRole } from '../account/access';
import { Role, roles } from '../account/records';
import { accountOf } from '../admin/hierarchy';
import { ChurchService } from '../admin/records';
import { Refusal } from '../framework/answer';
import type { Call } from '../framework/call';
import { kind, Store, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { SystemField } from './field-parts';
import type { Person } from './records';

const { Constructs, Permissions } = Constants.Security;

/** A section of the account's own fields; `ChurchServiceId` 0 shows it in every church service. */
export interface FieldSection extends Stored {
  AccountId: number;
  ChurchServiceId: number;
  Title: string;
  Description: string;
  Order: number;
  Column: number;
}

/** A field that the account added to its people. */
export interface CustomField extends Stored {
  SectionId: number;
  SectionType: SectionType;
  Alias: string;
  ControlType: ControlType;
  ColumnKey: MemberFieldKey;
  MemberFieldListValues: MemberFieldListValue[];
  /** The highest key that was given, in a field whose options were removed before they stayed in the list. */
  LastOptionKey?: number;
  Order: number;
  IsShown: boolean;
  IsMandatory: boolean;
  /** The display condition as JSON. */
  ExtraOptions: string | null;
}

export const fieldSections = kind<FieldSection>('fieldSection');
export const customFields = kind<CustomField>('customField');

/** The standard fields by their section, in the order in which pages show them. */
const systemFields: Record<MemberFieldSection, SystemField[]> = {
  [MemberFieldSection.name]: ['Name', 'Photo', 'BirthDate', 'Gender'],
  [MemberFieldSection.work]: ['Job', 'WorkPlace', 'TalentsAndHobbies'],
  [MemberFieldSection.education]: ['EducationType', 'Qualification', 'EducationPlace', 'Grades'],
  [MemberFieldSection.communication]: ['Mobile', 'Telephone', 'Email', 'Facebook'],
  [MemberFieldSection.address]: [
    'Address',
    'AddressLine',
    'CityName',
    'AreaName',
    'ZipCode',
    'Building',
    'Floor',
    'Flat',
    'Directions',
  ],
  [MemberFieldSection.family]: ['FamilyMember', 'SocialStatus', 'MarriageDate', 'EngagementDate'],
  [MemberFieldSection.others]: [
    'SSN',
    'GroupName',
    'Church',
    'FatherName',
    'Deacon',
    'JoinDate',
    'Note',
    'HideFromMemberDirectory',
  ],
  [MemberFieldSection.baptism]: ['BaptismDate', 'BaptismLocation'],
};

const DATES: SystemField[] = ['BirthDate', 'MarriageDate', 'EngagementDate', 'JoinDate', 'BaptismDate'];
const LISTS: SystemField[] = ['Gender', 'Grades', 'SocialStatus'];

/** What many people may share, so that it can be set for all of them at once. */
const BULK: SystemField[] = [
  'Gender',
  'Job',
  'WorkPlace',
  'EducationType',
  'Qualification',
  'EducationPlace',
  'Grades',
  'Church',
  'FatherName',
  'JoinDate',
  'BaptismDate',
  'BaptismLocation',
  'HideFromMemberDirectory',
];

/** Lists that grow with what people type. */
const OPEN_LISTS: SystemField[] = ['Job', 'EducationType', 'Qualification', 'EducationPlace', 'Church'];

/** What staff write about people, which members neither read nor change. */
const STAFF_ONLY: SystemField[] = ['Note', 'GroupName'];

/** What the church knows of a contact. */
const OF_CONTACTS: SystemField[] = [
  'Name',
  'Email',
  'Mobile',
  'Address',
  'AddressLine',
  'Directions',
  'CityName',
  'AreaName',
  'ZipCode',
  'Building',
  'Floor',
  'Flat',
];

const IN_DIRECTORY: SystemField[] = [
  'Name',
  'Photo',
  'BirthDate',
  'Mobile',
  'Email',
  'Address',
  'AddressLine',
  'CityName',
  'FamilyMember',
];

type FieldParts = Omit<MemberFieldConfiguration, keyof MemberFieldRights>;

/** Every field of a person in the church service, with what the role and the church's members may do with it. */
export function fieldConfigurations(
  store: Store,
  service: Readonly<ChurchService>,
  role?: Readonly<Role>,
): MemberFieldConfiguration[] {
  const member = memberRole(store, service);
  const fields = [...systemFieldsOf(accountOf(store, service)), ...customFieldsOf(store, service)];
  return fields.map((field) => ({
    ...field,
    ...rightsOf(field, role ?? member, member),
    IsMandatory: member.Fields?.[field.FieldConfigurationDto.ChurchServiceMemberFieldId]?.IsMandatory ?? field.IsMandatory,
  }));
}

/** Whoever may see or change contacts may see or change these fields of them, whatever the rights on people. */
export function isOfContacts({ ColumnKeyString, FieldConfigurationDto }: MemberFieldConfiguration): boolean {
  return FieldConfigurationDto.IsShown && OF_CONTACTS.includes(ColumnKeyString as SystemField);
}

export function isStaffOnly(field: FieldParts): boolean {
  return !field.IsCustomField && STAFF_ONLY.includes(field.ColumnKeyString as SystemField);
}

/** Tells of each standard field whether the user may read it. */
export function readableFields({ store, churchService, access }: Call): (field: SystemField) => boolean {
  const fields = fieldConfigurations(store, churchService, access?.role).filter((field) => field.CanRead && !field.IsCustomField);
  const keys = new Set(fields.map((field) => field.ColumnKeyString));
  return (field) => keys.has(field);
}

/** The same of one person: what the church knows of a contact is readable for whoever looks after contacts. */
export function readableFieldsOf(call: Call): (person: Pick<Person, 'IsContact'>, field: SystemField) => boolean {
  const isReadable = readableFields(call);
  const looksAfterContacts = [Permissions.Read, Permissions.Add, Permissions.Edit].some((one) =>
    call.may(Constructs.contacts, one),
  );
  const ofContacts = looksAfterContacts
    ? fieldConfigurations(call.store, call.churchService)
        .filter(isOfContacts)
        .map((field) => field.ColumnKeyString)
    : [];
  return ({ IsContact }, field) => (IsContact && ofContacts.includes(field)) || isReadable(field);
}

/** Whether the caller's role shows and changes all that relatives see and change in each other's profiles. */
export function managesProfiles({ store, churchService, access }: Call): boolean {
  if (!access || access.role.RoleType === RoleType.GroupLeader) return false;
  return fieldConfigurations(store, churchService, access.role).every(
    (field) => (field.CanRead || !field.CanReadOnProfile) && (field.CanManage || !field.CanManageOnProfile),
  );
}

/**
 * Whether it shows their gifts, too, which stay even where giving is switched off now. Only then may the caller open
 * somebody's record to their own family, or by an account that opens with a password of the caller's.
 */
export function mayOpenRecords(call: Call): boolean {
  const role = call.store.get(roles, call.access?.role.Id);
  return !!role && mayDo(role, Constructs.Contributions, Permissions.Read) && managesProfiles(call);
}

/** Nobody brings others together with their own family by a right that shows less of them than families do. */
export function checkOwnFamily(call: Call, together: readonly Readonly<Person>[]): void {
  const isOwn = ({ Id }: Readonly<Person>) => !!call.findOwnPerson(Id);
  if (together.some(isOwn) && !together.every(isOwn) && !mayOpenRecords(call)) throw new Refusal(OPENS_RECORD);
}

/** Anybody can register under any name, so whoever waits for approval is nobody's relative yet. */
export function checkWaiting(together: readonly Readonly<Person>[]): void {
  const isWaiting = ({ IsPendingApproval }: Readonly<Person>) => IsPendingApproval;
  if (together.some(isWaiting) && !together.every(isWaiting)) throw new Refusal(WAITS);
}

const WAITS: Text = {
  en: 'One of these people waits for approval. Please accept or decline the request first.',
  ar: 'أحد هؤلاء الأشخاص في انتظار الموافقة. من فضلك اقبل الطلب أو ارفضه أولًا.',
};

export const OPENS_RECORD: Text = {
  en: 'This would open a record to somebody who may not read all of it. Please ask an administrator.',
  ar: 'سيؤدي هذا إلى فتح سجل لشخص لا يحق له الاطلاع عليه كاملًا. من فضلك اطلب ذلك من أحد المسؤولين.',
};

/** The sections of the account's own fields that apply to the church service, each with its fields. */
export function sectionsOf(
  store: Store,
  service: Readonly<ChurchService>,
  fields: MemberFieldConfiguration[],
): MemberFieldSectionDto[] {
  return sectionRecords(store, service).map(({ AccountId: _, ...section }) => ({
    ...section,
    IsDeleted: false,
    Type: SectionType.Custom,
    MemberFieldsConfigurations: fields.filter(
      (field) => field.IsCustomField && field.FieldConfigurationDto.SectionId === section.Id,
    ),
  }));
}

function systemFieldsOf(account: Readonly<ChurchService>): FieldParts[] {
  return Object.entries(systemFields).flatMap(([sectionNo, keys]) =>
    keys.map((key, index) => ({
      ColumnKeyString: key,
      IsCustomField: false,
      IsMandatory: false,
      AllowBulkUpdate: BULK.includes(key),
      IsProtected: key === 'Name',
      MemberEntryType: CONTROL_KINDS[systemControlType(key)].answer,
      FieldConfigurationDto: {
        ChurchServiceMemberFieldId: MemberFieldKey[key],
        MemberFieldId: MemberFieldKey[key],
        ColumnKey: MemberFieldKey[key],
        Alias: '',
        ControlType: systemControlType(key),
        MemberFieldListValues: [],
        Order: index,
        SectionNo: Number(sectionNo),
        SectionId: 0,
        SectionType: SectionType.Custom,
        IsShown: !account.HiddenMemberFields.includes(key),
        ExtraOptions: null,
      },
    })),
  );
}

function systemControlType(key: SystemField): ControlType {
  if (DATES.includes(key)) return ControlType.DateField;
  if (OPEN_LISTS.includes(key)) return ControlType.ComboBox;
  if (key === 'HideFromMemberDirectory') return ControlType.Toggle;
  return LISTS.includes(key) ? ControlType.Select : ControlType.TextField;
}

function customFieldsOf(store: Store, service: Readonly<ChurchService>): FieldParts[] {
  const sectionIds = new Set(sectionRecords(store, service).map((section) => section.Id));
  return store
    .all(customFields)
    .filter((field) => sectionIds.has(field.SectionId))
    .map(({ Id, IsMandatory, LastOptionKey: _, ...field }) => ({
      ColumnKeyString: MemberFieldKey[field.ColumnKey],
      IsCustomField: true,
      IsMandatory,
      AllowBulkUpdate: takesAnswer(field) && CONTROL_KINDS[field.ControlType].answer !== MemberEntryType.File,
      IsProtected: false,
      MemberEntryType: CONTROL_KINDS[field.ControlType].answer,
      FieldConfigurationDto: {
        ChurchServiceMemberFieldId: Id,
        MemberFieldId: Id,
        SectionNo: MemberFieldSection.others,
        ...field,
      },
    }));
}

function sectionRecords(store: Store, service: Readonly<ChurchService>): Readonly<FieldSection>[] {
  const accountId = accountOf(store, service).Id;
  return store
    .all(fieldSections)
    .filter((section) => section.AccountId === accountId && [0, service.Id].includes(section.ChurchServiceId));
}

function rightsOf(field: FieldParts, role: Readonly<Role>, member: Readonly<Role>): MemberFieldRights {
  const { IsShown: isShown, ChurchServiceMemberFieldId: id } = field.FieldConfigurationDto;
  const isOfMembers = isShown && !isStaffOnly(field);
  const isInDirectory =
    member.Fields?.[id]?.IsInDirectory ?? (!field.IsCustomField && IN_DIRECTORY.includes(field.ColumnKeyString as SystemField));
  const may = (permission: string) => isShown && mayDo(role, Constructs.Members, permission) && mayOnField(role, id, permission);
  const mayOnProfile = (permission: string) =>
    isOfMembers && mayDo(member, Constructs.MyProfile, permission) && mayOnField(member, id, permission);
  return {
    CanRead: may(Permissions.Read),
    CanManage: may(Permissions.Edit),
    CanAdd: may(Permissions.Add),
    CanReadOnProfile: mayOnProfile(Permissions.Read),
    CanManageOnProfile: mayOnProfile(Permissions.Edit),
    CanAddOnProfile: isOfMembers && mayOnField(member, id, Permissions.Add),
    CanReadOnMemberDirectory: isOfMembers && isInDirectory,
  };
}
