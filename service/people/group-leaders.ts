import { Constants } from '@app/core/constants/constants';
import { roleAssignments, users } from '../account/records';
import { Store } from '../framework/store';
import { people, Person } from './records';

/** The people whose user leads the group. */
export function leadersOf(store: Store, groupId: number): Readonly<Person>[] {
  return store
    .all(roleAssignments)
    .filter((one) => one.GroupIds.includes(groupId) && one.Status === Constants.UserStatus.Active)
    .map((one) => store.get(people, store.get(users, one.UserId)?.MemberId))
    .filter((person) => person !== undefined && !person.IsDeleted) as Readonly<Person>[];
}
