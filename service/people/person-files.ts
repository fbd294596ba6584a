import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { holdsAttachments, takeUpload } from '../shared/attachments';
import { fieldConfigurations } from './member-fields';
import { fieldIds } from './own-fields';
import { CustomFieldValue, people, Person } from './records';

const NOT_FOUND: Text = { en: 'This file was not found.', ar: 'لم يتم العثور على هذا الملف.' };

export const attachmentIdOf = ({ Value }: CustomFieldValue) => (Value as { AttachmentId: number } | null)?.AttachmentId;

// A file in one of the church's own fields goes to whoever reads that field of that person.
holdsAttachments((call, { Id }) => {
  const fields = fieldConfigurations(call.store, call.churchService, call.access?.role);
  const forStaff = fieldIds(fields, (field) => field.CanRead);
  const forFamily = fieldIds(fields, (field) => field.CanReadOnProfile);
  const isReadable = (person: Readonly<Person>, fieldId: number) =>
    (forStaff.has(fieldId) && call.findPerson(person.Id)) || (forFamily.has(fieldId) && call.findOwnPerson(person.Id));
  return call.store
    .all(people)
    .some((person) =>
      person.CustomFieldAttachments.some(
        (value) => attachmentIdOf(value) === Id && isReadable(person, value.ChurchServiceMemberFieldId),
      ),
    );
});

/** The files of a sent person as they are stored: of each, only its id is taken from the sender. */
export function sentFiles(call: Call, sent: CustomFieldValue[], stored: CustomFieldValue[]): CustomFieldValue[] {
  return sent.filter(attachmentIdOf).map((value) => {
    const id = attachmentIdOf(value);
    const kept = stored.find(
      (one) => attachmentIdOf(one) === id && one.ChurchServiceMemberFieldId === value.ChurchServiceMemberFieldId,
    );
    if (kept) return kept;
    const attachment = takeUpload(call, id);
    if (!attachment) throw new Refusal(NOT_FOUND);
    const { Id: AttachmentId, FileName, Path, Size } = attachment;
    return { ...value, Value: { AttachmentId, FileName, Path, Size } };
  });
}
