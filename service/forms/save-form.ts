import { CONTROL_KINDS, takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType, MemberEntryType } from '@app/core/enums/enums';
import {
  defaultFormSettings,
  type FormDto,
  type FormFieldDto,
  type FormFieldOptionDto,
  MOST_RESPONSES,
} from '@app/forms/records/form-records';
import { type DependencyFieldDto, writeCondition } from '@app/shared/custom-fields/field-condition';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import { newScrambledId } from '../events/scrambled-id';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { storedOptions } from '../people/stored-options';
import { answerType, profileFields } from './profile-fields';
import { Form, FormField, forms } from './records';

const MOST_FIELDS = 500;

const texts = {
  unknownField: { en: 'The field "{field}" can\'t be placed on a form.', ar: 'لا يمكن وضع الحقل "{field}" في استمارة.' },
  twice: { en: 'The profile field "{field}" is on the form twice.', ar: 'حقل الملف الشخصي "{field}" مكرر في الاستمارة.' },
} satisfies Record<string, Text>;

const limit = is.orNull(is.integer(0, MOST_RESPONSES));
const sentCondition = is.record({ hidden: is.flag, conditions: is.list(is.record({ field: is.key, option: is.key })) });

const sentOption = is.record({
  Id: is.id,
  Value: is.text(1000),
  Guid: is.key,
  DisplayOrder: is.integer(),
} satisfies is.FieldsOf<FormFieldOptionDto>);

const sentDependency = is.record({
  FieldId: is.key,
  DependOnFieldId: is.key,
  DependOnOptionId: is.key,
} satisfies is.FieldsOf<DependencyFieldDto>);

const sentField = is.record({
  Id: is.id,
  Guid: is.key,
  // An information block is a whole text.
  Alias: is.html,
  DisplayOrder: is.integer(),
  FormFieldOptions: is.list(sentOption),
  IsRequired: is.flag,
  ExtraOptions: sentCondition,
  ControlType: is.oneOf(ControlType),
  ChurchServiceMemberFieldId: is.id,
  // Both follow from the kind of field.
} satisfies is.FieldsOf<FormFieldDto, 'MemberField' | 'EntryTypeId'>);

export const sentForm = is.record({
  Id: is.id,
  Name: is.text(),
  HeaderPhotoAttachment: is.record({ AttachmentId: is.id, AltText: is.text() }),
  Color: is.text(9),
  ThanksMessage: is.longText,
  AllowSendConfirmationEmail: is.flag,
  ConfirmationEmail: is.html,
  ExpireDate: is.day,
  MaxResponses: limit,
  LimitFormToOnlyMembers: is.flag,
  LimitMemberResponses: limit,
  RestrictFormToMemberCriteria: is.flag,
  AdvancedSearchFilter: is.json(),
  IsVisibleToMemberAccess: is.flag,
  DisableAutoFill: is.flag,
  IsShared: is.flag,
  IsNotifyByEmailEnabled: is.flag,
  IsNotifyByPushNotificationEnabled: is.flag,
  FormNotificationRecipients: is.list(is.id),
  FormFields: is.list(sentField, MOST_FIELDS),
  DependencyFields: is.list(sentDependency, MOST_FIELDS),
} satisfies is.FieldsOf<FormDto>);

export type SentForm = is.Output<typeof sentForm>;
type SentField = is.Output<typeof sentField>;

/** A field of this save, with the names by which the builder's conditions know it and its options. */
interface Placed {
  field: FormField;
  sent: SentField;
  name: string;
  optionIds: Map<string, number>;
}

/** Stores an active form with the usual settings and no fields, unless `parts` say otherwise. */
export function addForm(store: Store, ChurchServiceId: number, parts: Partial<Form>): Form {
  return store.add(forms, {
    ...defaultFormSettings(),
    ChurchServiceId,
    ScrambledId: newScrambledId(),
    Language: 'en',
    BannerId: null,
    BannerAltText: '',
    Fields: [],
    LastPartId: 0,
    Visits: 0,
    CreateDate: momentText(store.clock.now),
    ...parts,
  });
}

