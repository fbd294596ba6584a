import { Constants } from '@app/core/constants/constants';
import { takesAnswer } from '@app/core/enums/control-kinds';
import { BulkOperationType, MemberEntryType } from '@app/core/enums/enums';
import { eachOnce, nameOf } from '../communication/addressees';
import { isMessageOperation, recipientsAnswer } from '../communication/recipients';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { selected } from '../framework/lists';
import { either, may, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Cell, dayCell, momentCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { groupList } from '../people/choice-lists';
import { guestsReach } from '../people/entered-email';
import { changePeople, manageGroups } from '../people/list-changes';
import { exportLetters } from '../people/list-exports';
import { emptyPerson } from '../people/new-person';
import { people, Person } from '../people/records';
import { changesOf, recordRevision } from '../people/revisions';
import { answerText, guestOf, plainLabel } from './answers';
import { profileAnswers, withAnswers } from './differences';
import { answerValues } from './neighbours';
import { profileFields } from './profile-fields';
import { Answer, Form, FormField, heldSubmissionIds, removeSubmissions, Submission, submissions } from './records';
import { managesForms, seesForms } from './rights';
import { SamePersonFinder } from './same-person';
import { findSubmissions, Found, linkedPerson, SubmissionsRequest, submissionsRequest } from './search';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  person: { en: 'Person', ar: 'الشخص' },
  date: { en: 'Submitted On', ar: 'تاريخ الإرسال' },
  added: { en: 'People added: {count}.', ar: 'عدد الأشخاص الذين تمت إضافتهم: {count}.' },
  addedSome: {
    en: 'People added: {count}. Submissions without a name were left out: {left}.',
    ar: 'عدد الأشخاص الذين تمت إضافتهم: {count}. عدد الردود المتروكة لأنها بدون اسم: {left}.',
  },
  deleted: { en: 'Submissions deleted: {count}.', ar: 'عدد الردود المحذوفة: {count}.' },
  deletedSome: {
    en: 'Submissions deleted: {count}. Kept because a booking or a check-in relies on them: {left}.',
    ar: 'عدد الردود المحذوفة: {count}. عدد الردود الباقية لارتباطها بحجز أو تسجيل حضور: {left}.',
  },
} satisfies Record<string, Text>;

interface Operation {
  right: Right;
  run(call: Call, chosen: Found, form: Readonly<Form>, request: SubmissionsRequest): unknown;
}

const changesGroups = either(
  may(Constructs.Groups, Permissions.Add, Permissions.Edit),
  may(Constructs.Members, Permissions.Edit),
);

const OPERATIONS: Partial<Record<BulkOperationType, Operation>> = {
  [BulkOperationType.Export]: { right: seesForms, run: exportTable },
  [BulkOperationType.Letter]: {
    right: may(Constructs.Members, Permissions.Letter),
    run: (call, chosen, form, { ExtraInfo }) =>
      exportLetters(
        call,
        chosen.map((one) => addresseeOf(call, form, one)),
        { ExtraInfo },
        (index) => answerValues(call, form, chosen[index]),
      ),
  },
  [BulkOperationType.ConnectedMembersCount]: { right: seesForms, run: (call, chosen) => linkedPeople(call, chosen).length },
  [BulkOperationType.AddOrRemoveToGroups]: {
    right: changesGroups,
    run: (call, chosen, _, { ExtraInfo }) => manageGroups(call, linkedPeople(call, chosen), { ExtraInfo }),
  },
  [BulkOperationType.AddBulk]: {
    right: (call) => managesForms(call) && call.may(Constructs.Members, Permissions.Add),
    run: addPeople,
  },
  [BulkOperationType.DeleteSubmissions]: { right: managesForms, run: deleteSubmissions },
};

export const bulkOperations = post(seesForms, (call) => {
  const request = call.read(submissionsRequest);
  const { form, found } = findSubmissions(call, request);
  const chosen = selected(found, request);
  if (isMessageOperation(request.OperationType)) {
    const addressees = chosen.map((one) => addresseeOf(call, form, one));
    return recipientsAnswer(call, request.OperationType, addressees, request.CommunicateWith);
  }
  const operation = OPERATIONS[request.OperationType];
  if (!operation?.right(call)) throw new NotAllowed(request.OperationType === BulkOperationType.Letter);
  return operation.run(call, chosen, form, request);
});

