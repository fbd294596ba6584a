import { VolunteerStatus } from '@app/core/enums/enums';
import type { ScheduleVolunteerRolesInfo, VolunteerDto } from '../records/volunteer-records';

/** Everybody who hasn't refused, once. Where an entry lacks the person's id, names must tell who is the same. */
export function distinctVolunteers({ Roles }: Pick<ScheduleVolunteerRolesInfo, 'Roles'>): VolunteerDto[] {
  const serving = (Roles ?? [])
    .flatMap((role) => role.Volunteers ?? [])
    .filter(({ Status }) => Status !== VolunteerStatus.Refused);
  const key = serving.some(({ MemberId }) => MemberId <= 0) ? 'MemberName' : 'MemberId';
  return serving.filter((one) => one === serving.find((first) => first[key] === one[key]));
}