/** The sent fields as they are stored: each field and option with an id, each condition naming such ids. */
export function storedFields(call: Call, sent: SentForm, stored?: Readonly<Form>): Pick<Form, 'Fields' | 'LastPartId'> {
  let LastPartId = stored?.LastPartId ?? 0;
  const profile = profileFields(call);
  const unplaced = new Map(stored?.Fields.map((field) => [field.Id, field]));
  const usedProfileFields = new Set<number>();

  const placed = inOrder(sent.FormFields).map((one, DisplayOrder): Placed => {
    const before = unplaced.get(one.Id);
    unplaced.delete(one.Id);
    // A stored field keeps its kind: its answers are of that kind.
    const profileId = (before ?? one).ChurchServiceMemberFieldId;
    if (profileId && usedProfileFields.has(profileId)) throw new Refusal(texts.twice, { field: one.Alias });
    usedProfileFields.add(profileId);
    const ofProfile = profile.get(profileId)?.model;
    const kind = ofProfile ?? before ?? generalField(one);
    const Id = before?.Id ?? ++LastPartId;
    const { options, optionIds } = ofProfile ? fixedOptions(ofProfile) : ownOptions(kind, one, before, () => ++LastPartId);
    const IsRequired = one.IsRequired && takesAnswer(kind);
    const field = { ...kind, Id, Alias: one.Alias, DisplayOrder, IsRequired, FormFieldOptions: options };
    return { field, sent: one, name: one.Id > 0 ? String(one.Id) : one.Guid, optionIds };
  });

  const Fields = placed.map((one) => ({ ...one.field, ExtraOptions: conditionOf(one, placed, sent) }));
  return { Fields, LastPartId };
}

function inOrder<One extends { DisplayOrder: number }>(list: One[]): One[] {
  return list.toSorted((a, b) => a.DisplayOrder - b.DisplayOrder);
}

function generalField({ ControlType: type, Alias }: SentField): FormField {
  const MemberField = CONTROL_KINDS[type].formKey;
  if (!MemberField) throw new Refusal(texts.unknownField, { field: Alias });
  return {
    Id: 0,
    Alias,
    DisplayOrder: 0,
    FormFieldOptions: [],
    IsRequired: false,
    ExtraOptions: null,
    MemberField,
    ControlType: type,
    EntryTypeId: answerType(type),
    ChurchServiceMemberFieldId: 0,
  };
}

function fixedOptions({ FormFieldOptions: options }: FormField) {
  return { options, optionIds: new Map(options.map(({ Id }) => [String(Id), Id])) };
}

function ownOptions(kind: FormField, sent: SentField, before: FormField | undefined, newId: () => number) {
  // Whoever chose an option that is taken out keeps it, and with it the questions that it leads to.
  const optionIds = new Map((before?.FormFieldOptions ?? []).map(({ Id }) => [String(Id), Id]));
  const listed = kind.EntryTypeId === MemberEntryType.List ? inOrder(offeredOptions(sent.FormFieldOptions)) : [];
  const options = storedOptions(
    listed.map(({ Id: Key, Value }, DisplayOrder) => ({ Key, Value, DisplayOrder })),
    (before?.FormFieldOptions ?? []).map(({ Id: Key, Value }, DisplayOrder) => ({ Key, Value, DisplayOrder })),
    newId,
  ).map(({ Key: Id, ...option }) => ({ Id, ...option }));
  listed.forEach((option, index) => optionIds.set(option.Guid || String(option.Id), options[index].Id));
  return { options, optionIds };
}

/**
 * The option is looked for inside the watched field, since a duplicated field shares its options' names with the original.
 * In a copy, the source's ids are such names. A condition on a field that is gone is dropped.
 */
function conditionOf(own: Placed, all: Placed[], { DependencyFields }: SentForm): string | null {
  const { hidden, conditions } = own.sent.ExtraOptions;
  const pending = DependencyFields.find(({ FieldId }) => FieldId === own.name);
  const wanted = pending ? { field: pending.DependOnFieldId, option: pending.DependOnOptionId } : conditions[0];
  const source = wanted && all.find((one) => one !== own && one.name === wanted.field && takesAnswer(one.field));
  if (!source) return writeCondition({ hidden });
  // Nobody can choose an option that isn't there, so the field stays hidden until it gets another condition.
  const option = source.optionIds.get(wanted.option) ?? (['', '0'].includes(wanted.option) ? 0 : Number.MAX_SAFE_INTEGER);
  return writeCondition({ hidden, conditions: [{ field: source.field.Id, option }] });
}
