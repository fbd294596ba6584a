/*
 * Lets an administrator read and save which fields a church service keeps about people. A save
 * first stores the sent sections with their fields and options, and collects in one map the ids
 * that they got; display conditions follow in a second pass and find their fields and options
 * through that map. The standard fields have no section record, so theirs is put together for the
 * answer and saved as a list of hidden fields on the account. What the caller may not edit is
 * skipped without an error, and the answer is read from the store again.
 */
import { ControlType, SectionType } from '@app/core/enums/enums';
import {
  SentSection as ClientSection,
  ServiceMemberFieldsVm,
  STANDARD_SECTION,
} from '@app/people/field-settings/field-settings-records';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import { accountOf } from '../admin/hierarchy';
import { churchServices } from '../admin/records';
import { forms } from '../forms/records';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { administrator, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import type { Store } from '../framework/store';
import { Text } from '../framework/text';
import { SystemField } from './field-parts';
import { CustomField, customFields, fieldConfigurations, FieldSection, fieldSections, sectionsOf } from './member-fields';
import { mergeValues, valueLists } from './own-fields';
import { people } from './records';
import { storedOptions } from './stored-options';

/** A display condition that names a field or an option which had no id yet when it was sent. */
const dependency = is.record({ FieldId: is.key, DependOnFieldId: is.key, DependOnOptionId: is.key });

const sentOption = is.record({ Key: is.id, Value: is.text(1000), DisplayOrder: is.number, Guid: is.key });

const sentField = is.record({
  ChurchServiceMemberFieldId: is.id,
  Guid: is.key,
  ColumnKey: is.id,
  Alias: is.text(1000),
  ControlType: is.oneOf(ControlType, ControlType.TextField),
  MemberFieldListValues: is.list(sentOption),
  Order: is.number,
  IsShown: is.flag,
  IsDeleted: is.flag,
  ExtraOptions: is.orNull(is.longText),
});

const sentSection = is.record({
  Id: is.id,
  Title: is.text(1000),
  Description: is.longText,
  Order: is.number,
  Column: is.number,
  IsDeleted: is.flag,
  MemberFieldsConfigurations: is.list(sentField),
  DependencyFields: is.list(dependency),
} satisfies is.FieldsOf<ClientSection, 'Type' | 'ChurchServiceId'>);

type Dependency = is.Output<typeof dependency>;
type SentOption = is.Output<typeof sentOption>;
type SentField = is.Output<typeof sentField>;
type SentSection = is.Output<typeof sentSection>;

/** The ids that fields and options got, by the names they were sent under; an option's name counts within its field. */
type GivenIds = Map<string, number>;

/**
 * Two fields may use the same Guid for an option, so the field's id goes in front: option guid-Dog
 * of field 12 is entered as 12/guid-Dog.
 */
const optionName = (fieldId: number, guid: string): string => `${fieldId}/${guid}`;

const SAVED: Text = { en: 'The settings were saved.', ar: 'تم حفظ الإعدادات.' };

export const manageMemberFieldsController: Controller = {
  GetServiceMemberFieldsConfigurations: get(administrator, shownConfiguration),

  UpdateMemberFieldsConfigurations: post(administrator, (call) => {
    const sections = call.read(is.list(sentSection));
    const given: GivenIds = new Map();
    // Deleted sections come last: a field that was moved out of one must have left it by then.
    for (const section of sections.toSorted((a, b) => Number(a.IsDeleted) - Number(b.IsDeleted))) {
      if (section.Id === STANDARD_SECTION) saveStandardFields(call, section);
      else saveSection(call, section, given);
    }
    // Conditions wait until all sections are saved, because one may name a field of a later
    // section, which has no id before that. saveField also writes ExtraOptions as sent, so a
    // condition saved earlier would be overwritten.
    for (const dependency of sections.flatMap((section) => section.DependencyFields)) saveCondition(call, dependency, given);
    return new Success(shownConfiguration(call), { message: SAVED });
  }),
};

function shownConfiguration(call: Call): ServiceMemberFieldsVm {
  const { store, access } = call;
  // Read anew: a save has just changed which standard fields it shows.
  const churchService = store.get(churchServices, call.churchService.Id)!;
  const fields = fieldConfigurations(store, churchService, access!.role);
  // The page sends this section back under the same Id, by which the save tells it from stored
  // ones.
  const standard = {
    Id: STANDARD_SECTION,
    Title: '',
    Description: '',
    Order: 0,
    Column: 0,
    IsDeleted: false,
    ChurchServiceId: 0,
    Type: SectionType.Custom,
    MemberFieldsConfigurations: fields.filter((field) => !field.IsCustomField),
  };
  return {
    MemberFieldSections: [standard, ...sectionsOf(store, churchService, fields)],
    IsMainAccount: isMain(call),
    ManagedServiceId: churchService.Id,
  };
}

function isMain({ churchService }: Call): boolean {
  return churchService.ParentId === null;
}

/** The account switches its standard fields on and off for all of its church services. */
function saveStandardFields(call: Call, { MemberFieldsConfigurations: sent }: SentSection): void {
  if (!isMain(call)) return;
  // Protected fields, such as Name, are left out here, so a request can't hide them.
  const known = fieldConfigurations(call.store, call.churchService).filter((field) => !field.IsCustomField && !field.IsProtected);
  // Only an explicit IsShown of false hides a field. The list is replaced whole, so a field that
  // was hidden before and is missing from the request is shown again.
  const hidden = known.filter(
    ({ FieldConfigurationDto: { ColumnKey } }) => sent.find((one) => one.ColumnKey === ColumnKey)?.IsShown === false,
  );
  const HiddenMemberFields = hidden.map((field) => field.ColumnKeyString as SystemField);
  call.store.save(churchServices, { ...accountOf(call.store, call.churchService), HiddenMemberFields });
}

function saveSection(call: Call, sent: SentSection, given: GivenIds): void {
  const { store, churchService } = call;
  const stored = sent.Id > 0 ? store.get(fieldSections, sent.Id) : undefined;
  // An unknown section, or one the caller may not edit, is passed over together with the fields
  // sent in it.
  if (sent.Id > 0 && !(stored && isEditable(call, stored))) return;
  if (sent.IsDeleted && !stored) return;
  const parts = { Title: sent.Title, Description: sent.Description, Order: sent.Order, Column: sent.Column };
  // The owner doesn't come from the request: a stored section keeps its own, and a new one gets
  // ChurchServiceId 0 from the main church service, which shows it in the whole account, or the id
  // of the ministry that adds it.
  const section = stored
    ? { ...stored, ...parts }
    : store.add(fieldSections, {
        ...parts,
        AccountId: accountOf(store, churchService).Id,
        ChurchServiceId: isMain(call) ? 0 : churchService.Id,
      });
  if (stored) store.save(fieldSections, section);
  for (const field of sent.MemberFieldsConfigurations) saveField(call, field, section, given);
  // The fields are saved before the section goes, so that a field moved into it is deleted with
  // it.
  if (sent.IsDeleted) removeSection(call, section.Id);
}

/** A church service below the main one edits its own sections alone. */
function isEditable(call: Call, section: Readonly<FieldSection>): boolean {
  // Ids come from the request, so the account is compared even for the main church service, which
  // may otherwise edit the sections of its ministries too.
  const isOfAccount = section.AccountId === accountOf(call.store, call.churchService).Id;
  return isOfAccount && (isMain(call) || section.ChurchServiceId === call.churchService.Id);
}

function removeSection({ store }: Call, id: number): void {
  removeFields(
    store,
    store.all(customFields).filter((field) => field.SectionId === id),
  );
  store.remove(fieldSections, id);
}

/** What people's records hold for these fields is erased with them, as the question before a deletion says. */
function removeFields(store: Store, fields: Readonly<CustomField>[]): void {
  const ids = new Set(fields.map(({ Id }) => Id));
  store.removeWhere(customFields, ({ Id }) => ids.has(Id));
  for (const person of store.all(people)) {
    const hasValue = valueLists.some((list) => person[list].some((value) => ids.has(value.ChurchServiceMemberFieldId)));
    if (hasValue) store.save(people, { ...person, ...mergeValues(person, {}, ids) });
  }
}

function saveField(call: Call, sent: SentField, section: Readonly<FieldSection>, given: GivenIds): void {
  const { store } = call;
  // An id that matches no stored field is treated like 0, and the field is added under a new id.
  const stored = sent.ChurchServiceMemberFieldId > 0 ? store.get(customFields, sent.ChurchServiceMemberFieldId) : undefined;
  const from = stored && store.get(fieldSections, stored.SectionId);
  // The section the field is in now must be editable too; saveSection has checked only the one it
  // goes to.
  if (from && !isEditable(call, from)) return;
  if (sent.IsDeleted) return stored && removeFields(store, [stored]);
  const options = offeredOptions(sent.MemberFieldListValues);
  const field: Omit<CustomField, 'Id'> = {
    SectionId: section.Id,
    SectionType: SectionType.Custom,
    Alias: sent.Alias,
    ControlType: sent.ControlType,
    ColumnKey: sent.ColumnKey,
    ...savedOptions(options, stored),
    Order: sent.Order,
    IsShown: sent.IsShown,
    IsMandatory: stored?.IsMandatory ?? false,
    ExtraOptions: sent.ExtraOptions,
  };
  if (stored) {
    store.save(customFields, { ...field, Id: stored.Id });
    takeOptionsToForms(store, { ...field, Id: stored.Id });
  }
  const id = stored?.Id ?? store.add(customFields, field).Id;
  if (sent.Guid) given.set(sent.Guid, id);
  // This pairs options by position, so storedOptions has to put the sent ones first and in their
  // order, with removed ones after them. Cat and Dog in a new field get keys 1 and 2, and the name
  // of Dog then leads to 2.
  options.forEach(({ Guid }, index) => {
    if (Guid) given.set(optionName(id, Guid), field.MemberFieldListValues[index].Key);
  });
}

/** A form that asks for the field offers what the profile offers, and calls an old answer what the profile calls it now. */
function takeOptionsToForms(store: Store, { Id, MemberFieldListValues }: CustomField): void {
  const FormFieldOptions = MemberFieldListValues.map(({ Key, ...option }) => ({ Id: Key, ...option }));
  for (const form of store.all(forms)) {
    if (!form.Fields.some((field) => field.ChurchServiceMemberFieldId === Id)) continue;
    const Fields = form.Fields.map((field) => (field.ChurchServiceMemberFieldId === Id ? { ...field, FormFieldOptions } : field));
    store.save(forms, { ...form, Fields });
  }
}

/** People's records name an option by its key, so a key is never given to another option. */
function savedOptions(
  sent: SentOption[],
  stored: Readonly<CustomField> | undefined,
): Pick<CustomField, 'MemberFieldListValues' | 'LastOptionKey'> {
  const before = stored?.MemberFieldListValues ?? [];
  const LastOptionKey = stored?.LastOptionKey;
  // The next key is one above the highest that the list or LastOptionKey knows: keys 1 to 4 lead
  // to 5, and with a LastOptionKey of 6 to 7. A field without options starts at 1.
  let last = Math.max(LastOptionKey ?? 0, ...before.map(({ Key }) => Key));
  const options = sent.map(({ Guid: _, ...option }) => option);
  return { MemberFieldListValues: storedOptions(options, before, () => ++last), LastOptionKey };
}

function saveCondition(call: Call, { FieldId, DependOnFieldId, DependOnOptionId }: Dependency, given: GivenIds): void {
  // A name from this request leads to the id it got; otherwise the text is the id itself, as '12'
  // is 12.
  const idOf = (name: string) => given.get(name) ?? Number(name);
  const controllingId = idOf(DependOnFieldId);
  const field = call.store.get(customFields, idOf(FieldId));
  const section = field && call.store.get(fieldSections, field.SectionId);
  // Conditions are checked on their own, since FieldId may name a field outside the sections that
  // were sent.
  if (!field || !section || !isEditable(call, section)) return;
  const conditions = [
    { field: controllingId, option: given.get(optionName(controllingId, DependOnOptionId)) ?? Number(DependOnOptionId) },
  ];
  call.store.save(customFields, { ...field, ExtraOptions: JSON.stringify({ conditions }) });
}
