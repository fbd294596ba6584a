import type { PlaceholderField } from '@app/communication/records/communication-records';
import { FormFields } from '@app/core/constants/fields';
import { FieldType } from '@app/core/enums/enums';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { Call } from '../framework/call';
import { escapeHtml, Text } from '../framework/text';
import { fieldName } from '../people/field-names';
import { SystemField } from '../people/field-parts';
import { fieldText, ownValueText, wordedText } from '../people/field-text';
import { fieldConfigurations, readableFields } from '../people/member-fields';
import { valueOf } from '../people/own-fields';
import { Addressee, isGuest, nameOf } from './addressees';

interface Placeholder {
  place: string;
  name: string;
  /** Nothing when the writer may not read it. */
  valueFor(addressee: Addressee): string | undefined;
}

/** These work in every message, whoever sends it; the address of a person only if the writer may read it. */
const BASIC: [place: string, name: Text, valueFor: (addressee: Addressee, call: Call) => string][] = [
  [FormFields.firstName, { en: 'First Name', ar: 'الاسم الأول' }, (one) => (isGuest(one) ? one.FirstName : one.Name.FirstName)],
  [FormFields.lastName, { en: 'Last Name', ar: 'اسم العائلة' }, (one) => (isGuest(one) ? one.LastName : one.Name.SecondName)],
  ['[FULL_NAME]', { en: 'Full Name', ar: 'الاسم الكامل' }, (one, call) => nameOf(call, one)],
  [FormFields.email, { en: 'Email', ar: 'البريد الإلكتروني' }, (one) => one.Email],
];

/** Covered above, or nothing that a sentence can hold. */
const LEFT_OUT = ['Name', 'Email', 'Photo', 'Note', 'FamilyMember', 'Address', 'HideFromMemberDirectory'];

/** What the caller may put into a text: the basic values, and the fields that their role reads. */
export function placeholderFields(call: Call): PlaceholderField[] {
  const offered = placeholdersOf(call).filter(({ place }) => place !== FormFields.email || readsEmail(call));
  return offered.map(({ place, name }) => ({
    Key: place,
    Value: name,
    Description: place,
    FieldType: FieldType.Member,
  }));
}

/**
 * Gives the function that writes one addressee's values into a text. `more` holds further values by placeholder.
 * Somebody who types a placeholder by hand may write "[First Name]", as the field is called. Brackets that name nothing
 * stay as they are, and what a value holds is never filled in again. `places` are the placeholders that the writer had,
 * for a text that is filled in later, when their rights may be gone.
 */
export function placeholderFiller(call: Call, as: 'text' | 'html', places?: readonly string[]) {
  const placeholders = placeholdersOf(call, places);
  const known = new Map(placeholders.map((one) => [one.place, one]));
  // The basic ones stand first, and keep their names.
  const byName = new Map(placeholders.toReversed().map(({ name, place }) => [spoken(name), place]));
  const meant = (typed: string) => byName.get(spoken(typed)) ?? `[${spoken(typed).replaceAll(' ', '_').toUpperCase()}]`;
  return (text: string, addressee: Addressee, more: Record<string, string> = {}): string => {
    const answers = isGuest(addressee) ? addressee.Values : undefined;
    const valueAt = (place: string) => more[place] ?? answers?.[place] ?? known.get(place)?.valueFor(addressee);
    return text.replace(/\[[^[\]<>]{1,100}\]/g, (typed) => {
      const value = valueAt(typed) ?? valueAt(meant(typed));
      if (value === undefined) return typed;
      return as === 'html' ? escapeHtml(value) : value;
    });
  };
}

/** "First Name" and "[FIRST_NAME]" are the same words. */
function spoken(words: string): string {
  return words
    .replace(/&nbsp;|[\s_[\]]+/g, ' ')
    .trim()
    .toLowerCase();
}

/** Timed messages of the church itself have no writer. */
function readsEmail(call: Call): boolean {
  return !call.access || readableFields(call)('Email');
}

function placeholdersOf(call: Call, places?: readonly string[]): Placeholder[] {
  const showsEmail = places?.includes(FormFields.email) ?? readsEmail(call);
  const basic = BASIC.map(([place, name, valueFor]) => ({
    place,
    name: call.say(name),
    valueFor: (one: Addressee) => (place !== FormFields.email || showsEmail || isGuest(one) ? valueFor(one, call) : undefined),
  }));
  const fields = fieldConfigurations(call.store, call.churchService, call.access?.role)
    .filter((field) => (places?.includes(placeOf(field)) ?? field.CanRead) && !LEFT_OUT.includes(field.ColumnKeyString))
    .map((field) => ({
      place: placeOf(field),
      name: fieldName(call, field),
      valueFor: (one: Addressee) => wordedText(call, textOf(call, one, field)),
    }));
  return [...basic, ...fields];
}

/** "[BIRTH_DATE]"; an account's own field goes by its id, which a new name doesn't change. */
function placeOf({ IsCustomField, ColumnKeyString, FieldConfigurationDto }: MemberFieldConfiguration): string {
  if (IsCustomField) return `[FIELD_${FieldConfigurationDto.ChurchServiceMemberFieldId}]`;
  return `[${ColumnKeyString.replace(/(?<=[a-z])(?=[A-Z])/g, '_').toUpperCase()}]`;
}

function textOf(
  call: Call,
  addressee: Addressee,
  { IsCustomField, ColumnKeyString, FieldConfigurationDto: dto }: MemberFieldConfiguration,
): string {
  if (isGuest(addressee)) return ColumnKeyString === 'Mobile' ? (addressee.Mobile ?? '') : '';
  if (IsCustomField) return ownValueText(valueOf(addressee, dto.ChurchServiceMemberFieldId), dto.MemberFieldListValues);
  return fieldText(call, addressee, ColumnKeyString as SystemField);
}
