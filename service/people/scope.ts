import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { Access, mayDo } from '../account/access';
import type { Call } from '../framework/call';
import { Store } from '../framework/store';
import { people, Person } from './records';

const { Constructs, Permissions } = Constants.Security;

/** Whether the person belongs to the church service and the user may see them: a group leader sees their own groups. */
export function isInScope(person: Readonly<Person>, { churchService, role, assignment }: Access): boolean {
  if (!person.ChurchServiceIds.includes(churchService.Id)) return false;
  return role.RoleType !== RoleType.GroupLeader || person.GroupIds.some((id) => assignment.GroupIds.includes(id));
}

/** The people that the people list shows when nothing is filtered. Anybody can register, so whoever waits is not yet among them. */
export function currentPeople(store: Store, access: Access): Readonly<Person>[] {
  return store.all(people).filter((person) => isCurrent(person) && !person.IsPendingApproval && isInScope(person, access));
}

/** Anybody can register, so an account alone opens nothing of the members'. */
export function isWaiting({ store, identity }: Pick<Call, 'store' | 'identity'>): boolean {
  return !!store.get(people, identity.user?.MemberId)?.IsPendingApproval;
}

export function isCurrent({ IsContact, IsArchived, IsDeleted }: Readonly<Person>): boolean {
  return !IsContact && !IsArchived && !IsDeleted;
}

/** Whether the user may choose, by name, people whom they don't see yet. A group leader needs a right of its own for that. */
export function mayBringIn({ role }: Access): boolean {
  return (
    role.RoleType !== RoleType.GroupLeader ||
    mayDo(role, Constructs.Ministry, Permissions.AddMembers) ||
    mayDo(role, Constructs.Groups, Permissions.Add)
  );
}
