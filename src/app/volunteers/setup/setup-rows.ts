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
