import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';
import type {
  AssignVolunteerDto,
  MemberVolunteerScheduleDto,
  VolunteerCandidateDto,
  VolunteerDto,
  VolunteerRequestsDto,
  VolunteerStatusDto,
} from './volunteer-records';

@Injectable({ providedIn: 'root' })
export class VolunteerService extends BaseApiService {
  constructor() {
    super('VolunteerService', 'Meetings/Volunteer');
  }

  assignVolunteerToRole(dto: AssignVolunteerDto) {
    return this.postResult<VolunteerDto[] | null>('AssignVolunteerToRole', dto, WITHOUT_OVERLAY);
  }

  /** Staff set somebody's answer. */
  changeVolunteerStatus(dto: VolunteerStatusDto) {
    return this.postResult('ChangeVolunteerStatus', dto, WITHOUT_OVERLAY);
  }

  deleteVolunteer(volunteerId: number) {
    return this.postResult('DeleteVolunteer', volunteerId, WITHOUT_OVERLAY);
  }

  getMembersToVolunteerAssignment(searchText: string, scheduleVolunteerRoleId: number) {
    return this.getResultData<VolunteerCandidateDto[] | null>(
      'GetMembersToVolunteerAssignment',
      { searchText, scheduleVolunteerRoleId },
      WITHOUT_OVERLAY,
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
    return this.getResultData<VolunteerRequestsDto | null>('GetVolunteer', { volunteerId }, WITHOUT_OVERLAY);
  }

  getVolunteerRoles(volunteerEmailId: string, memberId: string) {
    return this.getResultData<VolunteerRequestsDto | null>('GetVolunteerRoles', { volunteerEmailId, memberId }, WITHOUT_OVERLAY);
  }

  /** A volunteer's own answer, signed in or not. */
  changeStatus(dto: VolunteerStatusDto) {
    return this.postResult('ChangeStatus', dto, WITHOUT_OVERLAY);
  }
}
