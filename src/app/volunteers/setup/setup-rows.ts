import { withOwnChanges } from '@app/core/base/own-changes';
import type { EventVolunteerRoleDto, SetupRoleDto, SetupRow } from '../records/volunteer-records';

const blankRow = (Order: number): SetupRow => ({ Id: 0, Name: '', LeaderId: 0, Count: 0, IsUpdated: false, Order });

/** What the set-up starts with: copies of the stored roles, or three blank rows. */
export function setupOf(EventId: number, stored: readonly EventVolunteerRoleDto[]): SetupRoleDto {
  const Roles = stored.length ? stored.map((role) => ({ ...role, IsUpdated: false })) : [1, 2, 3].map(blankRow);
  return { EventId, Roles, DeletedRoles: [] };
}

export function rowAfter(rows: readonly SetupRow[]): SetupRow {
  return blankRow(Math.max(rows.length, ...rows.map(({ Order }) => Order)) + 1);
}

type Stored = readonly EventVolunteerRoleDto[];

/** What is sent: the roles as they are now, with what was changed here since they were `opened`. */
export function mergedSetup(opened: Stored, setup: SetupRoleDto, stored: Stored): SetupRoleDto {
  const plain = (rows: Stored) =>
    rows.map(({ Id, Name, LeaderId, Count }) => ({ Id, Name, LeaderId: LeaderId || 0, Count: Count || 0 }));
  const [before, here, now] = [opened, setup.Roles, stored].map(plain);
  const Roles = withOwnChanges(before, here, now).map((role, index) => {
    const place = now.findIndex(({ Id }) => Id === role.Id);
    const isSame = place === index && stored[place].Order === index + 1 && JSON.stringify(role) === JSON.stringify(now[place]);
    return { ...role, Order: index + 1, IsUpdated: !isSame };
  });
  return { ...setup, Roles };
}
