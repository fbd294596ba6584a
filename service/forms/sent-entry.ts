import { takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType, MemberEntryType } from '@app/core/enums/enums';
import { ANSWER_LISTS, FormUserEntryDto } from '@app/forms/records/user-entry';
import { readCondition } from '@app/shared/custom-fields/field-condition';
import type { NameFieldValue } from '@app/shared/custom-fields/field-config';
import { isHiddenByAnswers } from '@app/shared/custom-fields/values/hidden-by-answers';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { attachments, takeUpload } from '../shared/attachments';
import { answerText, plainLabel } from './answers';
import { Answer, Answers, FileAnswer, Form, FormField } from './records';

const texts = {
  required: { en: 'Please answer "{field}".', ar: 'من فضلك أجب عن "{field}".' },
  invalid: { en: 'The answer to "{field}" is not valid.', ar: 'الإجابة عن "{field}" غير صحيحة.' },
  file: { en: 'Please upload the file for "{field}" again.', ar: 'من فضلك ارفع ملف "{field}" مرة أخرى.' },
} satisfies Record<string, Text>;

const EMAIL = /^[^\s@,;<>]+@[^\s@,;<>]+\.[^\s@,;<>]+$/;
const SIGNATURE = /^data:image\/png;base64,(iVBORw0KGgo[\w+/=]+)$/;
const LONGEST_SIGNATURE = 2_000_000;
const MOST_ANSWERS = 500;

const answersOf = <Value>(Value: is.Schema<Value>) => is.list(is.record({ FormFieldId: is.id, Value }), MOST_ANSWERS);
const sentFile = is.orNull(is.record({ AttachmentId: is.id, Path: is.text(LONGEST_SIGNATURE) }));

/** A `FormUserEntryDto`. Where an entry is optional: `is.orNull(sentEntry)`. */
export const sentEntry = is.record({
  FormId: is.id,
  FormUserEntryId: is.id,
  ElapsedTimeInSec: is.number,
  FormUserFieldText: answersOf(is.longText),
  FormUserFieldNumbers: answersOf(is.orNull(is.number)),
  FormUserFieldDates: answersOf(is.day),
  FormUserFieldList: answersOf(is.list(is.id)),
  FormUserFieldAttachments: answersOf(sentFile),
} satisfies is.FieldsOf<FormUserEntryDto>);

export type SentEntry = is.Output<typeof sentEntry>;
type SentFile = NonNullable<is.Output<typeof sentFile>>;

const namePart = is.text(100);
const sentName = is.record({ firstName: namePart, lastName: namePart, thirdName: namePart, fourthName: namePart });

const addressPart = is.orNull(is.text());
const sentAddress = is.record({
  AddressLine: is.orNull(is.text(500)),
  Directions: is.orNull(is.text(1000)),
  AreaId: is.orNull(is.id),
  AreaName: addressPart,
  Building: addressPart,
  CityId: is.orNull(is.id),
  CityName: addressPart,
  CountryId: is.orNull(is.id),
  CountryName: addressPart,
  Flat: addressPart,
  Floor: addressPart,
  ZipCode: addressPart,
});

/**
 * The answers that count: those to the form's own fields that no condition hides. It refuses an answer that doesn't fit
 * its field and a required field that shows and is empty. `stored` are the answers that a correction replaces; those
 * stay whose question was hidden before it, too, such as by a condition that is newer than they are.
 */
export function checkedAnswers(call: Call, form: Readonly<Form>, sent: SentEntry, stored: Answers = {}): Answers {
  const given = form.Fields.filter(takesAnswer).map((field) => ({
    field,
    id: field.Id,
    ControlType: field.ControlType,
    ExtraOptions: field.ExtraOptions,
    value: sentValue(field, sent),
  }));
  const before = given.map((one) => ({ ...one, value: stored[one.id] }));
  const isHidden = given.map((one) => isHiddenByAnswers(one, given));
  const kept = before.filter((one, index) => one.value !== undefined && isHidden[index] && isHiddenByAnswers(one, before));
  const answers: Answers = Object.fromEntries(kept.map(({ id, value }) => [id, value]));
  for (const { field, value } of given.filter((_, index) => !isHidden[index])) {
    if (field.IsRequired && !readCondition(field.ExtraOptions).hidden && !isComplete(field, value)) refuse('required', field);
    if (value === undefined) continue;
    const isFile = field.EntryTypeId === MemberEntryType.File;
    answers[field.Id] = isFile ? fileAnswer(call, field, value as SentFile, stored[field.Id] as FileAnswer) : (value as Answer);
  }
  return answers;
}

/** Nothing for a field that was left empty. */
function sentValue(field: Readonly<FormField>, sent: SentEntry): Answer | SentFile | undefined {
  const items: { FormFieldId: number; Value: Answer | SentFile | null }[] = sent[ANSWER_LISTS[field.EntryTypeId]];
  const value = items.find(({ FormFieldId }) => FormFieldId === field.Id)?.Value;
  if (value === undefined || value === null || value === '') return undefined;
  if (Array.isArray(value)) return chosenOptions(field, value);
  switch (field.ControlType) {
    case ControlType.Name:
    case ControlType.Address: {
      const parts: Answer = field.ControlType === ControlType.Name ? is.checked(sentName, value) : is.checked(sentAddress, value);
      return answerText(field, parts) ? parts : undefined;
    }
    case ControlType.Email:
      return String(value).length <= 250 && EMAIL.test(String(value)) ? value : refuse('invalid', field);
    case ControlType.Phone:
      return String(value).length <= 50 ? value : refuse('invalid', field);
    default:
      return value;
  }
}

/** An option that was taken off the form counts, too: it stood in the page that was opened before, or comes from a profile. */
function chosenOptions(field: Readonly<FormField>, ids: number[]): number[] | undefined {
  const chosen = field.FormFieldOptions.map(({ Id }) => Id).filter((id) => ids.includes(id));
  if (chosen.length > 1 && field.ControlType !== ControlType.CheckboxGroup) refuse('invalid', field);
  return chosen.length > 0 ? chosen : undefined;
}

function isComplete(field: Readonly<FormField>, value: unknown): boolean {
  if (value === undefined || field.ControlType !== ControlType.Name) return value !== undefined;
  const { firstName, lastName } = value as NameFieldValue;
  return !!firstName && !!lastName;
}

function fileAnswer(call: Call, field: Readonly<FormField>, sent: SentFile, stored: FileAnswer | undefined): FileAnswer {
  if (stored && stored.AttachmentId === sent.AttachmentId) return stored;
  if (field.ControlType === ControlType.Signature) return keepSignature(call, field, sent.Path);
  const upload = takeUpload(call, sent.AttachmentId) ?? refuse('file', field);
  return { AttachmentId: upload.Id, FileName: upload.FileName, Size: upload.Size };
}

function keepSignature(call: Call, field: Readonly<FormField>, picture: string): FileAnswer {
  const bytes = Buffer.from(SIGNATURE.exec(picture)?.[1] ?? refuse('invalid', field), 'base64');
  const FileName = 'signature.png';
  const file = { FileName, Size: bytes.length, Path: call.keepFile({ name: FileName, type: 'image/png', bytes }) };
  const { Id } = call.store.add(attachments, { ...file, AccountId: call.accountId, UserId: call.identity.user?.Id ?? null });
  return { ...file, AttachmentId: Id };
}

function refuse(reason: keyof typeof texts, field: Readonly<FormField>): never {
  throw new Refusal(texts[reason], { field: plainLabel(field) });
}
