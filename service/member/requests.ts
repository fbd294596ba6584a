import { Constants } from '@app/core/constants/constants';
import { users } from '../account/records';
import { withDescendants } from '../admin/hierarchy';
import { isKnown } from '../admin/known-services';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, may, post } from '../framework/method';
import { personFields } from '../framework/person-fields';
import * as is from '../framework/schema';
import { kind, Store, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { erasePerson } from '../people/deleted-people';
import { addedTo, changePeople } from '../people/list-changes';
import { merge, namesWithoutFamily } from '../people/merge';
import { people, Person } from '../people/records';
import { currentPeople, isCurrent, isInScope } from '../people/scope';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  accepted: { en: 'The request was accepted.', ar: 'تم قبول الطلب.' },
  acceptedAlone: {
    en: 'The request was accepted. In no family now: {names}. If some of them belong together, please add them to one family.',
    ar: 'تم قبول الطلب. بلا أسرة الآن: {names}. إذا كان بعضهم ينتمون معًا، من فضلك أضفهم إلى أسرة واحدة.',
  },
  declined: { en: 'The request was declined.', ar: 'تم رفض الطلب.' },
  notPending: { en: 'This person has no request that waits for approval.', ar: 'لا يوجد لهذا الشخص طلب في انتظار الموافقة.' },
  noMinistry: { en: 'This ministry was not found.', ar: 'لم يتم العثور على هذه الخدمة.' },
} satisfies Record<string, Text>;

/** What staff have noted on a request. */
interface RequestMarks extends Stored {
  MemberId: number;
  IsFlagged: boolean;
  /** The church's own record of the same person, or 0. */
  ConnectedMemberId: number;
}

const requestMarks = kind<RequestMarks>('requestMarks');
personFields(requestMarks, { MemberId: 'remove', ConnectedMemberId: 'clear' });

/** Staff answer those who asked for access to the member area. A request is the record of the person who waits. */
export const requestMethods: Controller = {
  /** The path names the person, the body a ministry to join or 0. */
  AcceptPendingApproval: post(may(Constructs.MemberAccess, Permissions.Accept), (call) => {
    const { store } = call;
    const accepted = withWaitingFamily(call);
    const ministryId = call.read(is.id);
    const ministry = ministriesToJoin(call).find(({ Id }) => Id === ministryId);
    if (ministryId && !ministry) throw new Refusal(texts.noMinistry);
    const changes = (person: Readonly<Person>) => ({
      IsPendingApproval: false,
      ...(ministry && addedTo(call, person, ministry, [])),
    });
    const answer = changePeople(call, accepted, 'check', changes, texts.accepted);

    const met: number[] = [];
    for (const { Id } of accepted) {
      const { ConnectedMemberId } = marksOf(store, Id);
      store.removeWhere(requestMarks, ({ MemberId }) => MemberId === Id);
      // The known person may have got an account, or have left, since the link was noted.
      if (ConnectedMemberId && linkable(call).some((one) => one.Id === ConnectedMemberId))
        met.push(...merge(call, Id, ConnectedMemberId));
    }
    const names = namesWithoutFamily(call, met);
    return names ? new Success(answer.data, { message: texts.acceptedAlone, values: { names } }) : answer;
  }),

  /** The people and the account were made for the request, and go with it. */
  RejectPendingApproval: post(may(Constructs.MemberAccess, Permissions.Reject), (call) => {
    for (const { Id } of withWaitingFamily(call)) erasePerson(call, call.store.get(people, Id)!);
    return new Success(true, { message: texts.declined });
  }),
};

export function waitingPeople(call: Call): Readonly<Person>[] {
  return call.store
    .all(people)
    .filter((person) => person.IsPendingApproval && isCurrent(person) && isInScope(person, call.access!));
}

/** The people whom a request may turn out to be. */
export function linkable(call: Call): Readonly<Person>[] {
  const isUser = hasAccount(call.store);
  return currentPeople(call.store, call.access!).filter((person) => !isUser(person));
}

export function ministriesToJoin(call: Call) {
  const { store, churchService } = call;
  return withDescendants(store, churchService).filter((service) => service !== churchService && isKnown(call, service));
}

export function waitingPerson(call: Call, id: number): Readonly<Person> {
  const person = call.person(id);
  if (!person.IsPendingApproval) throw new Refusal(texts.notPending);
  return person;
}

export function hasAccount(store: Store): (person: Readonly<Person>) => boolean {
  const ids = new Set(store.all(users).map(({ MemberId }) => MemberId));
  return ({ Id }) => ids.has(Id);
}

export function marksOf(store: Store, MemberId: number): Omit<RequestMarks, 'Id'> {
  return store.find(requestMarks, (one) => one.MemberId === MemberId) ?? { MemberId, IsFlagged: false, ConnectedMemberId: 0 };
}

export function markRequest(store: Store, MemberId: number, change: Partial<RequestMarks>): void {
  const stored = store.find(requestMarks, (one) => one.MemberId === MemberId);
  if (stored) store.save(requestMarks, { ...stored, ...change });
  else store.add(requestMarks, { ...marksOf(store, MemberId), ...change });
}

/** The answer to the one who registered holds for the relatives who were registered along. */
function withWaitingFamily(call: Call): Readonly<Person>[] {
  const person = waitingPerson(call, call.id);
  const isUser = hasAccount(call.store);
  if (!person.FamilyId || !isUser(person)) return [person];
  return [person, ...waitingPeople(call).filter((one) => one.FamilyId === person.FamilyId && !isUser(one))];
}
