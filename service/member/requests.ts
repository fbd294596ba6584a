import { Constants } from '@app/core/constants/constants';
import { roleAssignments, users } from '../account/records';
import { signOutEverywhere } from '../account/sessions';
import { withDescendants } from '../admin/hierarchy';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, may, post } from '../framework/method';
import { erasePersonRecords } from '../framework/person-fields';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { leave } from '../people/family';
import { addedTo, changePeople } from '../people/list-changes';
import { people, Person } from '../people/records';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  accepted: { en: 'The request was accepted.', ar: 'تم قبول الطلب.' },
  declined: { en: 'The request was declined.', ar: 'تم رفض الطلب.' },
  notPending: { en: 'This person has no request that waits for approval.', ar: 'لا يوجد لهذا الشخص طلب في انتظار الموافقة.' },
  noMinistry: { en: 'This ministry was not found.', ar: 'لم يتم العثور على هذه الخدمة.' },
} satisfies Record<string, Text>;

/** Staff answer those who asked for access to the member area. A request is the record of the person who waits. */
export const requestMethods: Controller = {
  /** The path names the person, the body a ministry to join or 0. */
  AcceptPendingApproval: post(may(Constructs.MemberAccess, Permissions.Accept), (call) => {
    const person = waitingPerson(call);
    const ministryId = call.read(is.id);
    const ministry = withDescendants(call.store, call.churchService).find(({ Id }) => Id === ministryId);
    if (ministryId && !ministry) throw new Refusal(texts.noMinistry);
    const changes = () => ({ IsPendingApproval: false, ...(ministry && addedTo(call, person, ministry, [])) });
    return changePeople(call, [person], 'update', changes, texts.accepted);
  }),

  /** The person and the account were made for the request, and go with it. */
  RejectPendingApproval: post(may(Constructs.MemberAccess, Permissions.Reject), (call) => {
    const { store } = call;
    const person = waitingPerson(call);
    const user = store.find(users, ({ MemberId }) => MemberId === person.Id);
    if (user) {
      signOutEverywhere(store, user.Id);
      store.removeWhere(roleAssignments, ({ UserId }) => UserId === user.Id);
    }
    leave(call, person);
    erasePersonRecords(store, person.Id);
    store.remove(people, person.Id);
    return new Success(true, { message: texts.declined });
  }),
};

function waitingPerson(call: Call): Readonly<Person> {
  const person = call.person();
  if (!person.IsPendingApproval) throw new Refusal(texts.notPending);
  return person;
}
