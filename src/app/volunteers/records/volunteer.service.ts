import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';
import type {
  AssignVolunteerDto,
  MemberVolunteerScheduleDto,
  VolunteerCandidateDto,
  VolunteerDto,
  VolunteerRequestsDto,
  VolunteerStatusDto,
} from './volunteer-records';

const NO_OVERLAY = { displayBlockUI: false };

@Injectable({ providedIn: 'root' })
export class VolunteerService extends BaseApiService {
  constructor() {
    super('VolunteerService', 'Meetings/Volunteer');
  }

  assignVolunteerToRole(dto: AssignVolunteerDto) {
    return this.postResult<VolunteerDto[] | null>('AssignVolunteerToRole', dto, NO_OVERLAY);
  }

  /** Staff set somebody's answer. */
  changeVolunteerStatus(dto: VolunteerStatusDto) {
    return this.postResult('ChangeVolunteerStatus', dto, NO_OVERLAY);
  }

  deleteVolunteer(volunteerId: number) {
    return this.postResult('DeleteVolunteer', JSON.stringify(volunteerId), NO_OVERLAY);
  }

  getMembersToVolunteerAssignment(searchText: string, scheduleVolunteerRoleId: number) {
    return this.getResultData<VolunteerCandidateDto[] | null>(
      'GetMembersToVolunteerAssignment',
      { searchText, scheduleVolunteerRoleId },
      NO_OVERLAY,
    );
  }

  getUpcomingVolunteerRoles(displayBlockUI: boolean) {
    return this.getResultData<MemberVolunteerScheduleDto[] | null>('GetUpcomingVolunteerRoles', {}, { displayBlockUI });
  }

  getPastVolunteerRoles({ Page, PageSize }: PaginationFilter, displayBlockUI: boolean) {
    return this.getResultData<GridDataSource<MemberVolunteerScheduleDto> | null>(
      'GetPastVolunteerRoles',
      { Page, PageSize },
      { displayBlockUI },
    );
  }

  getVolunteer(volunteerId: string) {
    return this.getResultData<VolunteerRequestsDto | null>('GetVolunteer', { volunteerId }, NO_OVERLAY);
  }

  getVolunteerRoles(volunteerEmailId: string, memberId: string) {
    return this.getResultData<VolunteerRequestsDto | null>('GetVolunteerRoles', { volunteerEmailId, memberId }, NO_OVERLAY);
  }

  /** A volunteer's own answer, signed in or not. */
  changeStatus(dto: VolunteerStatusDto) {
    return this.postResult('ChangeStatus', dto, NO_OVERLAY);
  }
}
