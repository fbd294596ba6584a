import { ControlType, MemberEntryType, MemberFieldKey } from '@app/core/enums/enums';
import { ANSWER_LISTS, emptyEntry, FormUserEntryDto } from '@app/forms/records/user-entry';
import type { AddressValue } from '@app/people/address/address-value';
import type { NameFieldValue } from '@app/shared/custom-fields/field-config';
import type { Guest } from '../communication/addressees';
import { Answer, Answers, FileAnswer, Form, FormField, Submission } from './records';

const joined = (parts: unknown[], separator: string) => parts.filter(Boolean).join(separator);

/** An answer as people read it; a day stays "YYYY-MM-DD". */
export function answerText(field: Readonly<FormField>, answer: Answer | undefined): string {
  if (answer === undefined) return '';
  if (Array.isArray(answer)) {
    const chosen = field.FormFieldOptions.filter(({ Id }) => answer.includes(Id));
    return chosen.map(({ Value }) => Value).join(', ');
  }
  if (typeof answer !== 'object') return String(answer);
  if (field.EntryTypeId === MemberEntryType.File) return (answer as FileAnswer).FileName;
  if (field.ControlType === ControlType.Name) {
    const { firstName, lastName, thirdName, fourthName } = answer as NameFieldValue;
    return joined([firstName, lastName, thirdName, fourthName], ' ');
  }
  const { AddressLine, Directions, Building, Floor, Flat, AreaName, CityName, ZipCode } = answer as AddressValue;
  return joined([AddressLine, Directions, Building, Floor, Flat, AreaName, CityName, ZipCode], ', ');
}

/** Answers in the shape in which they travel. */
export function entryOf(form: Readonly<Form>, answers: Answers, submissionId = 0): FormUserEntryDto {
  const entry = emptyEntry(form.Id, submissionId);
  for (const { Id, EntryTypeId } of form.Fields) {
    const answer = answers[Id];
    if (answer === undefined) continue;
    const isJson = EntryTypeId === MemberEntryType.Text && typeof answer === 'object';
    entry[ANSWER_LISTS[EntryTypeId]].push({ FormFieldId: Id, Value: isJson ? JSON.stringify(answer) : answer });
  }
  return entry;
}

/** Who the answers say that the sender is or, where they don't, whom the booking names. */
export function guestOf(form: Readonly<Form>, { Id, Answers, Guest }: Readonly<Submission>): Guest {
  const answerTo = (key: MemberFieldKey) => Answers[form.Fields.find((field) => field.MemberField === key)?.Id ?? 0];
  const name = answerTo(MemberFieldKey.Name) as NameFieldValue | undefined;
  return {
    IsGuest: true,
    SubmissionId: Id,
    FirstName: (name ? name.firstName : Guest?.FirstName) ?? '',
    LastName: (name ? name.lastName : Guest?.LastName) ?? '',
    Mobile: (answerTo(MemberFieldKey.Mobile) as string | undefined) ?? Guest?.Mobile ?? null,
    Email: (answerTo(MemberFieldKey.Email) as string | undefined) ?? Guest?.Email ?? '',
  };
}

/** A field's label without the markup that it may hold. */
export function plainLabel({ Alias }: Readonly<FormField>): string {
  return Alias.replace(/<[^<>]*>/g, '').trim();
}
