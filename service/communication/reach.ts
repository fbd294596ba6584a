import { Constants } from '@app/core/constants/constants';
import { roleAssignments, users } from '../account/records';
import { Call } from '../framework/call';
import { groupList } from '../people/choice-lists';
import { leadersOf } from '../people/group-leaders';
import { people, Person } from '../people/records';

const { Constructs, Permissions } = Constants.Security;

/**
 * Whom the caller may write to: the people whom they see, the leaders of their groups, with the right to it the
 * relatives of all these, and with the right to see accounts the church service's users.
 */
export function reachOf(call: Call): (person: Readonly<Person>) => boolean {
  const { store } = call;
  const seen = store.all(people).filter(({ Id }) => call.findPerson(Id));
  const direct = [...seen, ...groupList(call).flatMap(({ Key }) => leadersOf(store, Key))];
  const ids = new Set(direct.map(({ Id }) => Id));
  if (call.may(Constructs.Account, Permissions.Read)) {
    for (const { UserId } of call.records(roleAssignments)) ids.add(store.get(users, UserId)?.MemberId ?? 0);
  }
  const reachesRelatives = [Permissions.communicateWzParents, Permissions.communicateWzChildren].some((right) =>
    call.may(Constructs.Members, right),
  );
  const familyIds = new Set(reachesRelatives ? direct.flatMap(({ FamilyId }) => FamilyId ?? []) : []);
  return ({ Id, FamilyId, IsDeleted }) => !IsDeleted && (ids.has(Id) || (FamilyId !== null && familyIds.has(FamilyId)));
}