function addresseeOf(call: Call, form: Readonly<Form>, submission: Readonly<Submission>) {
  return call.findPerson(linkedPerson(call, submission)?.Id) ?? guestOf(form, submission);
}

function linkedPeople(call: Call, chosen: Found): Readonly<Person>[] {
  return eachOnce(chosen.flatMap((one) => call.findPerson(linkedPerson(call, one)?.Id) ?? []));
}

function exportTable(call: Call, chosen: Found, form: Readonly<Form>) {
  const fields = form.Fields.filter(takesAnswer);
  const rows = chosen.map((one) => [
    nameOf(call, addresseeOf(call, form, one)),
    momentCell(one.CreateDate),
    ...fields.map((field) => cellOf(field, one.Answers[field.Id])),
  ]);
  return spreadsheet(call, form.Name, [[call.say(texts.person), call.say(texts.date), ...fields.map(plainLabel)], ...rows]);
}

function cellOf(field: Readonly<FormField>, answer: Answer | undefined): Cell {
  if (typeof answer === 'number') return answer;
  return field.EntryTypeId === MemberEntryType.Date ? dayCell(answer as string | undefined) : answerText(field, answer);
}

/** Somebody whom the church certainly knows, or who answered twice, is linked and not added again. */
function addPeople(call: Call, chosen: Found, form: Readonly<Form>, { ExtraInfo }: SubmissionsRequest): Success {
  const { store, churchService, user } = call;
  const { groupsIds } = is.checked(is.record({ groupsIds: is.ids }), ExtraInfo ?? {});
  const groupIds = groupList(call)
    .map(({ Key }) => Key)
    .filter((id) => groupsIds.includes(id));
  if (groupIds.length > 0 && !changesGroups(call)) throw new NotAllowed();
  const [finder, profile] = [new SamePersonFinder(call), profileFields(call)];
  const [added, known]: Readonly<Person>[][] = [[], linkedPeople(call, chosen)];
  let left = 0;
  for (const submission of chosen.filter((one) => !linkedPerson(call, one))) {
    const guest = guestOf(form, submission);
    let person = finder.certain(guest);
    if (person) known.push(person);
    else {
      const empty = emptyPerson(store, churchService);
      const start = {
        ...empty,
        Name: { ...empty.Name, FirstName: guest.FirstName, SecondName: guest.LastName },
        Mobile: submission.Guest?.Mobile ?? null,
        Email: submission.Guest?.Email ?? '',
        GroupIds: groupIds,
        CreatedById: user.MemberId,
        LastModifiedById: user.MemberId,
      };
      const parts = withAnswers(call, start, profileAnswers(profile, form, submission));
      if (!parts.Name.FirstName) {
        left++;
        continue;
      }
      person = store.add(people, { ...parts, ...guestsReach(call, parts) });
      finder.add(person);
      added.push(person);
    }
    store.save(submissions, { ...submission, MemberId: person.Id });
  }
  if (added.length > 0) {
    const changes = added.map((person) => changesOf(call, undefined, person));
    recordRevision(call, 'create', changes);
  }
  const joining = eachOnce(known).filter((one) => !one.IsContact && groupIds.some((id) => !one.GroupIds.includes(id)));
  if (joining.length > 0)
    changePeople(call, joining, 'update', ({ GroupIds }) => ({ GroupIds: [...new Set([...GroupIds, ...groupIds])] }));
  return outcome(added.length, left, texts.added, texts.addedSome, known.length > 0);
}

function deleteSubmissions({ store }: Call, chosen: Found): Success {
  const held = heldSubmissionIds(store);
  const free = chosen.filter(({ Id }) => !held.has(Id));
  removeSubmissions(store, free);
  return outcome(free.length, chosen.length - free.length, texts.deleted, texts.deletedSome);
}

function outcome(count: number, left: number, all: Text, some: Text, changedMore = false): Success {
  if (left && !count && !changedMore) throw new Refusal(some, { count, left });
  return new Success(count, { message: left ? some : all, values: { count, left } });
}
