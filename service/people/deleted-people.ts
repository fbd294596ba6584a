import { roleAssignments, users } from '../account/records';
import { signOutEverywhere } from '../account/sessions';
import { Call } from '../framework/call';
import { daysFrom } from '../framework/days';
import { job } from '../framework/jobs';
import { inAccount } from '../framework/later-call';
import { erasePersonRecords } from '../framework/person-fields';
import { dropFiles } from '../shared/attachments';
import { endIfAlone } from './family';
import { Chosen } from './people-request';
import { attachmentIdOf } from './person-files';
import { people, Person } from './records';
import { lastActions } from './revisions';

/** For so long a deleted person can be restored; the report of deleted people says so. */
const DAYS_KEPT = 30;

export function eraseWhenDue(call: Call, deleted: Chosen): void {
  erasure.schedule(inAccount(call), daysFrom(call.now, DAYS_KEPT), {
    MemberIds: deleted.map(({ Id }) => Id),
    DeletedOn: call.now.toISOString(),
  });
}

const erasure = job<{ MemberIds: number[]; DeletedOn: string }>('eraseDeletedPeople', (call, { MemberIds, DeletedOn }) => {
  const deletions = lastActions(call.store, 'delete');
  for (const id of MemberIds) {
    const person = call.store.get(people, id);
    // Who was restored and deleted again has the whole time from then on.
    const isDeletedAnew = (deletions.get(id)?.Date ?? '') > DeletedOn;
    if (person?.IsDeleted && !isDeletedAnew) erasePerson(call, person);
  }
});

/** The person goes for good, and so does their account. */
export function erasePerson(call: Call, person: Readonly<Person>): void {
  const { store } = call;
  const user = store.find(users, ({ MemberId }) => MemberId === person.Id);
  if (user) {
    signOutEverywhere(store, user.Id);
    store.removeWhere(roleAssignments, ({ UserId }) => UserId === user.Id);
  }
  erasePersonRecords(store, person.Id);
  store.remove(people, person.Id);
  if (person.FamilyId) endIfAlone(call, person.FamilyId);
  dropFiles(store, [person.PhotoPath, ...person.CustomFieldAttachments.map(attachmentIdOf)]);
}
