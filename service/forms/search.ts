import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { SubmissionsFilter, SubmissionsGridFilter } from '@app/forms/records/submission-records';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { people, Person } from '../people/records';
import { cleanText } from '../people/search';
import { answerText } from './answers';
import { Answer, Form, FormField, forms, Submission, submissionsOf } from './records';
import { seesSubmission } from './rights';

const valued = <Value>(Value: is.Schema<Value>) => is.list(is.record({ Id: is.id, Value }));
const ranged = <End>(end: is.Schema<End>) => is.list(is.record({ Id: is.id, Start: end, End: end }));

/** What the list, its statistics and its bulk operations send. */
export const submissionsRequest = is.record({
  ...is.listFields,
  // Bulk operations send -1.
  Page: is.listFields.Page,
  PageSize: is.listFields.PageSize,
  FormId: is.id,
  SubmissionsFilter: is.oneOf(SubmissionsFilter, SubmissionsFilter.All),
  TextFields: valued(is.json(2000)),
  ListFields: valued(is.ids),
  AttachmentFields: valued(is.orNull(is.flag)),
  DateTimeFields: ranged(is.day),
  NumberFields: ranged(is.orNull(is.number)),
  OperationType: is.oneOf(BulkOperationType, BulkOperationType.List),
  CommunicateWith: is.oneOf(FamilySearchType, FamilySearchType.All),
  ExtraInfo: is.orNull(is.html),
} satisfies is.FieldsOf<SubmissionsGridFilter>);

export type SubmissionsRequest = is.Output<typeof submissionsRequest>;
export type Found = readonly Readonly<Submission>[];
type Condition = [fieldId: number, holds: (answer: Answer | undefined, field: Readonly<FormField>) => boolean];

/** A deleted person counts as nobody for as long as they stay deleted. */
export function linkedPerson({ store }: Call, { MemberId }: Readonly<Submission>): Readonly<Person> | undefined {
  const person = store.get(people, MemberId);
  return person?.IsDeleted ? undefined : person;
}

/** The form and those of its submissions that the caller may see and the request asks for, oldest first. */
export function findSubmissions(call: Call, request: SubmissionsRequest): { form: Readonly<Form>; found: Found } {
  const form = call.record(forms, request.FormId);
  let found = submissionsOf(call.store, form.Id).filter(seesSubmission(call));
  if (request.SubmissionsFilter !== SubmissionsFilter.All) {
    const wantsLinked = request.SubmissionsFilter === SubmissionsFilter.Linked;
    found = found.filter((one) => !!linkedPerson(call, one) === wantsLinked);
  }
  for (const [id, holds] of conditionsOf(request)) {
    const field = form.Fields.find(({ Id }) => Id === id);
    if (field) found = found.filter(({ Answers }) => holds(Answers[id], field));
  }
  return { form, found };
}

/** An erased text, an empty list, an address record and a range without ends ask for nothing. */
function conditionsOf(request: SubmissionsRequest): Condition[] {
  const conditions: Condition[] = [];
  for (const { Id, Value } of request.TextFields) {
    const wanted = typeof Value === 'object' ? '' : comparable(String(Value ?? ''));
    if (wanted) conditions.push([Id, (answer, field) => comparable(answerText(field, answer)).includes(wanted)]);
  }
  for (const { Id, Value } of request.ListFields) {
    if (Value.length) conditions.push([Id, (answer) => Array.isArray(answer) && answer.some((id) => Value.includes(id))]);
  }
  for (const { Id, Value } of request.AttachmentFields) {
    if (Value !== null) conditions.push([Id, (answer) => (answer !== undefined) === Value]);
  }
  for (const { Id, Start, End } of [...request.DateTimeFields, ...request.NumberFields]) {
    if (Start === null && End === null) continue;
    conditions.push([
      Id,
      (answer) => answer !== undefined && (Start === null || answer >= Start) && (End === null || answer <= End),
    ]);
  }
  return conditions;
}

const comparable = (text: string): string => cleanText(text).toLowerCase();
